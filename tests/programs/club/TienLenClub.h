#pragma once
#include "club/Club.h"
#include "games/tienlen/offline/Server.h"

namespace club {

// A club that plays Tiến lên. The table is always full: three bots sit with the guest, four when he watches.
// Whoever owns it deals. At first that is one of the bots, who goes home after two matches and leaves the
// table to the guest. Who stands up in the middle of a match has his cards played on for him.
class TienLenClub : public Club, private tienlen::offline::OfflineTable {
public:
    TienLenClub();

    base::Call<Id, double> onCoins; // what a guest owns now

private:
    // --- The club.
    void welcome() override;
    void enterTable(int seat) override;
    void leaveTable() override;
    void comeBack() override;
    bool isInMatch() const override { return isPlaying() && dealer.self > 0; }
    void sit(Person& person, int seat) override;
    void standUp(Person& person) override;
    void start(const Json& wish) override;
    void plan(const Json& wish) override;
    void beginMatch() override;
    void play(const Json& move) override;

    bool isPlaying() const;
    void showMatch();
    void giveUpSeat();
    void fillSeats(std::size_t count);
    void goOn();
    void afterMatch();
    void partWays();
    bool accepts(const Json& wish);
    void give(Id newOwner);
    bool isAllowed(const tienlen::Cards& cards);
    Json players();
    Json snapshot();

    // --- What the dealer says.
    void playMove(const Json& message) override;
    void setDisplayDealerButton(Id) override {}
    void showCoins(Id user, double coins) override;
    void showResult(const Json& rows, const std::string& moreInfo) override;
    std::string playerName() const override;

    tienlen::offline::Server dealer{*this};
    base::Timer pause; // before a match
    base::Timer farewell{std::chrono::seconds(4), this, &TienLenClub::partWays, 1};
    Id gone = 0;        // who has left the table to the guest
    bool isOut = false; // the guest has given up his hand of the running match
    int dealt = 0;      // matches that the bot who owns the table has dealt for the guest
    base::Time turnBegan{0};
    Json finishes = Json::array(); // of the running match
    Json planned = Json::object(); // what changes after it
};

} // namespace club
