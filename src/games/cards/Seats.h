#pragma once
#include "games/cards/ActionButton.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace cards {

using net::Id;
using net::User;
using table::CompoUserInfoPlay;

// The four seats of a card table: a panel for everybody who sits there, and a button on each empty seat.
// Seats stand at places that count from the player: 1 at the bottom, then right, top, left. Who only watches
// counts from seat 1. On a board for two they sit opposite each other.
class Seats : public ui::ZVSprite {
public:
    static constexpr int count = 4;

    explicit Seats(const Atlas& atlas);

    // These people sit here now, and nobody else.
    void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect);
    void addUserSit(Id user);
    void userLeaveGame(Id user, int seat);
    void setLockBoard(bool locked);
    void updateBoardOwner(Id previousOwner, Id newOwner);
    void updateCompoUserInfoPlay(Id user);
    void RemoveAll();

    // Null when nobody sits there.
    CompoUserInfoPlay* at(int seat) const;
    CompoUserInfoPlay* of(Id user) const;
    template <class F> void each(F act) const {
        for (int seat = 1; seat <= count; ++seat) {
            if (auto panel = at(seat)) act(*panel);
        }
    }

    base::Call<CompoUserInfoPlay&> onFill;  // a panel shows a user: what the game itself knows of him
    base::Call<CompoUserInfoPlay&> onPlace; // it may have got another place

private:
    void fill(User* user);
    void arrange(bool hasEffect);
    void put(stage::Node* node, int place, bool isMe, bool hasEffect);
    void onPositionClick(int seat);
    BtnPosition* button(int seat) const { return buttons[seat - 1]; }

    std::array<Ref<BtnPosition>, count> buttons;
};

} // namespace cards
