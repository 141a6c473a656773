#pragma once
#include <string_view>

namespace ui {

// What opens over a screen: a page, a dialog or a notice. Whatever lies below a page rests meanwhile; the
// back key closes what lies on top.
class Overlay {
public:
    // Raised by it, and bubbling: it begins to open, begins to close, and is gone.
    static constexpr std::string_view OPENED = "overlayOpened", CLOSING = "overlayClosing",
                                      CLOSED = "overlayClosed";

    virtual ~Overlay() = default;
    virtual bool isOpen() const = 0; // and doesn't close yet
    virtual void hide() = 0;         // unless it wants an answer
    // At once, with what it still holds of the player: another screen takes the place of the one below it.
    virtual void putAway() {
        if (isOpen()) hide();
    }
    virtual bool handleBack() { return false; } // a step back within it, if there is one to take
    // Another one lies over it, or does no more.
    virtual void pauseAnimation() {}
    virtual void resumeAnimation() {}
};

} // namespace ui
