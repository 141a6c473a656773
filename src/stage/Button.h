#pragma once
#include "stage/Sprite.h"

namespace stage {

// Something to press: it shows one of its looks for up, over and pressed, and the hand. It hears
// Pointer::click itself, wherever on it the press was.
class Button : public Sprite {
public:
    enum State { up, over, pressed, off };

    Button();

    // The look for a state; one that is missing is shown as `up`.
    void setLook(State state, Ref<Node> look);
    // Off it takes no presses.
    void setEnabled(bool enabled);
    bool isEnabled() const { return enabled; }
    State state() const;

protected:
    // Called whenever state() may have changed.
    virtual void showState();

private:
    Ref<Node> looks[4];
    bool enabled = true, isOver = false, isPressed = false;
};

} // namespace stage
