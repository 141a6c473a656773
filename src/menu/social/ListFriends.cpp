#include "menu/social/ListFriends.h"
#include "account/Profiles.h"
#include "menu/social/ScreenFriends.h"
#include "session/Global.h"
#include "ui/Root.h"

namespace menu {

ListFriends::ListFriends(ScreenFriends& owner) : FriendMc(owner) {
    introduction->visible = false;
    cards->onTap = {this, [this](stage::Sprite* card, const std::string&) {
                        ui::Root::current().playSoundClick();
                        screenFriend.host.profiles().showPopupUserInfo(
                            dynamic_cast<ItemFriend&>(*card).who.userId);
                    }};
    introduction->find<stage::Text>("lbTitle")->setText(screenFriend.host.text("lbIntroMakeFriendsTitle"));
    introduction->find<stage::Text>("lbContent")
        ->setMarkup(screenFriend.host.text("lbIntroMakeFriendsContent"));
}

void ListFriends::clear() {
    cards->fill({});
    introduce(false);
}

void ListFriends::introduce(bool isNeeded) {
    introduction->visible = isNeeded;
    cards->visible = !isNeeded;
}

void ListFriends::show() {
    FriendMc::show();
    screenFriend.load("FRIEND", {screenFriend.host.account().getUserLoginID()}, {this, &ListFriends::receive},
                      cards->note);
}

// Friends that are kept back are still his; an empty list says nothing new.
void ListFriends::receive(const Json& answer) {
    auto& host = screenFriend.host;
    if (ScreenFriends::areFriendsKeptBack(answer))
        return host.refuse(*cards->note, base::text(answer, "message"));
    std::vector<Friend> friends = screenFriend.readFriends(answer);
    introduce(friends.empty());
    onOnline(static_cast<int>(std::ranges::count(friends, true, &Friend::isOnline)));
    if (friends.empty()) {
        cards->fill({});
        return host.say(base::text(answer, "message"));
    }
    std::string ids = ",";
    std::vector<Ref<stage::Sprite>> made;
    for (auto& each : friends) {
        ids += std::to_string(each.userId) + ",";
        made.push_back(stage::make<ItemFriend>(each, ItemFriend::Look{{150, 168}, {126, 113}}));
    }
    session::Global::getInstance().ListFriendID = ids;
    cards->fill(std::move(made));
}

} // namespace menu
