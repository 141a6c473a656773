#pragma once
#include "ui/CompoNotify.h"
#include <deque>

namespace menu {

// The popups that greet a player after he has signed in, one after the other: each comes up when the one
// before it is gone.
class PopupController : public base::Tied {
public:
    // Notices go before other popups, of which only one can wait.
    void pushNotice(ui::CompoNotify* notify, const std::string& text);
    // One that mustn't show any more when its turn comes is dropped.
    void pushPopup(ui::PopupItemSprite* popup, base::Call<> show, std::function<bool()> mayShow);
    void startShowPopUp();
    void clearAllData();

    base::Call<bool> onMask; // dims what lies behind

private:
    void handleShowNextPopup();

    struct Item {
        base::Weak<ui::PopupItemSprite> target;
        base::Call<> show;
        std::function<bool()> mayShow = [] { return true; };
    };
    std::deque<Item> notices;
    std::optional<Item> popup;
};

} // namespace menu
