#pragma once
#include "menu/social/CardList.h"
#include "menu/social/ItemFriend.h"

namespace menu {

class ScreenFriends;

// A part of the friends' page, right of its icons. One shows at a time, and asks the club for what is in it
// each time that it is chosen.
class FriendMc : public ui::ZVSprite {
public:
    static constexpr stage::Point PLACE{412, 112}, ROOM{826, 548};
    static constexpr int IN_ROW = 5;
    static constexpr float STEP = 169; // from a card to the next one

    explicit FriendMc(ScreenFriends& owner) : screenFriend(owner) { visible = false; }
    virtual void show() { visible = true; }
    virtual void hide() { visible = false; }
    virtual void clear() = 0;  // another player may come
    virtual void rest(bool) {} // names stand still while nobody can see them

protected:
    ScreenFriends& screenFriend;
};

} // namespace menu
