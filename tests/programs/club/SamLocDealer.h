#pragma once
#include "club/CardClub.h"
#include "games/samloc/rules/SamLocRule.h"

namespace club {

// Deals Sâm lốc. A bet for each card that a loser still holds, 15 for all ten; 20 from everybody for a hand
// that wins at once, and from or to everybody for a call of Sâm. A cut is paid at once. Who leaves is out,
// and pays at the end.
class SamLocDealer : public Dealer {
public:
    using Dealer::Dealer;

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void timeIsUp(int player) override;
    Json snapshot(int player) override;
    Json holding(int player) override { return {{"cards", hand(player).cards}, {"turn", turn}}; }
    Json viewerSnapshot() override;
    Json snapshotAtRest(bool) override;
    void playerLeft(int player) override;

private:
    using Cards = cards::Cards;
    struct Hand {
        Cards cards;
        int autoWin = 0; // the kind of hand that wins at once
        bool hasPassed = false;
        int cutTwos = 0;
        double won = 0; // at the end
    };
    Hand& hand(int player) { return hands[static_cast<std::size_t>(player - 1)]; }
    Json players() const;

    // --- Before the first turn.
    int kindOf(const Cards& cards) const;
    void answer(int player, bool isSam);

    // --- Turns.
    void takeTurn(int player, bool isNewRound);
    void giveTurn(int player, bool isNewRound); // and tells it
    bool isAllowed(int player, const Cards& cards);
    void layDown(int player, const Cards& cards);
    void payCut(int player, const Cards& cards);
    void pass(int player);
    bool isOut(int player) const { return table.player(player).hasLeft; }
    int nextInRound(int player);                // 0: all others have passed or left
    std::pair<int, bool> nextAfter(int player); // who has passed or left; and whether a new round begins

    // --- The end.
    void finish();
    void pay(int from, int to, int bets);

    std::vector<Hand> hands;
    Cards toBeat;
    int turn = 0; // 0: somebody may still call Sâm
    int first = 1, leader = 0, caller = 0, winner = 0;
    int matches = 0;
    base::Timer instantWin{std::chrono::milliseconds(2500), this, &SamLocDealer::finish, 1};
};

} // namespace club
