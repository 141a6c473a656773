#pragma once
#include "games/cards/rules/MatchPlayers.h"

namespace betting {

using base::Json;

// What the next player can do, as every message that ends a move says.
struct NextAction {
    static constexpr int TO_OR_NOT = 90;     // raise or check
    static constexpr int FOLLOW_OR_NOT = 91; // call, raise or fold
    static constexpr int NO_ACTION = 92;
    static constexpr int END_ROUND = 53;
    static constexpr int END_MATCH = 54;
};

// What lies in the pots of a match, from 1 on. The last one that was opened takes what is bet; a further one
// opens when somebody has nothing left to bet with, and the others play on.
class Pots {
public:
    explicit Pots(int most) : coins(static_cast<std::size_t>(most)) {}
    void reset();
    void add(double amount) { set(of(open()) + amount); }
    void set(double amount); // of the open pot

    struct Share {
        int pot;
        std::vector<int> players; // who may win it
    };
    // Takes over the server's list of {"gci", "c", "lpn"}. Answers who shares which pot, once there are
    // several.
    std::vector<Share> take(const Json& list);

    int open() const { return current; }
    int most() const { return static_cast<int>(coins.size()); }
    int count() const; // that hold something
    double of(int pot) const;

private:
    std::vector<double> coins;
    int current = 1;
};

struct Bettor : cards::MatchPlayer {
    double coin = 0;       // what he has brought to the table, and not bet yet
    double coinFollow = 0; // his stake in this round, in what a returning player is told
    // He is available so long as neither has happened.
    bool isExit = false;    // he has left his seat
    bool hasFolded = false; // or the server says that he is out of the hand
};

// What the table knows about the running match.
class BettingBoard : public cards::MatchPlayers<Bettor, 6> {
public:
    explicit BettingBoard(int mostPots) : pots(mostPots) {}

    void resetBoard() override;
    // Records also hold "c", "cfl", and for a running match "pst" and "plv".
    void updatePlayerInfo(const Json& records) override;
    bool isAnybodyPlaying() const override { return !inHand().empty(); }
    std::vector<int> playing(int first = 1) const; // who is still in it, in the order of the table
    // And who has left, but hasn't folded: some servers fold for him when his turn comes.
    std::vector<int> inHand() const;
    std::vector<int> receivers(std::size_t cards) const; // who gets one of so many, in this order

    Pots pots;
    int currentPlayer = 0;      // whose turn it is; 0: nobody's
    std::string startMatchTime; // goes back with every raise
};

} // namespace betting
