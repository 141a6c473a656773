#include "menu/social/ListMessageAddFriend.h"
#include "account/Profiles.h"
#include "menu/social/CompoMessageMakeFriend.h"
#include "menu/social/ScreenFriends.h"
#include "ui/Format.h"
#include "ui/Portrait.h"
#include "ui/Root.h"
#include "ui/TextureButton.h"

namespace menu {

using namespace std::chrono_literals;

namespace {
constexpr float high = 116;
} // namespace

ItemMessageAddFriend::ItemMessageAddFriend(Friend sender) : who(std::move(sender)) {
    addNew<stage::Clip>("plate", "Row")->fit(FriendMc::ROOM.x, high);
    hand = true;
    auto avatar = addNew<ui::Portrait>("avatar", 92.0f);
    avatar->place(12, 12);
    avatar->show(who.userId, who.avatar);
    addNew<stage::Text>("txtName", ui::StringUtils::trimName(who.nickname, 12),
                        stage::TextStyle{.size = 26, .color = {0xEFC36A}, .weight = 800})
        ->place(122, 6);
    auto text = addNew<stage::Text>("txtMessage", who.message, stage::TextStyle{.size = 20});
    text->setField(FriendMc::ROOM.x - 122 - 330, stage::Overflow::wrap, 62);
    text->place(122, 44);
    float x = FriendMc::ROOM.x - 316;
    for (auto [name, texture] : {std::pair{"btnDisagree", "BtnDisagree"}, {"btnAgree", "BtnAgree"}}) {
        auto button = addNew<ui::TextureButton>(name, texture);
        button->scaleX = button->scaleY = std::min(0.8f, 148 / button->width());
        button->place(x, (high - button->height()) / 2);
        x += 156;
    }
}

ListMessageAddFriend::ListMessageAddFriend(ScreenFriends& owner) : FriendMc(owner) {
    rows->onTap = {this, &ListMessageAddFriend::onTap};
}

void ListMessageAddFriend::show() {
    FriendMc::show();
    loadListMessageAddFriend();
}

void ListMessageAddFriend::loadListMessageAddFriend() {
    screenFriend.load("GET_LIST_MESS_ADD_FRIEND", {screenFriend.host.account().getUserLoginID()},
                      {this, &ListMessageAddFriend::receive}, rows->note);
}

void ListMessageAddFriend::receive(const Json& answer) {
    auto& host = screenFriend.host;
    if (isKeptBack(answer)) return host.refuse(*rows->note, base::text(answer, "message"));
    std::vector<Ref<stage::Sprite>> made;
    for (auto& request : base::listOf(answer, "data"))
        made.push_back(
            stage::make<ItemMessageAddFriend>(Friend::read(request, host.urlGamePath().imagePath)));
    rows->fill(std::move(made));
    rows->note->say(host.text("msgEmptyFriend"));
}

// The list comes anew from the club: it knows who else has asked meanwhile.
void ListMessageAddFriend::onTap(stage::Sprite* tapped, const std::string& button) {
    Ref<ItemMessageAddFriend> row = dynamic_cast<ItemMessageAddFriend*>(tapped);
    auto& host = screenFriend.host;
    if (button.empty()) {
        ui::Root::current().playSoundClick();
        return host.profiles().showPopupUserInfo(row->who.userId);
    }
    row->childrenTouchable = row->touchable = false;
    base::Call<> reload{this, &ListMessageAddFriend::loadListMessageAddFriend};
    answerAddFriend(host, row->who.userId, button == "btnAgree",
                    {this,
                     [this, reload, row](const std::string& message) {
                         rows->take(row);
                         if (message.empty()) return reload();
                         screenFriend.host.compoNotify().ShowWithConfirm(
                             message, reload, {.closeButton = false, .timeOut = 5s, .onTimeout = reload});
                     }},
                    {this, [row] { row->childrenTouchable = row->touchable = true; }});
}

} // namespace menu
