#pragma once
#include "base/Timer.h"
#include "ui/ClipButton.h"
#include "ui/Frame.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace ui {

// A framed popup in the middle of the dimmed screen, with a close button. Its owner fills `container`, whose
// 0, 0 lies inside the border. A tap beside it closes it, but not the second of the two that have opened it.
class PopupRed : public ZVSprite, public Overlay {
public:
    PopupRed(float width, float height, float border = 25, base::Call<> onHide = {},
             bool tapOutsideCloses = true);

    void resize(float width, float height, float border = 25);
    // Shows it, which is heard.
    void appear();
    // Hides it and tells its owner.
    void Hide();
    // From now on it follows a pointer that presses beside its controls.
    void makeMovable();
    // What its close button does. Without one it stays.
    void Close();
    bool isOpen() const override { return visible; }
    void hide() override { Close(); }
    void putAway() override {
        if (visible) Hide();
    }

    Ref<Veil> overlay = addNew<Veil>("overlay");
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<Frame> backgroundSpite = content->addNew<Frame>("backgroundSpite");
    Ref<ZVSprite> container = content->addNew<ZVSprite>("container");
    Ref<ClipButton> btnClose =
        content->addNew<ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
    bool isMaskClick;

private:
    base::Call<> callBackHideFunction;
    base::Timer justShown{std::chrono::milliseconds(500), {}, 1};
};

} // namespace ui
