#include "Bench.h"
#include "Hands.h"
#include "games/tienlen/offline/AIEngine.h"
#include "matches/Games.h"

namespace {

// A whole match between four bots with all its messages and its referee. 10,000 take less than 7 s.
bench::Measure match("tienlen-match", bench::atMost, 0.07, [] {
    constexpr int count = 50;
    return bench::laps([] { matches::playTienLen(count, 1); }) / count;
});

// What a bot needs to choose its cards, from full hands: the slowest.
bench::Measure decision("tienlen-decision", bench::atMost, 0.0004, [] {
    auto hands = bench::hands(100, 13);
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
