#pragma once
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>

// Games that bots play to their end without a table, each play of theirs judged by a referee of its own.
namespace matches {

struct Tally {
    int matches = 0;
    std::int64_t plays = 0;
    double coins = 0; // that changed hands
};

// A match broke a rule. The text names the seed that plays it again.
struct RuleBroken : std::runtime_error {
    using std::runtime_error::runtime_error;
};
inline void check(bool holds, const std::string& complaint) {
    if (!holds) throw RuleBroken(complaint);
}

// Plays so many matches, ten in a row at each table, and throws RuleBroken at the first that breaks a rule.
// `playTable` plays that many at a new table, with the loop's random source seeded; before each match it sets
// the number that it is given by reference.
Tally playTables(int count, std::uint64_t seed,
                 const std::function<void(int matches, int& match, Tally& tally)>& playTable);

Tally playTienLen(int count, std::uint64_t seed);
Tally playMauBinh(int count, std::uint64_t seed);

} // namespace matches
