#pragma once
#include "menu/GiftAds.h"
#include "menu/LevelBar.h"
#include "menu/MyInfoMC.h"
#include "menu/WinJackpot.h"
#include "ui/ClipButton.h"

namespace menu {

// The strip at the top of the menu: what the player collects, his coins, who has just won, and buttons. The
// menu hears the taps and finds what they open by the buttons' names.
class TopHeaderPanel : public ui::ZVSprite {
public:
    explicit TopHeaderPanel(MenuHost& host);
    // A button that opens nothing doesn't show.
    void showButtons(const std::function<bool(std::string_view)>& opens);
    void showNotification(int messages); // the unread ones, on the mailbox
    void enable();
    void disable();

    Ref<LevelBar> levelBar;
    Ref<GiftAds> giftAds;
    Ref<MyInfoMC> myInfoMC;
    Ref<WinJackpot> jackpot;

private:
    Ref<ui::ClipButton> addButton(const char* name, const char* clip, float x);
    void setMoving(bool moves);

    std::vector<Ref<stage::Sprite>> buttons;
    Ref<stage::Sprite> btnNapGold;
    Ref<stage::Clip> unread;
    Ref<ui::ClipButton> mailbox;
    Ref<stage::Skeleton> effectEventIcon, effectPurchase, effectNewMessage;
    bool isMoving = false;
};

} // namespace menu
