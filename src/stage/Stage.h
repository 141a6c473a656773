#pragma once
#include "base/Loop.h"
#include "stage/Input.h"
#include "stage/Motions.h"
#include "stage/Speaker.h"
#include "stage/Sprite.h"

namespace stage {

inline constexpr float screenWidth = 1280, screenHeight = 720;

// The root of all that shows: 1280 x 720 units, whatever the size of the window. It takes what the pointer
// and the keyboard do, from the window or from a test, and raises it on the objects that it concerns. There
// is one at a time, reached through current().
class Stage : public Sprite {
public:
    Stage();
    ~Stage() override;
    static Stage& current();

    // The one pointer, be it mouse or finger, in units of the stage.
    void movePointer(Point place);
    void pressPointer(Point place);
    void releasePointer(Point place);
    // It left the window.
    void losePointer();
    Point pointerPlace() const { return pointer; }
    bool isPressed() const { return pressed; }
    // Notches, up is positive; raised as Pointer::wheel on what lies under the pointer.
    void turnWheel(float notches);
    // What lies under it, or null.
    Node* under() const { return over; }

    // Raised on the object with the focus, or on the stage, and bubbling.
    void pressKey(const std::string& key);
    void releaseKey(const std::string& key);
    void typeText(const std::string& text);
    void composeText(const std::string& text);
    // The person put the phone's keyboard away: raises Keys::closed, and ends the focus.
    void closeKeyboard();
    void setFocus(Node* node);
    Node* focus() const { return focused; }
    bool wantsText = false; // whether the system should offer its keyboard and input methods
    Rect textPlace;         // where the text then stands, to be kept free by them
    // What was being composed belongs to its field now, or to nobody: the input method is to begin anew.
    base::Call<const std::string&> composedIsTaken;

    // Grows with every change of the tree, also of trees apart from the stage, such as masks: whoever keeps a
    // list of it makes it anew then.
    int treeRevision() const { return treeRevision_; }

    // Each frame runs the tweens, then the ticks, then draws. The window sets `draw`.
    base::Call<> draw;
    void runFrame();
    Motions motions;
    Speaker speaker;

private:
    friend class Node;
    friend class Sprite;
    void lookUnder();
    void raisePointer(Node* target, std::string_view type);
    void raiseKey(std::string_view type, const std::string& key);

    Point pointer;
    bool pressed = false;
    int framesUnseen = 0; // since the last look under the pointer
    Weak<Node> over, pressedOn, focused, dragged;
    Point dragOffset;
    std::optional<Rect> dragLimits;
    static inline int treeRevision_ = 0;
};

} // namespace stage
