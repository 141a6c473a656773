#pragma once
#include "stage/Node.h"

// What the pointer, the keys and the tree tell the nodes.
namespace stage {

struct Pointer {
    static constexpr std::string_view press = "press";
    static constexpr std::string_view release = "release";
    static constexpr std::string_view releaseOutside =
        "releaseOutside";                              // on the pressed node, released elsewhere
    static constexpr std::string_view click = "click"; // pressed and released on the same node
    static constexpr std::string_view move = "move";
    static constexpr std::string_view wheel = "wheel";
    static constexpr std::string_view over = "over";   // came onto the node, or onto one inside; bubbles
    static constexpr std::string_view out = "out";     // went off it; bubbles
    static constexpr std::string_view enter = "enter"; // came onto the node as a whole; doesn't bubble
    static constexpr std::string_view leave = "leave"; // went off it as a whole; doesn't bubble
};

struct Keys {
    static constexpr std::string_view down = "keyDown";
    static constexpr std::string_view up = "keyUp";
    static constexpr std::string_view typed = "typed";
    static constexpr std::string_view composing = "composing";   // what an input method has not settled yet
    static constexpr std::string_view closed = "keyboardClosed"; // the person put the phone's keyboard away
};

struct Focus {
    static constexpr std::string_view in = "focusIn";
    static constexpr std::string_view out = "focusOut";
};

// Neither bubbles.
struct Tree {
    static constexpr std::string_view added = "added"; // reached the stage
    static constexpr std::string_view removed = "removed";
};

class PointerEvent : public Event {
public:
    PointerEvent(std::string_view type, Point place, bool bubbles = true)
        : Event(type, bubbles), place(place) {}
    Point place;     // in units of the stage
    float wheel = 0; // notches, up is positive
};

// Keys bear the names that stand on them: "Escape" (the back key), "Return", "Backspace", "Left", "A".
class KeyEvent : public Event {
public:
    KeyEvent(std::string_view type, std::string key) : Event(type, true), key(std::move(key)) {}
    std::string key; // for Keys::typed and Keys::composing: the text
};

} // namespace stage
