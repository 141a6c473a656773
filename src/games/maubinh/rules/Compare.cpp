#include "games/maubinh/rules/XapXamRule.h"
#include <algorithm>

namespace maubinh {

namespace {

int sign(int difference) { return (difference > 0) - (difference < 0); }

// The pairs count before the single cards.
Cards pairsFirst(const Cards& cards) {
    Cards ordered = XapXamRule::GetDOI(cards);
    Cards others = XapXamRule::removeCard(cards, ordered);
    ordered.insert(ordered.end(), others.begin(), others.end());
    return ordered;
}

// Two chi of one type.
int compareSameType(int type, const Cards& first, const Cards& second) {
    // One deck has no two of these with the same rank, so that the other cards never decide.
    auto compareKinds = [&](int count) {
        return XapXamRule::CompareEqualRAC(cards::firstKind(first, count), cards::firstKind(second, count));
    };
    switch (type) {
    case XapXamRule::_CHUA_BINH: return 0;
    case XapXamRule::_ZACH:
    case XapXamRule::_THU: return XapXamRule::CompareEqualRAC(pairsFirst(first), pairsFirst(second));
    case XapXamRule::_XAM:
    case XapXamRule::_CU: return compareKinds(3);
    case XapXamRule::_TUQUY: return compareKinds(4);
    // The straight from ace to 5 is the second highest: sorted, its ace leads it.
    default: return XapXamRule::CompareEqualRAC(first, second);
    }
}

} // namespace

int XapXamRule::CompareEqualRAC(const Cards& first, const Cards& second) {
    for (std::size_t i = 0; i < std::min(first.size(), second.size()); ++i) {
        if (int result = sign(first[i] / 4 - second[i] / 4)) return result;
    }
    return 0;
}

int XapXamRule::CompareEqualCHI(Chi& first, Chi& second, bool computed) {
    int type = computed ? first.Type() : first.typeChi, other = computed ? second.Type() : second.typeChi;
    return type == other ? compareSameType(type, first.cardList, second.cardList) : sign(type - other);
}

// Three cards are never more than three of a kind, so that the types compare as between equal chi.
int XapXamRule::CompareNotEqualCHI(Chi& three, Chi& five) { return -CompareEqualCHI(three, five); }

Arrangement XapXamRule::splitChi(const Cards& arrangement) {
    Arrangement chi;
    for (std::size_t i = 0; i < arrangement.size(); ++i) {
        chi[i < 3 ? 0 : i < 8 ? 1 : 2].cardList.push_back(arrangement[i]);
    }
    for (auto& each : chi) cards::sortDown(each.cardList);
    return chi;
}

Cards XapXamRule::sortChi(const Cards& arrangement) {
    Cards sorted;
    for (auto& each : splitChi(arrangement)) {
        Cards cards = each.cardList;
        XepGiam(cards);
        sorted.insert(sorted.end(), cards.begin(), cards.end());
    }
    return sorted;
}

int XapXamRule::CheckCHI(Arrangement& chi) {
    if (CompareEqualCHI(chi[2], chi[1]) < 0) return 2;
    return CompareNotEqualCHI(chi[0], chi[1]) < 0 ? 1 : 0;
}

} // namespace maubinh
