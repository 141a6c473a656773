#include "menu/social/InviteFriends.h"
#include "account/Profiles.h"
#include "account/SocialNetworks.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Http.h"
#include "menu/social/ScreenFriends.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"
#include "ui/Root.h"

namespace menu {

namespace {
constexpr float columnWide = 306, rowHigh = 72, rowsTop = 148, rightLeft = columnWide + 20, wayWide = 500,
                wayHigh = 68, wayStep = 124;
constexpr stage::Color pale{0xC9D6E3};
} // namespace

ItemInviteFriend::ItemInviteFriend(base::Id userID, const std::string& text, const char* icon)
    : userID(userID) {
    hand = true;
    childrenTouchable = false;
    plate->fit(columnWide, rowHigh);
    auto picture = addNew<stage::Picture>("icon", stage::Clip::picture("Icons", icon));
    picture->place(38 - picture->width() / 2, rowHigh / 2 - picture->height() / 2);
    auto label = addNew<stage::Text>("lbName", text, stage::TextStyle{.size = 22, .weight = 700});
    label->setField(columnWide - 84, stage::Overflow::shrink);
    label->place(72, 44 - label->baseline());
}

void ItemInviteFriend::setSelected(bool isSelected) { plate->gotoAndStop(isSelected ? 2 : 1); }

InviteFriends::InviteFriends(ScreenFriends& owner) : FriendMc(owner) {
    btnInviteForGold = addNew<ItemInviteFriend>("btnInviteForGold", 0,
                                                stage::Clip::caption("invite-for-coins"), "add-friend");
    btnInviteForGold->on(stage::Pointer::click, this, [this] { choose(btnInviteForGold); });
    lbFriends = addNew<stage::Text>("lbFriends", "", stage::TextStyle{.size = 18, .color = pale});
    lbFriends->setField(columnWide - 8);
    lbFriends->place(4, rowHigh + 16);
    rows = addNew<CardList>("rows", CardList::Grid{{columnWide, ROOM.y - rowsTop}, 1, {0, rowHigh + 8}});
    rows->y = rowsTop;
    rows->onTap = {this, [this](stage::Sprite* row, const std::string&) {
                       choose(dynamic_cast<ItemInviteFriend*>(row));
                   }};
    ways->x = friendInfoMC->x = rightLeft;
    addWay("btnMoiBanQuaEmail", "invite-by-mail", {this, &InviteFriends::inviteByMail});
    if (device::kind().isPhone()) {
        addWay("btnMoiBanQuaSMS", "invite-by-sms", {this, &InviteFriends::inviteBySMS});
        addWay("btnMoiBanQuaFacebook", "invite-by-facebook",
               {this, [this] { screenFriend.host.faceBook().sendGameRequest(); }});
    }
    addWay("btnLoiMoiKetBan", "friend-requests", {this, [this] { screenFriend.showRequests(); }});
    avatarLoader =
        friendInfoMC->find<stage::Sprite>("avatarMC")->addNew<ui::Portrait>("avatarLoader", 156.0f);
    btnInviteAss = friendInfoMC->addNew<ui::PlateButton>("btnInviteAss", "RedButton", 340.0f, 62.0f, 24.0f);
    btnInviteAss->setText(stage::Clip::caption("invite-to-guild"));
    btnInviteAss->place((wayWide - 340) / 2, 348);
    btnInviteAss->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        screenFriend.host.profiles().sendInviteAss(chosen);
    });
    choose(btnInviteForGold);
}

void InviteFriends::addWay(const char* wayName, const char* caption, base::Call<> onTap) {
    float top = static_cast<float>(ways->count() / 2) * wayStep;
    auto way = ways->addNew<ui::PlateButton>(wayName, "InkButton", wayWide, wayHigh, 24.0f);
    way->setText(stage::Clip::caption(caption));
    way->y = top;
    way->on(stage::Pointer::click, this, [onTap = std::move(onTap)] {
        ui::Root::current().playSoundClick();
        onTap();
    });
    auto tip =
        ways->addNew<stage::Text>("tip", stage::Clip::caption(std::string(caption) + "-tip"),
                                  stage::TextStyle{.size = 18, .color = pale, .align = stage::Align::center});
    tip->setField(wayWide, stage::Overflow::shrink);
    tip->y = top + wayHigh + 10;
}

void InviteFriends::clear() {
    rows->fill({});
    lbFriends->setText("");
    choose(btnInviteForGold);
}

// --- The people at the left, and who is chosen.

void InviteFriends::show() {
    FriendMc::show();
    choose(btnInviteForGold);
    screenFriend.load("FRIEND", {screenFriend.host.account().getUserLoginID()},
                      {this, &InviteFriends::receive}, rows->note);
}

void InviteFriends::receive(const Json& answer) {
    if (ScreenFriends::areFriendsKeptBack(answer))
        return screenFriend.host.refuse(*rows->note, base::text(answer, "message"));
    std::vector<Ref<stage::Sprite>> made;
    for (auto& each : screenFriend.readFriends(answer)) {
        auto row = stage::make<ItemInviteFriend>(each.userId, ui::StringUtils::trimName(each.nickname, 12),
                                                 each.isOnline ? "user" : "moon");
        row->alpha = each.isOnline ? 1 : 0.7f;
        made.push_back(row);
    }
    lbFriends->setText(
        made.empty() ? "" : stage::Clip::caption(hasGuild() ? "choose-for-guild" : "choose-to-see"));
    rows->fill(std::move(made));
}

bool InviteFriends::hasGuild() const {
    const auto& info = screenFriend.host.account().loginInfo;
    return info && info->associationId > 0;
}

void InviteFriends::choose(ItemInviteFriend* chosenRow) {
    if (isShown()) ui::Root::current().playSoundClick();
    rows->forEach([chosenRow](stage::Sprite* row) {
        dynamic_cast<ItemInviteFriend&>(*row).setSelected(row == chosenRow);
    });
    btnInviteForGold->setSelected(chosenRow == btnInviteForGold);
    chosen = chosenRow->userID;
    ways->visible = !chosen;
    friendInfoMC->visible = chosen;
    if (chosen) loadFriend(chosen);
}

void InviteFriends::loadFriend(base::Id userID) {
    for (auto field : {"lblNickName", "lblCoin", "lblGender", "lblUserID"})
        friendInfoMC->find<stage::Text>(field)->setText("");
    avatarLoader->visible = btnInviteAss->visible = false;
    screenFriend.load("USER_FROFILE", {screenFriend.host.account().getUserLoginID(), std::to_string(userID)},
                      {this, [this, userID](const Json& answer) {
                           const Json& data = base::element(base::member(answer, "data"), 0);
                           if (userID != chosen || !data.is_object()) return;
                           if (base::integer(answer, "status") != 0) fillFriend(data);
                       }});
}

void InviteFriends::fillFriend(const Json& data) {
    auto& host = screenFriend.host;
    auto write = [this](const char* field, const std::string& text) {
        friendInfoMC->find<stage::Text>(field)->setText(text);
    };
    write("lblNickName", base::name(data, "nick"));
    write("lblCoin", ui::Format::Coin(ui::Format::removeDot(base::text(data, "gold"))));
    write("lblGender", stage::Clip::caption(base::integer(data, "gender") == 1 ? "male" : "female"));
    write("lblUserID", "ID " + base::text(data, "puid"));
    avatarLoader->visible = true;
    avatarLoader->show(chosen, ui::avatarAddress(host.urlGamePath().imagePath, base::text(data, "avatar")));
    btnInviteAss->visible = hasGuild();
}

// --- People from outside.

void InviteFriends::inviteByMail() {
    auto& host = screenFriend.host;
    const auto& info = host.account().loginInfo;
    if (!info) return;
    std::string subject =
        ui::captioned("invite-subject", {info->email.empty() ? info->nickName : info->email});
    device::openAddress("mailto:?subject=" + device::urlEncode(subject) + "&body=" +
                        device::urlEncode(host.urlGamePath().inviteTextForGame(host.text("inviteText"))));
}

// A tablet has no such program.
void InviteFriends::inviteBySMS() {
    auto& host = screenFriend.host;
    std::string text = device::urlEncode(host.urlGamePath().inviteTextForGame(host.text("inviteText")));
    if (device::kind().isTablet || !device::openAddress("sms:?body=" + text))
        host.say(host.text("msgOpenSMSError"));
}

} // namespace menu
