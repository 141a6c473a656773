#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace doors {

// Coins on a door.
struct Bet {
    int door = 0;
    double coins = 0;
    bool operator==(const Bet&) const = default;
};
std::vector<Bet> readBets(const std::string& text); // "5:1000@6:500"

// How a match has ended for all who took part, as the server tells it in one text:
// "id,name,win,more,door:coins@…|…#hits#result#match". Names may hold any sign.
struct Ending {
    struct Row {
        std::int64_t user = 0;
        double win = 0, more = 0;
        std::vector<Bet> bets;
        // Of who has dealt, in place of bets. Some games say what he sold: the door, how much of it, all
        // bets, and what was bought.
        bool hasDealt = false;
        std::vector<double> sale;
    };
    std::vector<Row> rows;
    std::string hits, result;
    double match = 0;

    static std::optional<Ending> read(const std::string& text);
    const Row* of(std::int64_t user) const; // null for who only watched
};

} // namespace doors
