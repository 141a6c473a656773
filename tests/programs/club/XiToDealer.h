#pragma once
#include "club/Bets.h"
#include "club/CardClub.h"
#include "games/xito/rules/XiToRule.h"

namespace club {

// Deals Xì tố: two cards and an opening bet that everybody follows, then three more cards with a round of
// bets each. People play with what they bring to the table, fifty bets at most.
class XiToDealer : public Dealer {
public:
    using Dealer::Dealer;

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void timeIsUp(int player) override { answer(player, 0, false, true); }
    void playerLeft(int player) override;
    Json snapshot(int player) override;
    Json viewerSnapshot() override { return data(0); }
    Json snapshotAtRest(bool) override { return {{"iem", false}}; }
    void satDown(Person& person) override;
    void takeAside(Person& person, const Json& move) override;

private:
    // His answer: puts in the call and so much more, or folds.
    void answer(int player, double raise, bool folds, bool isLate = false);
    void open(); // the first bet, which everybody follows
    void goOn(int next);
    void endRound();
    void dealCard();
    void settle();
    void topUp(Person& person, double wanted);
    int leader() const; // whose open cards are best begins
    bool hidesLast() const { return base::text(table.setup, "rules").find('2') != std::string::npos; }
    Json data(int receiver) const;
    Json potList(bool stakes) const;
    cards::Cards seenBy(int receiver, int player) const;

    std::optional<Bets> bets;
    std::map<Id, double> stacks; // of everybody who has brought coins
    std::vector<double> brought; // to this match
    std::vector<cards::Cards> hands;
    cards::Cards deck;
    int round = 0, turn = 0;
    std::set<int> shown; // whose hole card is open
    base::Timer pause;   // between the steps of a match
};

} // namespace club
