#pragma once
#include "stage/Button.h"
#include "stage/Clip.h"

namespace ui {

using stage::Ref;

// A drawn button: its clip has a frame each for up, over, pressed and off.
class ClipButton : public stage::Button {
public:
    explicit ClipButton(Ref<stage::Clip> face);
    // Makes a button of a part of a drawing, in its place and with its name.
    static Ref<ClipButton> inside(stage::Sprite& drawing, const std::string& part);

    const Ref<stage::Clip> face;

protected:
    void showState() override;
};

} // namespace ui
