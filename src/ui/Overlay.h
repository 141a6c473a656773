#pragma once
#include <string_view>

namespace ui {

// What opens over a screen, a page or a dialog. The screen below rests meanwhile, and lets the back key close
// it.
class Overlay {
public:
    // Raised by it, and bubbling: it begins to open, and is gone.
    static constexpr std::string_view OPENED = "overlayOpened", CLOSED = "overlayClosed";

    virtual ~Overlay() = default;
    virtual bool isOpen() const = 0;
    virtual void hide() = 0;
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
