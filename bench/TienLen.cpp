#include "Bench.h"
#include "base/Random.h"
#include "games/tienlen/offline/AIEngine.h"
#include "matches/Games.h"
#include <numeric>

namespace {

// A whole match between four bots with all its messages and its referee. 10,000 have to take less than 20 s.
bench::Measure match("tienlen-match", bench::atMost, 0.2, [] {
    constexpr int count = 50;
    return bench::laps([] { matches::playTienLen(count, 1); }) / count;
});

// What a bot needs to choose its cards, from full hands: the slowest. It has 0.2 ms.
bench::Measure decision("tienlen-decision", bench::atMost, 0.02, [] {
    base::Random random(1);
    tienlen::Cards deck(52);
    std::iota(deck.begin(), deck.end(), 0);
    std::vector<tienlen::Cards> hands;
    for (int i = 0; i < 100; ++i) {
        random.shuffle(deck);
        hands.emplace_back(deck.begin(), deck.begin() + 13);
    }
    tienlen::offline::AIEngine engine;
    return bench::laps([&] {
               for (auto& hand : hands) {
                   auto cards = engine.selectCardForFirstPlay(hand, -1);
                   bench::keep(&cards);
               }
           }) /
           static_cast<double>(hands.size());
});

} // namespace
