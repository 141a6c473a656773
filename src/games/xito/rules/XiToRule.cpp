#include "games/xito/rules/XiToRule.h"

namespace xito {

namespace {

bool hasKind(const Cards& cards, std::size_t count) {
    return !cards::firstKind(cards::sortedDown(cards), count).empty();
}

} // namespace

int XiToRule::getGiaTriBai(const Cards& cards) {
    if (isThungPhaSanh(cards)) return THUNG_PHA_SANH;
    if (isTuQuy(cards)) return TU_QUY;
    if (isCuLu(cards)) return CU_LU;
    if (isThung(cards)) return THUNG;
    if (isSanh(cards)) return _SANH;
    if (isThu(cards)) return THU;
    if (isSam(cards)) return SAM_CO;
    return isDzach(cards) ? DZACH : MAU_THAU;
}

bool XiToRule::isThungPhaSanh(const Cards& cards) { return isThung(cards) && isSanh(cards); }
bool XiToRule::isTuQuy(const Cards& cards) { return hasKind(cards, 4); }
bool XiToRule::isSam(const Cards& cards) { return hasKind(cards, 3); }
bool XiToRule::isDzach(const Cards& cards) { return hasKind(cards, 2); }
bool XiToRule::isThu(const Cards& cards) { return getThu(cards::sortedDown(cards)).size() >= 4; }

bool XiToRule::isCuLu(const Cards& cards) {
    // Two pairs and three of a kind among five cards: only a full house, or four of a kind, has both.
    return cards.size() == 5 && isThu(cards) && isSam(cards) && !isTuQuy(cards);
}

bool XiToRule::isThung(const Cards& cards) {
    return cards.size() >= 5 && cards::isCard(cards[0]) &&
           std::ranges::all_of(cards, [&](int card) { return getCardStyle(card) == getCardStyle(cards[0]); });
}

bool XiToRule::isSanh(const Cards& cards) { return cards.size() >= 5 && cards::isStraight(cards); }

Cards XiToRule::getThu(const Cards& cards) {
    Cards pairs;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        if (!cards::isKind(cards, i, 2)) continue;
        pairs.insert(pairs.end(), {cards[i], cards[i + 1]});
        ++i;
    }
    return pairs;
}

Cards XiToRule::getCompoCardlist(Cards cards, int type) {
    if (cards.size() != 5 || std::ranges::count(cards, hiddenHoleCard) > 0) return {};
    std::ranges::sort(cards);
    switch (type) {
    case MAU_THAU:
    case _SANH:
    case THUNG:
    case CU_LU:
    case THUNG_PHA_SANH: return cards;
    }
    if (!cards::isCard(cards.back())) return {};
    switch (type) {
    case DZACH: return getDzach(cards);
    case THU: return getThu(cards);
    case SAM_CO: return getXam(cards);
    case TU_QUY: return getTuQui(cards);
    default: return {};
    }
}

} // namespace xito
