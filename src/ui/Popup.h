#pragma once
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/AtlasPicture.h"
#include "ui/CompoWithLoading.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace ui {

// A page over the whole screen that slides in from the right edge and out again. Its owner fills `content`,
// and `header` above, which most pages leave to addHeader().
class Popup : public CompoWithLoading, public Overlay {
public:
    static constexpr float TITLE_HEIGHT = 130;

    Popup();
    void setTitle(const std::string& title) { lblTitle->setText(title); }
    // A title by its number (see TitlePopup) at the left, and at the right the button that closes the page.
    void addHeader(int title);
    void addCloseButton(); // alone, for a page with a title of another kind
    // A caption as the title, for pages that have none drawn. A page of several names may change it.
    void writeTitle(const char* caption);
    void putAway() override;
    // `onDone` runs when it rests. Pages that still slide beside it land first.
    void slideIn(base::Call<> onDone = {});
    void slideOut(base::Call<> onDone = {});

    bool isOpen() const override { return open; }
    void hide() override { slideOut(); }

    Ref<Veil> bgMask = addNew<Veil>("bgMask", 0.5f); // dims the screen while the page rests
    Ref<stage::Sprite> bgShapePopUp = addNew<stage::Sprite>("bgShapePopUp");
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<stage::Sprite> header = addNew<stage::Sprite>("header");

private:
    bool land();
    void rise();

    Ref<stage::Text> lblTitle;
    Ref<stage::Motion> sliding;
    float rest = 0; // where it stands when it is in
    bool open = false;
};

} // namespace ui
