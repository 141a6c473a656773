/*
 * Splits a run of matches into tables of at most ten, each with a new loop and the next seed, and
 * puts seed and match number before the text of a broken rule.
 */
#include "matches/Games.h"
#include "base/Loop.h"
#include <string>

namespace matches {

Tally playTables(int count, std::uint64_t seed,
                 const std::function<void(int matches, int& match, Tally& tally)>& playTable) {
    constexpr int inARow = 10;
    Tally tally;
    for (; tally.matches < count; ++seed) {
        base::Loop loop;
        loop.random.seed(seed);
        // A count of 25 gives tables of 10, 10 and 5.
        int number = std::min(inARow, count - tally.matches), match = 0;
        try {
            playTable(number, match, tally);
        } catch (const RuleBroken& broken) {
            throw RuleBroken("seed " + std::to_string(seed) + ", match " + std::to_string(match) + ": " +
                             broken.what());
        }
        tally.matches += number;
    }
    return tally;
}

} // namespace matches
