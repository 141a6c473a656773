#include "table/lobby/BottomLobbyInfo.h"
#include "stage/Picture.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace table {

namespace {
constexpr float side = 74;
} // namespace

// There is no page of the own profile yet that a tap could open.
BottomLobbyInfo::BottomLobbyInfo() { touchable = childrenTouchable = false; }

void BottomLobbyInfo::setNickName(const std::string& name) {
    mi->find<stage::Text>("txtName")->setText(name);
}

void BottomLobbyInfo::setCoin(double coin) {
    mi->find<stage::Text>("txtMyCoin")->setText(ui::Format::MobileCoinFormat(coin));
}

void BottomLobbyInfo::loadAvatar(base::Id user, const std::string& address) {
    if (std::exchange(shown, {user, address}) == std::pair{user, address}) return;
    auto holder = mi->find<stage::Sprite>("avatarLoader");
    holder->removeAll();
    holder->addNew<stage::Picture>("portrait", ui::portraitOf(user))->fit(side, side);
    if (!address.empty()) ui::ImageLoader::getInstance().showAvatar(address, *holder, {0, 0, side, side});
}

} // namespace table
