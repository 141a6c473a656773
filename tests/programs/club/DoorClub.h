#pragma once
#include "base/Random.h"
#include "club/Table.h"

namespace club {

// What a game adds to a board of doors: it draws a result, and knows which doors win and what they pay.
class DoorDealer {
public:
    virtual ~DoorDealer() = default;
    virtual std::string draw(base::Random& random) = 0; // "4,3,5"
    virtual std::set<int> hits(const std::string& result) const = 0;
    virtual double pays(int door, const std::string& result) const = 0; // for a coin, besides the bet
    virtual int doors() const = 0;
    virtual int choose(base::Random& random) const = 0; // what the company likes to bet on
};

// A board on whose doors the whole room bets. Matches follow each other by themselves. The result is drawn
// before the first bet, so that the hash shown then can be checked. The house deals, or a player: he goes
// home after some matches and leaves the table to a guest. It is played as Tài xỉu is; a game with more to it
// derives from this one.
class DoorClub : public Table {
public:
    DoorClub(Hall& hall, Group& group, Id id, std::unique_ptr<DoorDealer> dealer);
    template <class Dealer> static auto with() {
        return [](Hall& hall, Group& group, Id id) {
            return std::make_unique<DoorClub>(hall, group, id, std::make_unique<Dealer>());
        };
    }

    // Who has bet is here until the next match, even if he has gone.
    bool holds(const Person& person) const override { return players.contains(&person); }
    Json viewOf(const Person& person) const override;

protected:
    void entered(Person& person) override;
    void left(Person& person) override;
    void returned(Person& person) override { entered(person); } // he may have missed a result
    void request(Person& person, const std::string& code, const Json& body) override;

    struct Bet {
        Person* person;
        int door;
        double coins;
    };
    // --- What a game may do in another way.
    virtual void greet(Person& person); // who comes for the first time
    virtual void showMatch(Person& person);
    virtual void changeDealer(); // before a match
    virtual bool isUnderWay() const { return isOpen || next.isRunning(); }
    virtual Json opening() const { return {{"wbt", bettingTime}}; }
    virtual void finish(); // bets are over
    // What a player's row in the result ends with: his bets, or what he has done as the dealer.
    virtual std::string rowOf(const std::map<int, double>& won, const std::map<int, double>& bets) const;
    virtual std::string dealersRow() const { return ""; }

    static std::string joined(const std::map<int, double>& amounts); // "5:1000@6:500"
    void play();                                                     // a new match
    virtual void companyBets();
    void stake(Person& person, int door, double coins);
    void bet(Person& person, int door, double coins); // the same, and all hear of it
    virtual bool mayBet(const Person& person, int door, double coins) const;
    // The result, and what it means for everybody. A foreign club tells that just before, while the result
    // shows (as the one without a seed does), or once it has `shown`: then the house has taken all chips.
    void tellResult(const Json& outcome, base::Time shown);
    void settle();
    Json allBets() const;
    Json betsOf(const Person* person) const;
    Json peopleWithCoins() const;
    std::string hash() const;
    std::string hits() const; // the doors that win
    int secondsLeft() const;

    static constexpr int bettingTime = 15; // seconds
    const std::unique_ptr<DoorDealer> dealer;
    base::Random random;
    std::vector<Bet> bets;
    std::set<const Person*> players; // of the match, also while its result shows
    std::string result, proof;
    std::vector<std::string> recent;
    int matches = 0;
    bool isOpen = false;
    base::Time end{0};
    base::Timer betting{std::chrono::milliseconds(700), this, &DoorClub::companyBets};
    base::Timer paying{base::Time(0), this, &DoorClub::settle, 1}; // after the result
    base::Timer next{std::chrono::seconds(1), this, &DoorClub::play, 1};
};

// Three dice.
class TaiXiuDealer : public DoorDealer {
public:
    std::string draw(base::Random& random) override;
    std::set<int> hits(const std::string& result) const override;
    double pays(int door, const std::string& result) const override;
    int doors() const override { return 52; }
    int choose(base::Random& random) const override;
};

} // namespace club
