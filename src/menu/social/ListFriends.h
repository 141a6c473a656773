#pragma once
#include "menu/social/FriendMc.h"

namespace menu {

// The player's friends: who is here first, each group by name. With none, how to find some.
class ListFriends : public FriendMc {
public:
    explicit ListFriends(ScreenFriends& owner);
    void show() override;
    void clear() override;
    void rest(bool isResting) override { cards->rest(isResting); }

    base::Call<int> onOnline; // so many of them are here

private:
    void receive(const Json& answer);
    void introduce(bool isNeeded);

    Ref<stage::Clip> introduction = addNew<stage::Clip>("introduceMakeFriends", "IntroduceMakeFriendsMC");
    Ref<CardList> cards = addNew<CardList>("cards", CardList::Grid{ROOM, IN_ROW, {STEP, 188}});
};

} // namespace menu
