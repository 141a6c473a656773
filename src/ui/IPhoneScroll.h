#pragma once
#include "stage/Input.h"
#include "stage/Sprite.h"
#include "stage/Tick.h"

namespace ui {

// Lets a finger flick an element up and down; past its ends it springs back. For what needs no more than
// that: lists with rows to tap have an IOSScrollArea.
class IPhoneScroll : public base::Tied {
public:
    // It begins at once, as high as the element is.
    explicit IPhoneScroll(stage::Sprite* element);

    void start() { frames.watch(); }
    void stop();
    bool started() const { return frames.isRunning(); }
    // From 0 at the top to 1 at the foot.
    float percPosition() const;

    float canvasHeight; // how much of the element is seen

private:
    void onPress();
    void onMove();
    void onRelease();
    void step();
    float spring() const;

    stage::Ref<stage::Sprite> element;
    stage::Tick frames{this, &IPhoneScroll::step};
    bool isPressed = false;
    float pressedAt = 0, lastY = 0; // of the pointer, on the stage
    float from = 0;                 // where the element stood then
    float velocity = 0;             // units a frame
};

} // namespace ui
