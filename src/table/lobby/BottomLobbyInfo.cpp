#include "table/lobby/BottomLobbyInfo.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"

namespace table {

BottomLobbyInfo::BottomLobbyInfo() {
    drawing().rect({0, 0, mi->width(), mi->height()}, {0, 0.0f});
    mi->find<stage::Sprite>("avatarLoader")->add(portrait);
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

void BottomLobbyInfo::loadAvatar(base::Id user, const std::string& address) { portrait->show(user, address); }

} // namespace table
