#pragma once
#include "menu/social/FriendMc.h"
#include "ui/PlateButton.h"
#include "ui/Portrait.h"

namespace menu {

// One row of the people that can be invited: a friend, with whether he is here.
class ItemInviteFriend : public ui::ZVSprite {
public:
    ItemInviteFriend(base::Id userID, const std::string& name, const char* icon);
    void setSelected(bool isSelected);
    const base::Id userID; // 0: the row for people from outside

private:
    Ref<stage::Clip> plate = addNew<stage::Clip>("plate", "Row");
};

// Invites people to the club from outside, by mail, message or a social network, and friends into the
// player's guild.
class InviteFriends : public FriendMc {
public:
    explicit InviteFriends(ScreenFriends& owner);
    void show() override;
    void clear() override;

private:
    void receive(const Json& answer);
    void choose(ItemInviteFriend* row);
    void loadFriend(base::Id userID);
    void fillFriend(const Json& data);
    bool hasGuild() const;
    void addWay(const char* name, const char* caption, base::Call<> onTap);
    void inviteByMail();
    void inviteBySMS();

    Ref<ItemInviteFriend> btnInviteForGold;
    Ref<stage::Text> lbFriends; // what the rows below it are for
    Ref<CardList> rows;
    Ref<stage::Sprite> ways = addNew<stage::Sprite>("ways");
    Ref<stage::Clip> friendInfoMC = addNew<stage::Clip>("friendInfoMC", "FriendInfoMC");
    Ref<ui::Portrait> avatarLoader;
    Ref<ui::PlateButton> btnInviteAss;
    base::Id chosen = 0;
};

} // namespace menu
