#pragma once
#include "club/BettingDealer.h"

namespace club {

// Deals Liêng: an ante, three cards, one round of bets, and the hands open.
class LiengDealer : public BettingDealer {
public:
    explicit LiengDealer(CardClub& table) : BettingDealer(table, 10) {}

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void satDown(Person& person) override;
    bool isWaiting() const override;
    Json holding(int player) override { return isDealt ? BettingDealer::holding(player) : Json::object(); }
    Json snapshot(int player) override;
    Json snapshotAtRest(bool mayDeal) override;

    // What three cards are worth: a type of lieng::MoreInfo, and points.
    struct Worth {
        int type, points;
        int rank; // decides between two hands
    };
    static Worth worthOf(const cards::Cards& hand);

private:
    Json write(const Answer& answer) const override;
    void dealCards();
    void roundOver() override;
    void finish();
    Json match(int receiver) const;

    int dealer = 0; // moves on with every match
    bool isDealt = false, isOver = false;
    std::set<int> shown; // who has shown his hand
    Json lastResult;
    std::map<Id, base::Time> undecided;           // till when they may think about what they bring
    std::vector<std::pair<Person*, double>> late; // coins that come after the match
};

} // namespace club
