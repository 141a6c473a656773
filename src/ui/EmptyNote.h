#pragma once
#include "stage/Text.h"
#include "ui/PlateButton.h"
#include "ui/ZVSprite.h"

namespace ui {

// In the middle of where a page has nothing to show, and says why: there is nothing, or it couldn't be had.
// Then a button asks for it again.
class EmptyNote : public ZVSprite {
public:
    // Without a word as long as that place isn't empty after all.
    explicit EmptyNote(
        const stage::Rect& area, std::function<bool()> isEmpty = [] { return true; });

    void clear() { visible = false; }
    void say(const std::string& sentence);
    void offer(const std::string& reason); // to ask again
    base::Call<> again;

private:
    const stage::Rect area;
    const std::function<bool()> isEmpty;
    Ref<stage::Text> text = addNew<stage::Text>(
        "text", "", stage::TextStyle{.size = 26, .color = {0xA9B5C0}, .align = stage::Align::center});
    Ref<PlateButton> button = addNew<PlateButton>("btnTryAgain", "InkButton", 260.0f, 62.0f, 24.0f);
};

} // namespace ui
