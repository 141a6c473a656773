#include "menu/PopupController.h"

namespace menu {

void PopupController::pushNotice(ui::CompoNotify* notify, const std::string& text) {
    if (text.empty() || text == "undefined") return;
    notify->CallBackOpenNextPopup = {this, &PopupController::handleShowNextPopup};
    notices.push_back({notify, {notify, [notify, text] { notify->ShowWithNoAutoOFF(text); }}});
}

void PopupController::pushPopup(ui::PopupItemSprite* target, base::Call<> show,
                                std::function<bool()> mayShow) {
    if (popup) return;
    target->CallBackOpenNextPopup = {this, &PopupController::handleShowNextPopup};
    popup = Item{target, std::move(show), std::move(mayShow)};
}

void PopupController::startShowPopUp() {
    Item next;
    bool isNotice = !notices.empty(); // it dims the screen itself
    if (isNotice) {
        next = notices.front();
        notices.pop_front();
    } else if (popup) {
        next = *std::exchange(popup, {});
    }
    auto target = next.target.get();
    if (!target || !next.mayShow()) return;
    if (!isNotice) onMask(true);
    next.show();
    if (target->parent()) target->parent()->bringToFront(target);
}

void PopupController::handleShowNextPopup() {
    onMask(false);
    startShowPopUp();
}

void PopupController::clearAllData() {
    notices.clear();
    popup.reset();
}

} // namespace menu
