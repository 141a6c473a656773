#include "club/MauBinhHints.h"
#include "games/maubinh/rules/XapXamRule.h"

namespace club {

using cards::Cards;
using Rule = maubinh::XapXamRule;

namespace {

constexpr std::size_t most = 7;

using Search = Cards (*)(const Cards&);
constexpr Search kinds[] = {Rule::newGetThungPhaSanh, Rule::getHighestTuQuy, Rule::getHighestCuLu,
                            Rule::getHighestThung,    Rule::getHighestSanh,  Rule::getHighestSamCo,
                            Rule::getHighestThu,      Rule::getHighestDoi,   Rule::getHighestMauThau};

// With these kinds of chi; none when the hand hasn't got them.
Cards arrange(Cards hand, Search last, Search middle) {
    std::array<Cards, 3> rows;
    auto take = [&](Cards& row, Search search) {
        row = search(hand);
        hand = Rule::removeCard(hand, row);
        return !row.empty();
    };
    if (!take(rows[2], last) || !take(rows[1], middle)) return {};
    take(rows[0], [](const Cards& cards) { return Rule::getOptimizeChi(cards, true); });
    std::ranges::sort(hand);
    Cards all;
    for (auto lowest = hand.begin(); auto& row : rows) {
        while (row.size() < (&row == &rows[0] ? 3 : 5)) row.push_back(*lowest++);
        all.insert(all.end(), row.begin(), row.end());
    }
    return all;
}

} // namespace

std::vector<MauBinhHint> suggestMauBinh(const Cards& hand) {
    std::vector<MauBinhHint> all;
    for (Search last : kinds) {
        for (Search middle : kinds) {
            Cards cards = arrange(hand, last, middle);
            if (cards.empty()) continue;
            auto chi = Rule::splitChi(cards);
            std::array types{chi[0].Type(), chi[1].Type(), chi[2].Type()};
            bool isKnown = std::ranges::count(all, types, &MauBinhHint::types) > 0;
            if (!isKnown && Rule::CheckCHI(chi) == 0) all.push_back({cards, types});
            if (all.size() == most) return all;
        }
    }
    return all;
}

} // namespace club
