#pragma once
#include "base/Json.h"
#include "club/Line.h"

namespace club {

class Hall;
class Table;
struct Group;

// A game that the club has a hall for. Games.cpp lists them, a few lines each.
struct Game {
    int id;
    int seats = 4;  // at a table; 0: nobody sits, as at a board of bets
    int fewest = 2; // players who can begin a match
    int usual = 4;  // company fills a table up to so many
    double neededBets = 4;
    Json setup = {{"bc", 1000}, {"to", 20}, {"rules", ""}, {"isolo", false}}; // of a new table
    std::string otherRules = {}; // of some tables, beside those of `setup`
    // How many matches the host of the table that newcomers are invited to deals before he leaves it to them.
    int hostDeals = 2;
    bool goesOn = false; // after the first match the club begins each next one, whoever owns the table
    std::chrono::seconds rest{10}; // between two matches
    int tables = 40;               // in the hall
    bool isOwnedFirst = false;     // the first one belongs to a player instead of the house

    std::function<std::unique_ptr<Table>(Hall&, Group&, base::Id)> makeTable;
    // What else somebody who signs in is told, as {code: body}.
    Json greeting = Json::object();
};

// All of them, and one.
std::vector<Game> games();
Game gameOf(int id);

} // namespace club
