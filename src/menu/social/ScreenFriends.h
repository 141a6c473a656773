#pragma once
#include "menu/MenuHost.h"
#include "menu/social/ListFriends.h"
#include "ui/Popup.h"

namespace menu {

class SearchFriends;
class InviteFriends;
class ListMessageAddFriend;

// The page of the player's friends. The icons at its left lead to those who want to be one, to a new one by
// his number, letter or name, and to inviting people from outside.
class ScreenFriends : public ui::Popup {
public:
    explicit ScreenFriends(MenuHost& host);
    ~ScreenFriends() override;

    void show();
    void hide() override;    // from another list to the friends first
    void putAway() override; // and forgets whose friends these are
    void pauseAnimation() override;
    void resumeAnimation() override;

    // Asks the club for what a list shows, with its note when it is empty.
    void load(std::string_view request, std::vector<std::string> values, base::Call<const Json&> onAnswer,
              ui::EmptyNote* note = nullptr);
    // The people in an answer: who is here first, and each group by name.
    std::vector<Friend> readFriends(const Json& answer) const;
    // From a player who has some. Who is refused without a word has nobody to list: no friends, or none whose
    // account is still there.
    static bool areFriendsKeptBack(const Json& answer);
    static void sortDanhSachBanBe(std::vector<Friend>& friends);
    void makeFriend(base::Id user);
    void showRequests() { select(*requests()); }

    MenuHost& host;
    base::Call<const Json&> onRequests; // the list of those who want to be friends
    base::Call<> onQuickMakeFriend;

private:
    void addIcon(const char* symbol, const char* caption, base::Call<> onTap);
    std::vector<FriendMc*> panels() const;
    void select(FriendMc& panel, bool isForced = false);
    void showOnline(int people);
    void askRequests();
    template <class Panel> Panel* made(Ref<Panel>& panel, const char* name);
    FriendMc* requests();

    int icons = 0;
    Ref<stage::Text> lbOnline;
    FriendMc* current = nullptr;
    Ref<ListFriends> listF;
    Ref<SearchFriends> searchFriends;
    Ref<InviteFriends> inviteFriends;
    Ref<ListMessageAddFriend> listMessageAddFriend;
};

} // namespace menu
