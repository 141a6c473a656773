#include "account/PopupUserInfo.h"
#include "account/Profiles.h"
#include "base/Text.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace account {

PopupUserInfo::PopupUserInfo(AccountHost& host) : host(host) {
    addHeader(static_cast<int>(shell::Action::THONG_TIN));
    avatarPanel->place(196, 132);
    btnSendMessage->place(636, 506);
    btnAddFriend->place(936, 506);
    btnSendMessage->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        this->host.profiles().showPopUpSendMessageByWS(player.userId, player.nickName);
    });
    btnAddFriend->on(stage::Pointer::click, this, &PopupUserInfo::onAddFriend);
    btnInviteAss->place(636, 592);
    btnInviteAss->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        this->host.profiles().sendInviteAss(player.userId);
    });
}

void PopupUserInfo::show(const base::Json& data) {
    addFriendInGame = {};
    double gold = base::toNumber(ui::Format::removeDot(base::text(data, "gold")));
    fill({.userId = base::readId(base::member(data, "uid")).value_or(0),
          .nickName = base::name(data, "nick"),
          .avatar = ui::avatarAddress(host.urlGamePath().imagePath, base::text(data, "avatar")),
          .id = base::name(data, "puid"),
          .gold = gold,
          .level = base::integer(data, "level")});
    btnAddFriend->visible = !isMe() && base::integer(data, "isFriend") != 1;
    btnSendMessage->visible = !isMe();
    slideIn();
}

void PopupUserInfo::showInGame(const session::UserInfo& user, base::Call<> addFriend) {
    auto& global = session::Global::getInstance();
    addFriendInGame = std::move(addFriend);
    std::string base = global.configured("AvatarPath");
    fill({.userId = user.userId(),
          .nickName = user.nickName(),
          .avatar = base.empty() ? "" : ui::avatarAddress(base, user.emotionPath()),
          .id = base::numberText(user.pubId()),
          .gold = user.coin(),
          .level = user.levelUser()});
    btnAddFriend->visible = !isMe() && !global.isFriend(player.userId);
    btnSendMessage->visible = !isMe();
    slideIn();
}

bool PopupUserInfo::isMe() const { return std::to_string(player.userId) == host.account().getUserLoginID(); }

void PopupUserInfo::fill(Player shown) {
    player = std::move(shown);
    auto write = [this](const char* field, const std::string& text) {
        _userInfoMC->find<stage::Text>(field)->setText(text);
    };
    write("lbCoin", host.text("currencyDola"));
    write("lblGold", ui::Format::MobileCoinFormat(player.gold));
    write("lbLevel", std::to_string(player.level));
    write("lblID", player.id);
    write("lblNickName", player.nickName);
    const auto& me = host.account().loginInfo;
    btnInviteAss->visible = me && me->associationId && !isMe();
    avatarPanel->showAvatar(player.userId, player.avatar);
    // Neither the club nor a table tells the VIP level of somebody else.
    avatarPanel->setVipLevel(isMe() ? std::optional(host.account().loginInfo->vipLevel) : std::nullopt);
}

// The table sends its request and says so, for which the page gives way.
void PopupUserInfo::onAddFriend() {
    ui::Root::current().playSoundClick();
    if (!addFriendInGame) return host.profiles().sendAddFriend(player.userId);
    addFriendInGame();
    hide();
}

} // namespace account
