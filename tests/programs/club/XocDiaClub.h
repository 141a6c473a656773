#pragma once
#include "club/DoorClub.h"

namespace club {

// Four coins.
class XocDiaDealer : public DoorDealer {
public:
    std::string draw(base::Random& random) override;
    std::set<int> hits(const std::string& result) const override;
    double pays(int door, const std::string& result) const override; // also for what is bought of a door
    int doors() const override { return 6; }
    int choose(base::Random& random) const override;
};

// The board of Xóc đĩa. At the house's table bets close and the bowl lifts. A player who deals takes all bets
// in his first match and sells a door in the next; then a guest deals for one match and sells too. The first
// guests find a player's table, the next ones the house's with even and odd alone.
class XocDiaClub : public DoorClub {
public:
    XocDiaClub(Hall& hall, Group& group, Id id);

    bool holds(const Person& person) const override { return &person == owner || DoorClub::holds(person); }

protected:
    void left(Person& person) override;
    void greet(Person& person) override;
    void request(Person& person, const std::string& code, const Json& body) override;
    void showMatch(Person& person) override;
    void changeDealer() override;
    bool isUnderWay() const override { return deciding.isRunning() || DoorClub::isUnderWay(); }
    Json opening() const override;
    void companyBets() override;
    bool mayBet(const Person& person, int door, double coins) const override;
    void finish() override;
    std::string rowOf(const std::map<int, double>&, const std::map<int, double>& bets) const override {
        return joined(bets);
    }
    std::string dealersRow() const override;

private:
    enum Phase { open, selling, buying, over, resting }; // as the program numbers them
    void wait(Phase phase, int seconds);
    void sell();
    void judge(bool takesAll);
    void buy(Person& person, double coins);
    void repeatOrCancel();
    void hand(Person& dealer);
    void offerDoors(const std::string& rules);

    Phase phase = resting;
    int dealt = 0, visits = 0, rounds = 0;
    int sold = 0;
    std::string rules;         // "1": it has all six doors
    Person* regular = nullptr; // who bets as in the match before
    double forSale = 0, bought = 0, total = 0;
    std::vector<std::string> results;
    base::Timer deciding{std::chrono::seconds(4), this, &XocDiaClub::sell, 1};
};

} // namespace club
