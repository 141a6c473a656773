#pragma once
#include "base/Timer.h"
#include <map>

namespace menu {

// What comes up by itself after a sign-in: one after the other, each when the one before it has gone.
// Whatever comes late waits for its turn like the rest.
class PopupController : public base::Tied {
public:
    // Who goes first when several wait.
    enum Turn { WELCOME, DAILY_BONUS, VIP_POINTS, PROMOTION, EVENT_PAGE };

    void pushPopup(Turn turn, base::Call<> show);
    // There may be room for the next one.
    void startShowPopUp() { soon.restart(); }
    void drop(Turn turn) { waiting.erase(turn); }
    void clearAllData() { waiting.clear(); }

    std::function<bool(Turn)> mayShow; // now
    base::Call<> onShown;              // nobody has asked for it

private:
    void showNext();

    std::multimap<Turn, base::Call<>> waiting;
    base::Timer soon{base::Time(0), this, &PopupController::showNext, 1};
};

} // namespace menu
