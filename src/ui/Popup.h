#pragma once
#include "stage/Text.h"
#include "ui/AtlasPicture.h"
#include "ui/CompoWithLoading.h"
#include "ui/Veil.h"

namespace ui {

// A page over the whole screen that slides in from the right edge and out again. Its owner fills `content`,
// and `header` above, which most pages leave to addHeader().
class Popup : public CompoWithLoading {
public:
    static constexpr float TITLE_HEIGHT = 130, HEADER_HEIGHT = 73;

    Popup();
    void setTitle(const std::string& title) { lblTitle->setText(title); }
    // A title by its number (see TitlePopup) at the left, and at the right the button that closes the page.
    void addHeader(int title);
    virtual void hide() { slideOut(); }
    // At once: another screen takes the place of the one below it.
    void putAway();
    virtual void reLoadGUI(); // after a change of language
    // `onDone` runs when it rests. Whatever still slides beside it lands first.
    void slideIn(base::Call<> onDone = {});
    void slideOut(base::Call<> onDone = {});

    Ref<Veil> bgMask = addNew<Veil>("bgMask", 0.5f); // dims the screen while the page rests
    Ref<stage::Sprite> bgShapePopUp = addNew<stage::Sprite>("bgShapePopUp");
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<stage::Sprite> header = addNew<stage::Sprite>("header");

private:
    bool land();
    void rise();

    Ref<stage::Text> lblTitle;
    Ref<TitlePopup> popupTitle;
    float rest = 0; // where it stands when it is in
};

} // namespace ui
