#include "account/AvatarPanel.h"
#include "stage/Input.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace account {

namespace {
constexpr float side = 162;
} // namespace

AvatarPanel::AvatarPanel() {
    touchable = childrenTouchable = false;
    vipLevel_mc->place(176 - 50, 334 - 52);
}

void AvatarPanel::showAvatar(base::Id user, const std::string& address) {
    if (std::exchange(shown, {user, address}) == std::pair{user, address}) return;
    ui::showPortrait(*frame->find<stage::Sprite>("container"), {side, side}, user, address);
}

void AvatarPanel::letChoose(base::Call<> onTap) {
    touchable = hand = true;
    addNew<stage::Clip>("camera", "CameraBadge")->place(257, 257);
    on(stage::Pointer::click, this, [onTap] {
        ui::Root::current().playSoundClick();
        onTap();
    });
}

void AvatarPanel::setVipLevel(std::optional<int> level) { vipLevel_mc->show(level ? *level + 1 : 0); }

} // namespace account
