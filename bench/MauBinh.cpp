/*
 * Measures the two costly rules of the game, arranging a hand and comparing two chi, on hands that
 * are the same in every run. The hands are dealt before the clock starts, so only the rule itself
 * and the loop around it are timed.
 */
#include "Bench.h"
#include "Hands.h"
#include "games/maubinh/rules/XapXamRule.h"

namespace {

using maubinh::Cards, maubinh::Chi, maubinh::XapXamRule;

// Arranging a hand.
bench::Measure arranging("maubinh-arrange", bench::atMost, 0.001, [] {
    auto all = bench::hands(100, 13);
    return bench::laps([&] {
               for (auto& hand : all) {
                   Cards arranged = XapXamRule::getListCardToiUu(hand);
                   bench::keep(&arranged);
               }
           }) /
           static_cast<double>(all.size());
});

// Comparing a thousand pairs of chi, their types found out anew.
bench::Measure comparing("maubinh-compare", bench::atMost, 0.08, [] {
    std::vector<std::pair<Chi, Chi>> pairs;
    for (auto& hand : bench::hands(1000, 13)) {
        // The first five cards stand against the next five; the last three of the 13 are not used.
        pairs.push_back(
            {{Cards(hand.begin(), hand.begin() + 5)}, {Cards(hand.begin() + 5, hand.begin() + 10)}});
    }
    // Not divided by the number of pairs: the bound holds for all thousand together.
    return bench::laps([&] {
        for (auto& [first, second] : pairs) {
            int result = XapXamRule::CompareEqualCHI(first, second);
            bench::keep(&result);
        }
    });
});

} // namespace
