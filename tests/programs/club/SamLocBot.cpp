/*
 * Lists the combinations in a hand and picks one: to lead, the one with the lowest first card, and
 * to answer, the one whose highest card is lowest. callsSam plays a hand out alone through choose
 * and counts the plays.
 */
#include "club/SamLocBot.h"

namespace club {

using Rule = samloc::SamLocRule;

namespace {

using Cards = SamLocBot::Cards;

// Each rank's cards by twos, threes and fours, and all straights up to the ace.
std::vector<Cards> combinations(Cards hand) {
    std::ranges::sort(hand);
    std::vector<Cards> all;
    for (std::size_t from = 0; from < hand.size(); ++from) {
        Cards run;
        // The run takes one card of each rank it meets, and isSanh decides whether that is a
        // straight.
        for (std::size_t i = from; i < hand.size(); ++i) {
            if (run.empty() || !cards::sameRank(run.back(), hand[i])) run.push_back(hand[i]);
            if (run.size() >= 3 && Rule::isSanh(run)) all.push_back(run);
        }
        for (std::size_t count = 1; count <= 4 && cards::isKind(hand, from, count); ++count) {
            auto start = hand.begin() + static_cast<long>(from);
            all.emplace_back(start, start + static_cast<long>(count));
        }
    }
    return all;
}

} // namespace

Cards SamLocBot::choose(const Cards& hand, const Cards& toBeat) {
    auto all = combinations(hand);
    if (toBeat.empty()) {
        // Leading needs at least one card in hand. Where two start with the same card, the longer
        // wins: a pair before its single.
        return *std::ranges::max_element(all, {},
                                         [](auto& each) { return std::pair(-each[0], each.size()); });
    }
    std::erase_if(all, [&](auto& each) {
        Cards table = toBeat, fresh = each;
        return !Rule::checkToDown(table, fresh);
    });
    auto cheapest = std::ranges::min_element(all, {}, [](auto& each) { return each.back(); });
    return cheapest == all.end() ? Cards() : *cheapest;
}

// With a 2, and no more than three plays to make.
bool SamLocBot::callsSam(Cards hand) {
    bool hasTwo = Rule::checkHaveCardId(hand, 2);
    int plays = 0;
    // A straight from 3 to 9, two kings and a 2 take three plays, so this hand calls.
    for (; !hand.empty(); ++plays) {
        for (int card : choose(hand, {})) std::erase(hand, card);
    }
    return hasTwo && plays <= 3;
}

} // namespace club
