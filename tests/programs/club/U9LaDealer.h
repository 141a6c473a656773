#pragma once
#include "club/CardClub.h"
#include "games/phom/rules/U9LaBoard.h"

namespace club {

// Deals Phỏm. Places 2 to 4 pay the first 1, 2 and 3 bets, whoever has no meld 4, and everybody 5 for a U. An
// eat costs a bet at once, in the last round 4.
class U9LaDealer : public Dealer {
public:
    using Dealer::Dealer;

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void playPlainly(int player) override;
    void playerLeft(int player) override;
    Json snapshot(int player) override;
    Json snapshotAtRest(bool mayDeal) override;
    Json holding(int player) override {
        return {{"cards", user(player).listCardPlay}, {"turn", board.currentPlayer}};
    }

private:
    using Cards = cards::Cards;
    using User = phom::U9LaUser;
    User& user(int player) { return *board.getUserByPlayerNo(player); }
    int after(int player) const { return player % table.count() + 1; }
    Json players(int receiver); // with all that he may see
    Json meld(const phom::Phom& phom, bool isHidden) const;
    Json melds(const User& owner, int receiver) const;

    // --- Moves. Each tells whether it was allowed.
    bool act(int player, const Json& move);
    bool discard(int player, int card);
    bool draw(int player);
    bool eat(int player, const Cards& cards);
    bool layDown(int player, const Cards& cards);
    bool choose(int player, const Json& move);
    bool change(int player, int id, const Cards& cards);
    bool layOff(int player, const std::vector<phom::PhomGuiNoi>& layOffs);
    bool skip(int player);
    bool declareU(int player);

    void giveTurn(int player, int action);
    void keepTurn(int player, int action, Json& message) const;
    void goOn(int player, Json message); // with the next one, or to the end
    void offerU(int player);
    void tellOfU(int player);
    void listMelds(int player);
    std::vector<Cards> canLayDown(int player);
    std::vector<phom::PhomGuiNoi> canLayOff(int player);

    void dealHandWithoutPairs(int player);
    void settleU(int player, int kind, const std::vector<Cards>& shown);
    void finish(int winnerByU = 0, int kind = 0);
    void pay(int from, int to, int bets);

    phom::U9LaBoard board; // with everybody's real cards
    Cards deck;
    std::vector<int> order; // in which they have laid down
    std::vector<double> won;
    // What each has eaten, and what was eaten from him: chickens, and in the last round.
    struct Eats {
        int ga = 0, lostGa = 0, chot = 0, lostChot = 0;
    };
    std::vector<Eats> eats;
    int winner = 1, lastMeld = 0, deals = 0;
    Json lastResult;
};

} // namespace club
