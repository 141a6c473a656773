#include "account/AvatarPanel.h"
#include "stage/Picture.h"
#include "ui/ImageLoader.h"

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
    auto holder = frame->find<stage::Sprite>("container");
    holder->removeAll();
    auto portrait = holder->addNew<stage::Picture>("portrait", ui::portraitOf(user));
    // It is wider than high: its sides are cut.
    float width = portrait->width() * side / portrait->height();
    portrait->fit(width, side);
    portrait->x = (side - width) / 2;
    if (!address.empty()) ui::ImageLoader::getInstance().showAvatar(address, *holder, {0, 0, side, side});
}

void AvatarPanel::setVipLevel(std::optional<int> level) { vipLevel_mc->show(level ? *level + 1 : 0); }

} // namespace account
