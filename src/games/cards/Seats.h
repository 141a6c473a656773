#pragma once
#include "games/cards/ActionButton.h"
#include "session/UserInfo.h"
#include "table/seat/CompoUserInfoPlay.h"

namespace cards {

using net::Id;
using net::User;
using table::CompoUserInfoPlay;

// Where things are at one place of a table.
struct Place {
    Point panel;
    int balloon; // one of CompoTooltipChat
    // Of cards that are dealt to somebody else: the first one, from his panel, and how much further each
    // next.
    Point landing, step;
    float rotation;
    // Of cards that open: a point of their row, and how much of it lies to the left of that, from 0 to 1.
    Point open{};
    float openLeft = 0;
    // Of coins that he wins or loses, from his panel; otherwise they rise above it.
    std::optional<Point> coins{};
};

// The places that a game gives its seats. They are counted from the player: his own at the bottom first, then
// on to the right and around.
struct Layout {
    std::vector<Place> places;
    Point mine; // the player's own panel, where he has a hand to lie beside it
    // What the panel shows as a player's coins, where that isn't what he owns.
    std::function<double(const session::UserInfo&)> coins = &session::UserInfo::coin;
    // On a board for two: the place of the other one, and his place if he owns it. 0: half way around.
    int opposite = 0, owner = 0;

    const Place& at(int place) const { return places[std::clamp<std::size_t>(place, 1, places.size()) - 1]; }
};
// Four places, as most card games have them.
Layout fourPlaces();

// The seats of a card table: a panel for everybody who sits there, and a button on each empty seat. Who only
// watches sees seat 1 at the bottom. On a board for two they sit opposite each other.
class Seats : public ui::ZVSprite {
public:
    Seats(const Atlas& atlas, Layout layout);

    int count() const { return static_cast<int>(buttons.size()); }
    // Where a panel stands when it has arrived.
    Point homeOf(const CompoUserInfoPlay& panel) const {
        return panel.isMe ? layout.mine : placeOf(panel).panel;
    }
    const Place& placeOf(const CompoUserInfoPlay& panel) const { return layout.at(panel.IndexStartFromMe); }
    // Of that seat, also when nobody sits there: 1 at the bottom, then around.
    int placeOfSeat(int seat) const;
    // Other places for the same seats.
    void setLayout(Layout places);

    // These people sit here now, and nobody else.
    void updatePosition(const std::vector<Ref<User>>& players, bool hasEffect);
    void addUserSit(Id user);
    void userLeaveGame(Id user, int seat);
    void setLockBoard(bool locked);
    void updateBoardOwner(Id previousOwner, Id newOwner);
    void updateCompoUserInfoPlay(Id user);
    void RemoveAll();
    // Everything here is dimmed, but not what people say.
    void setVeiled(bool isVeiled);

    // Null when nobody sits there.
    CompoUserInfoPlay* at(int seat) const;
    CompoUserInfoPlay* of(Id user) const;
    template <class F> void each(F act) const {
        for (int seat = 1; seat <= count(); ++seat) {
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

    int around(int seat) const { return ((seat - 1) % count() + count()) % count() + 1; }
    bool isSolo() const; // two play, face to face
    int opposite() const { return layout.opposite ? layout.opposite : 1 + count() / 2; }

    Layout layout;
    std::vector<Ref<BtnPosition>> buttons;
};

} // namespace cards
