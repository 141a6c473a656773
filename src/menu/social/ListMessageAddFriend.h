#pragma once
#include "menu/social/FriendMc.h"

namespace menu {

// Those who want to be friends, with what they say to it.
class ListMessageAddFriend : public FriendMc {
public:
    explicit ListMessageAddFriend(ScreenFriends& owner);
    void show() override;
    void clear() override { rows->fill({}); }

private:
    void loadListMessageAddFriend();
    void receive(const Json& answer);
    void onTap(stage::Sprite* row, const std::string& button);

    Ref<CardList> rows = addNew<CardList>("rows", CardList::Grid{ROOM, 1, {0, 126}});
};

// A request in full width.
class ItemMessageAddFriend : public ui::ZVSprite {
public:
    explicit ItemMessageAddFriend(Friend who);
    const Friend who;
};

} // namespace menu
