#include "menu/social/ScreenFriends.h"
#include "account/SocialNetworks.h"
#include "device/Device.h"
#include "menu/social/InviteFriends.h"
#include "menu/social/ListMessageAddFriend.h"
#include "menu/social/SearchFriends.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include "ui/ClipButton.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace menu {

ScreenFriends::ScreenFriends(MenuHost& host) : host(host) {
    addHeader(static_cast<int>(shell::Action::BAN_BE));
    lbOnline = header->addNew<stage::Text>("lbOnline", "",
                                           stage::TextStyle{.size = 20, .color = {0xA9B5C0}, .weight = 600});
    listF = content->addNew<ListFriends>("listFriends", *this);
    listF->place(FriendMc::PLACE.x, FriendMc::PLACE.y);
    listF->onOnline = {this, &ScreenFriends::showOnline};

    addIcon("IconListRequest", "lbListRequestMakeFriend", {this, &ScreenFriends::askRequests});
    addIcon("IconQuickMakeFriend", "lbQuickMakeFriend", {this, [this] { onQuickMakeFriend(); }});
    addIcon("IconSearchFriends", "lbSearchFriends",
            {this, [this] { select(*made(searchFriends, "searchFriends")); }});
    addIcon("IconInviteFriends", "lbInviteFriends",
            {this, [this] { select(*made(inviteFriends, "inviteFriends")); }});
    if (device::kind().isPhone())
        addIcon("IconFaceBookRequestGame", "lbFacebookRequestGame",
                {this, [this] { this->host.faceBook().sendGameRequest(); }});
}

ScreenFriends::~ScreenFriends() = default;

void ScreenFriends::addIcon(const char* symbol, const char* caption, base::Call<> onTap) {
    auto face = stage::make<stage::Clip>(symbol);
    auto text = face->find<stage::Text>("lbTitle");
    text->setText(host.text(caption));
    text->y = (80 - text->height()) / 2;
    auto icon = content->addNew<ui::ClipButton>(symbol, face);
    icon->place(156, 112 + 100 * static_cast<float>(icons++));
    icon->on(stage::Pointer::click, this, [onTap = std::move(onTap)] {
        ui::Root::current().playSoundClick();
        onTap();
    });
}

// Behind the title, whose length depends on the language.
void ScreenFriends::showOnline(int people) {
    lbOnline->setText(people > 0 ? ui::captioned("people-here", {std::to_string(people)}) : "");
    auto title = header->find("popupTitle");
    lbOnline->place(title->x + title->width() + 20, 68 - lbOnline->baseline());
}

// --- Opening and closing.

// Whoever is fast has chosen a panel before the page stands.
void ScreenFriends::show() {
    slideIn({this, [this] {
                 if (!current || current == listF) select(*listF, true);
             }});
}

void ScreenFriends::hide() {
    if (current && current != listF) return select(*listF);
    pauseAnimation();
    slideOut();
}

void ScreenFriends::putAway() {
    Popup::putAway();
    for (auto panel : panels()) {
        panel->hide();
        panel->clear();
    }
    current = nullptr;
    showOnline(0);
}

std::vector<FriendMc*> ScreenFriends::panels() const {
    std::vector<FriendMc*> made{listF, searchFriends, inviteFriends, listMessageAddFriend};
    std::erase(made, nullptr);
    return made;
}

void ScreenFriends::pauseAnimation() {
    if (current) current->rest(true);
}

void ScreenFriends::resumeAnimation() {
    if (current) current->rest(false);
}

void ScreenFriends::select(FriendMc& panel, bool isForced) {
    if (current == &panel && !isForced) return;
    if (current) current->hide();
    current = &panel;
    panel.show();
}

template <class Panel> Panel* ScreenFriends::made(Ref<Panel>& panel, const char* panelName) {
    if (!panel) {
        panel = content->addNew<Panel>(panelName, *this);
        panel->place(FriendMc::PLACE.x, FriendMc::PLACE.y);
    }
    return panel;
}

FriendMc* ScreenFriends::requests() { return made(listMessageAddFriend, "listMessageAddFriend"); }

// --- What the club knows.

void ScreenFriends::load(std::string_view request, std::vector<std::string> values,
                         base::Call<const Json&> onAnswer, ui::EmptyNote* note) {
    account::Cover cover = account::wholePage;
    cover.note = note;
    host.load(*this, request, std::move(values), std::move(onAnswer), cover);
}

std::vector<Friend> ScreenFriends::readFriends(const Json& answer) const {
    std::vector<Friend> friends;
    if (base::integer(answer, "status") != 1) return friends;
    for (auto& record : base::listOf(answer, "data"))
        friends.push_back(Friend::read(record, host.urlGamePath().imagePath));
    std::erase_if(friends, [](const Friend& each) { return each.userId == 0; }); // whose account is gone
    sortDanhSachBanBe(friends);
    return friends;
}

bool ScreenFriends::areFriendsKeptBack(const Json& answer) {
    return base::integer(answer, "status") != 1 && !base::text(answer, "message").empty() &&
           session::Global::getInstance().ListFriendID.size() > 1;
}

void ScreenFriends::sortDanhSachBanBe(std::vector<Friend>& friends) {
    std::ranges::stable_sort(friends, {}, [](const Friend& each) {
        return std::pair<bool, const std::string&>(!each.isOnline, each.nickname);
    });
}

void ScreenFriends::makeFriend(base::Id user) {
    host.send(*this, "ADD_USER_TO_FRIENDLIST", {std::to_string(user)},
              {this,
               [this](const Json& answer) {
                   bool isSent = base::integer(answer, "Result") == 1;
                   host.say(isSent ? host.text("msgInviteFriendSuccess") : base::text(answer, "Message"));
               }},
              account::wholePage);
}

void ScreenFriends::askRequests() {
    load("GET_LIST_MESS_ADD_FRIEND", {host.account().getUserLoginID()},
         {this, [this](const Json& answer) {
              if (isKeptBack(answer)) return host.say(base::text(answer, "message"));
              const Json& data = base::listOf(answer, "data");
              data.empty() ? host.say(host.text("msgEmptyFriend")) : onRequests(data);
          }});
}

} // namespace menu
