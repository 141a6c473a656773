#pragma once
#include "club/CardClub.h"

namespace club {

// Follows a script instead of dealing, the same in each match: for what comes up once in a thousand deals.
//
//     {"game": 40, "steps": [
//         {"say": {"cmd": 0, ...}}            a "pm" to everybody at the table,
//         {"say": {"cmd": 0, ...}, "to": 1}   or to one player, or with 0 to those who look on
//         {"expect": {"cmd": 2}}              the next move of a guest has these members
//         {"wait": 500}                       ms
//         {"pay": [5000, -5000]}              coins, by the players' numbers
//         {"leave": 3}                        that player goes in the middle
//         {"cut": 1}                          his line breaks
//         {"stand": 1}                        he loses his seat
//         {"match": {"isp": true, ...}}       what "recodt" brings from now on
//         {"end": [["$1", 5000], ...], "more": "..."}
//     ]}
//
// A member "setup" beside the steps, {"rules": "3"}, is what the tables are set up with.
// "$1" stands for the first player's user id, "$1n" for his name. A guest who was invited is the first.
class ScriptedDealer : public Dealer {
public:
    ScriptedDealer(CardClub& table, Json steps) : Dealer(table), steps(std::move(steps)) {}
    // The game of a script, played by it.
    static Game play(const Json& script);

    void deal() override;
    bool isMeant(const Person&, int, const Json&) const override { return true; }
    void take(int player, const Json& move) override;
    void playFor(int) override {}
    Json snapshot(int) override { return match; }

private:
    void goOn();
    void act(const Json& step);
    Json fill(const Json& text) const;

    const Json steps;
    std::size_t place = 0;
    Json match;
    base::Timer pause{base::Time(0), this, &ScriptedDealer::goOn, 1};
};

} // namespace club
