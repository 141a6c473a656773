#pragma once
#include "club/Dealer.h"
#include "club/Table.h"

namespace club {

// What happens at a card table, whatever the game: company fills it up; the owner, or the house, begins a
// match, and everybody agrees; bots think, clocks run out, people look on, stand up in the middle, come back
// to their cards after a cut line; settings change between two matches, and whoever is out of coins gets up.
// Cards belong to a `Dealer`.
class CardClub : public Table {
public:
    using MakeDealer = std::function<std::unique_ptr<Dealer>(CardClub&)>;
    CardClub(Hall& hall, Group& group, Id id, MakeDealer makeDealer);
    // For Game::makeTable.
    template <class SomeDealer> static auto with() {
        return [](Hall& hall, Group& group, Id id) -> std::unique_ptr<Table> {
            return std::make_unique<CardClub>(
                hall, group, id, [](CardClub& table) { return std::make_unique<SomeDealer>(table); });
        };
    }

    // --- What a dealer gets.
    // The players of the match. They stay the same until its end, also when somebody leaves.
    int count() const { return static_cast<int>(players.size()); }
    struct Player {
        Person* person;
        int seat;
        bool hasLeft = false;
        Id id() const { return person->id(); }
        const std::string& nick() const { return person->nick(); }
        double coins() const { return person->account.coin; }
    };
    const Player& player(int number) const { return players[static_cast<std::size_t>(number - 1)]; }

    std::string startTime() const { return "0:0:" + std::to_string(matchId); }
    // Whether a move is whole, and names nobody and nothing else than this one.
    bool isMeant(const Person& person, int number, const std::string& startTime, const Json& move) const;

    // Sends a "pm" to each guest, written for him: by his number, 0 when he looks on. Nothing goes out for
    // null.
    void tell(const std::function<Json(int receiver)>& write);
    void tell(const Json& message);
    void tell(int player, const Json& message);
    void showWatchers(); // the match as it stands

    // It is the turn of that player, or of several at once: only they are waited for now. Bots answer after a
    // moment; whose time runs out hears of it through the dealer. So long the table still deals.
    void ask(std::vector<int> numbers, base::Time limit, base::Time deal = {});
    void ask(int number) { ask({number}, turnTime()); }
    // That one has answered; the others are still waited for.
    void answered(int number) { std::erase(asked, number); }
    bool isAsked(int number) const { return std::ranges::count(asked, number) > 0; }
    base::Time timeLeft() const;
    // As the clock on the seat, and a moment for the way here.
    base::Time turnTime() const;

    // What each player really wins of what he should: nobody pays more than he has, and who wins goes short
    // of the rest, each by his share.
    std::vector<double> affordable(const std::vector<double>& owed) const;
    // Coins that move now.
    void pay(int number, double change);
    // The match is over, and paid. Both go out with "em", in the game's own form.
    void end(const Json& rows, const std::string& moreInfo) {
        tellResult(rows, moreInfo);
        close();
    }
    // The same in two steps, where the players see for a while what a match came to. Gives what went out.
    Json tellResult(const Json& rows, const std::string& moreInfo);
    void close();

    // --- What the hall and the guests get.
    bool holds(const Person& person) const override;
    Json viewOf(const Person& person) const override;
    std::string refuse(const Json& setup) override { return dealer().refuse(setup); }
    void welcome(Person& guest) override;
    void makeRoom() override;
    bool isPlaying() const { return !players.empty(); }

protected:
    void entered(Person& person) override;

private:
    void satDown(Person& person) override;
    void givesUp(Person& person) override;
    void stoodUp(Person& person) override;
    void returned(Person& person) override;
    void request(Person& person, const std::string& code, const Json& body) override;

    std::vector<Person*> company() const;     // by their seats
    int numberOf(const Person& person) const; // 0 when he doesn't play, or no more
    bool isBot(int number) const;
    void showMatch(Person& person, bool isReturn);
    void think();
    void runOut();
    bool move(int number, void (Dealer::*way)(int));

    // --- Between two matches.
    Dealer& dealer();
    void fill(int count);
    void goOn();
    void prepare();
    void answer(Person& person, bool agrees);
    void begin();
    void giveUp();
    void afterMatch();
    void partWays();
    bool accepts(Person& person, const Json& wish);
    void refuseStart(Person& person, const std::string& reason);

    MakeDealer makeDealer;
    std::unique_ptr<Dealer> ownDealer;
    std::vector<Player> players; // of the running match
    std::vector<int> asked;      // whose moves are waited for
    int question = 0;            // counts them
    base::Time deadline{0};
    std::set<Person*> unsure;      // who hasn't agreed to the match yet
    Json planned = Json::object(); // settings from the next match on
    int starts = 0;                // that were asked for; a foreign club refuses the second
    bool hasPlayed = false;        // a match, since the table was opened
    int leaver = 0;                // who is just getting up in the middle of the match
    int dealt = 0;                 // matches that the company's host has dealt for guests
    base::Timer pause{base::Time(0), this, &CardClub::goOn, 1};
    base::Timer patience{std::chrono::seconds(10), this, &CardClub::begin, 1}; // for those who are unsure
    base::Timer farewell{std::chrono::seconds(4), this, &CardClub::partWays, 1};
    base::Timer thinking{std::chrono::seconds(2), this, &CardClub::think, 1};
    base::Timer clock{base::Time(0), this, &CardClub::runOut, 1};
    base::Timer failing{std::chrono::seconds(9), this, &CardClub::giveUp, 1}; // after the deal
};

} // namespace club
