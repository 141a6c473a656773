#include "table/lobby/BottomLobbyInfo.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace table {

namespace {
constexpr float side = 74;
} // namespace

BottomLobbyInfo::BottomLobbyInfo() {
    drawing().rect({0, 0, mi->width(), mi->height()}, {0, 0.0f});
    hand = true;
    childrenTouchable = false;
    on(stage::Pointer::click, this,
       [this] { raise(session::CustomEvent(session::CustomEvent::OPEN_POPUP_USERINFO)); });
}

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
