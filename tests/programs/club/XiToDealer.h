#pragma once
#include "club/BettingDealer.h"

namespace club {

// Deals Xì tố: two cards and an opening bet that everybody follows, then three more cards with a round of
// bets each.
class XiToDealer : public BettingDealer {
public:
    explicit XiToDealer(CardClub& table) : BettingDealer(table, 50) {}

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void takeAside(Person& person, const Json& move) override;
    void timeIsUp(int player) override { isOpened() ? BettingDealer::timeIsUp(player) : open(); }
    Json snapshot(int player) override;
    Json viewerSnapshot() override { return data(0); }
    Json snapshotAtRest(bool) override;

private:
    Json write(const Answer& answer) const override;
    void roundOver() override;
    bool isOpened() const { return round > 1 || bets->toCall(turn) > 0; }
    void open(); // the first bet, which everybody follows
    void dealCard();
    void finish();
    int leader() const; // whose open cards are best begins
    bool hidesLast() const { return base::text(table.setup, "rules").find('2') != std::string::npos; }
    Json data(int receiver) const;
    cards::Cards seenBy(int receiver, int player) const;

    int round = 0;
    bool isOver = false; // nobody is asked any more
    std::set<int> shown; // whose hole card is open
};

} // namespace club
