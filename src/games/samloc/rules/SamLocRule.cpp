#include "games/samloc/rules/SamLocRule.h"

namespace samloc {

namespace {

constexpr int ace = 1, two = 2, jack = 11, king = 13;

std::vector<int> valuesDown(const Cards& cards) {
    std::vector<int> values = SamLocRule::changeListCardToListValueCard(cards);
    std::ranges::sort(values, std::greater());
    return values;
}

} // namespace

std::vector<int> SamLocRule::changeListCardToListValueCard(const Cards& cards) {
    std::vector<int> values;
    for (int card : cards) values.push_back(getCardValue(card));
    return values;
}

bool SamLocRule::isSanh(const Cards& cards) {
    if (cards.size() < 3 || !std::ranges::all_of(cards, cards::isCard)) return false;
    std::vector<int> values = valuesDown(cards);
    for (std::size_t i = 1; i < values.size(); ++i) {
        bool aceOnTop = values[0] == king && values[i] == ace && values[i - 1] != ace;
        if (values[i - 1] - 1 != values[i] && !aceOnTop) return false;
    }
    return true;
}

int SamLocRule::getType(const Cards& cards) {
    if (isSanh(cards)) return SANH;
    if (cards.size() == 8) return isTuQuy(cards) && cards::isKind(cards, 4, 4) ? HAITUQUY : 0;
    return typeOfKind(cards);
}

bool SamLocRule::checkToDown(Cards& table, Cards& fresh) {
    cards::sortDown(table);
    cards::sortDown(fresh);
    return table.size() == fresh.size() ? isHigher(table, fresh) : isHigherSpecial(table, fresh);
}

bool SamLocRule::isHigher(const Cards& table, const Cards& fresh) {
    int type = getType(table), freshType = getType(fresh);
    if (type == 0 || freshType == 0) return false;
    if (type != freshType) return freshType == type + 1; // as many 2s
    if (type != SANH) return fresh[0] > table[0] && !cards::sameRank(fresh[0], table[0]);
    std::vector<int> values = valuesDown(table), freshValues = valuesDown(fresh);
    if (isSanhHaveDzachInValue(values)) return false;
    return isSanhHaveDzachInValue(freshValues) || freshValues[0] > values[0];
}

bool SamLocRule::isHigherSpecial(const Cards& table, const Cards& fresh) {
    int type = getType(table), freshType = getType(fresh);
    if (freshType == HAITUQUY) return type == COCHAI || type == DOIHAI;
    return freshType == TUQUY && type == COCHAI;
}

bool SamLocRule::isSanhHaveDzachInValue(const std::vector<int>& values) {
    return !values.empty() && values.front() == king && values.back() == ace;
}

bool SamLocRule::checkHaveCardId(const Cards& cards, int value) {
    return std::ranges::any_of(cards, [&](int card) { return getCardValue(card) == value; });
}
bool SamLocRule::checkHaveSanh12(const Cards& cards) { return isSanh(cards) && checkHaveCardId(cards, two); }

Cards SamLocRule::getXamCo(Cards& cards) {
    cards::sortDown(cards);
    Cards threes;
    for (std::size_t i = 0; i < cards.size();) {
        bool three = cards::isKind(cards, i, 3);
        if (three) threes.insert(threes.end(), {cards[i], cards[i + 1], cards[i + 2]});
        i += three ? 3 : 1;
    }
    return threes;
}

int SamLocRule::isSamGiau_SamNgheo(const Cards& cards) {
    return std::ranges::any_of(cards, [](int card) { return getCardValue(card) >= jack; }) ? 2 : 1;
}

} // namespace samloc
