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
    onShown();
    startShowPopUp(); // that one may have had nothing to show
}

} // namespace menu
