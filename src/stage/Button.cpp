/*
 * Keeps two flags, pointer over and pointer pressed, up to date from events, derives the state
 * from them and from whether the button is enabled, and makes only that state's look visible.
 */
#include "stage/Button.h"
#include "stage/Input.h"

namespace stage {

Button::Button() {
    hand = true;
    childrenTouchable = false;
    auto follow = [this](std::string_view type, bool Button::*flag, bool value) {
        on(type, this, [this, flag, value] {
            this->*flag = value;
            showState();
        });
    };
    follow(Pointer::enter, &Button::isOver, true);
    follow(Pointer::leave, &Button::isOver, false);
    follow(Pointer::press, &Button::isPressed, true);
    follow(Pointer::release, &Button::isPressed, false);
    follow(Pointer::releaseOutside, &Button::isPressed, false);
}

void Button::setLook(State state, Ref<Node> look) {
    if (looks[state]) looks[state]->removeFromParent();
    looks[state] = look;
    if (look) add(look, 0);
    showState();
}

void Button::setEnabled(bool value) {
    enabled = touchable = hand = value;
    // Flags left set would show an old state once it is enabled again.
    isOver = isPressed = false;
    showState();
}

Button::State Button::state() const {
    if (!enabled) return off;
    // A press dragged off the button shows as up, and as pressed again when the pointer comes back
    // still held.
    if (isPressed && isOver) return pressed;
    return isOver ? over : up;
}

void Button::showState() {
    Node* shown = looks[state()] ? looks[state()].get() : looks[up].get();
    for (auto& look : looks) {
        if (look) look->visible = look == shown;
    }
}

} // namespace stage
