#include "Bench.h"
#include "base/Random.h"
#include "games/maubinh/rules/XapXamRule.h"
#include <numeric>

namespace {

using maubinh::Cards, maubinh::Chi, maubinh::XapXamRule;

// Thirteen cards each, from well shuffled decks.
std::vector<Cards> hands(int count) {
    base::Random random(1);
    Cards deck(52);
    std::iota(deck.begin(), deck.end(), 0);
    std::vector<Cards> all;
    for (int i = 0; i < count; ++i) {
        random.shuffle(deck);
        all.emplace_back(deck.begin(), deck.begin() + 13);
    }
    return all;
}

// Arranging a hand, which has 2 ms.
bench::Measure arranging("maubinh-arrange", bench::atMost, 0.2, [] {
    auto all = hands(100);
    return bench::laps([&] {
               for (auto& hand : all) {
                   Cards arranged = XapXamRule::getListCardToiUu(hand);
                   bench::keep(&arranged);
               }
           }) /
           static_cast<double>(all.size());
});

// Comparing a thousand pairs of chi, their types found out anew: at least 100,000 a second.
bench::Measure comparing("maubinh-compare", bench::atMost, 1, [] {
    std::vector<std::pair<Chi, Chi>> pairs;
    for (auto& hand : hands(1000)) {
        pairs.push_back(
            {{Cards(hand.begin(), hand.begin() + 5)}, {Cards(hand.begin() + 5, hand.begin() + 10)}});
    }
    return bench::laps([&] {
        for (auto& [first, second] : pairs) {
            int result = XapXamRule::CompareEqualCHI(first, second);
            bench::keep(&result);
        }
    });
});

} // namespace
