#pragma once
#include "games/betting/HUPhinh.h"
#include "games/betting/UserSeat_mc.h"
#include "games/cards/CardTable.h"

namespace betting {

using net::Id;

// How a game of this kind lays its table out.
struct Form {
    std::vector<cards::Place> seats; // counted from the player, as everywhere
    Point mine;                      // his own panel
    std::vector<Place> places;       // what lies beside each panel
    cards::Face face;
    cards::CardRow::Form own, other; // hands
    int pots;
    int opposite = 0, owner = 0; // as in cards::Layout
};

// The table of a game in which players bet on their hands. They play with what they have brought: the panels
// show that, and not what they own.
class BettingTable : public cards::CardTable {
public:
    BettingTable(table::IHost& host, const Atlas& atlas, Form form);

    void updatePosition(const std::vector<cards::Ref<cards::User>>& players, bool hasEffect) override;
    void userLeaveGame(Id user, int seat) override;
    void updateCompoUserInfoPlay(Id user) override;
    double broughtBy(Id user) const override;
    void clearUI() override;

    // --- For the match.
    double stackOf(Id user) const;
    void setStack(Id user, double coins);
    // What lies at a player of the running match; null when he isn't in it.
    UserSeat_mc* seatOf(int playerNo) const;
    UserSeat_mc* viewOf(Id user) const;
    struct Player {
        int number;
        Id user;
    };
    void layPlayers(const std::vector<Player>& players); // of a new match, with nothing before them yet
    void clearPlayers();
    Point stakeOf(const UserSeat_mc& seat) const { return {seat.x + seat.stake->x, seat.y + seat.stake->y}; }
    Point pictureOf(const UserSeat_mc& seat) const; // its middle, also when he has gone

    Form form;
    const Ref<stage::Sprite> hands; // under the seats
    const Ref<HUPhinh> huPhinh;

protected:
    void setForm(Form places); // the same table with its seats elsewhere
    void align(cards::CompoUserInfoPlay& panel) override;
    virtual void satDown() = 0; // the player has taken a seat, and may bring coins to it

private:
    void takeSeat();
    // What lies at a player stays until the next match, also when he has gone.
    struct View {
        Ref<UserSeat_mc> mc;
        int seat;
    };
    void align(const View& view, int place) const;
    cards::Layout layoutOf(const Form& places);

    const Ref<stage::Sprite> marks = addNew<stage::Sprite>("marks"); // over the seats
    std::map<Id, double> stacks;
    std::map<Id, View> views;
    std::map<int, Id> numbers;
    bool isSeated = false;
};

} // namespace betting
