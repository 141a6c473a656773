#pragma once
#include "club/CardClub.h"
#include "games/tienlen/offline/Server.h"

namespace club {

// Deals Tiến lên by the rules of the offline game, with its bots: for places, or the first takes all.
class TienLenDealer : public Dealer, private tienlen::offline::OfflineTable {
public:
    explicit TienLenDealer(CardClub& table);

    void deal() override;
    void take(int player, const Json& move) override;
    void playFor(int player) override;
    void timeIsUp(int player) override;
    void playPlainly(int player) override { timeIsUp(player); }
    void playerLeft(int player) override;
    Json snapshot(int player) override;
    Json snapshotAtRest(bool mayDeal) override;
    Json holding(int player) override;
    std::string refuse(const Json& setup) const override;

private:
    void judgeMove(int player, const Json& move);
    bool isAllowed(int player, const tienlen::Cards& cards) const;
    int numberOf(base::Id user) const;
    bool leads() const; // whose turn it is has nothing to beat

    // --- What the judge says.
    void playMove(const Json& message) override;
    void showCoins(base::Id user, double coins) override;
    void showResult(const Json& rows, const std::string& moreInfo) override;
    std::string playerName() const override { return judge.people[0].name; }

    tienlen::offline::Server judge{*this};
    tienlen::offline::AIEngine bot;
    Json finishes = Json::array(); // of the running match
};

} // namespace club
