#include "menu/PopupController.h"

namespace menu {

void PopupController::pushPopup(Turn turn, base::Call<> show) {
    waiting.emplace(turn, std::move(show));
    startShowPopUp();
}

void PopupController::showNext() {
    if (waiting.empty() || !mayShow(waiting.begin()->first)) return;
    auto next = waiting.extract(waiting.begin());
    next.mapped()();
    // That one may have had nothing to show.
    mayShow(next.key()) ? startShowPopUp() : onShown();
}

} // namespace menu
