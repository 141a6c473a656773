#include "games/tienlen/rules/TienLenMNRule.h"
#include <functional>
#include <optional>

namespace tienlen {

using cards::sameRank;
using cards::sortDown;

namespace {

constexpr int firstTwo = 48;

// The lowest or the highest run of the hand, with the selected card in place of one of its rank. `top` is the
// highest card to beat.
Cards findRun(int selected, const Cards& hand, int length, std::optional<int> top) {
    for (bool fromTop : {false, true}) {
        Cards run = TienLenMNRule::getDoiToCheckDoiThong(hand, fromTop, length);
        if (run.empty()) continue;
        int& highest = fromTop ? run.front() : run.back();
        if (top && highest <= *top) continue;
        if (TienLenMNRule::isExistInThisArr(selected, run)) return run;
        auto place = std::find_if(run.begin(), run.end(), [&](int card) { return sameRank(card, selected); });
        if (place == run.end()) continue;
        *place = selected;
        if (!top || *std::max_element(run.begin(), run.end()) > *top) return run;
    }
    return {};
}

} // namespace

bool TienLenMNRule::isSanh(const Cards& cards) {
    return cards.size() >= 3 && std::ranges::max(cards) < firstTwo && cards::isStraight(cards);
}

int TienLenMNRule::isDoiThong(const Cards& cards) {
    if (cards.size() < 6 || cards.size() % 2) return -1;
    Cards sorted = cards::sortedDown(cards);
    if (sorted[0] >= firstTwo) return -1;
    for (std::size_t i = 0; i < sorted.size(); i += 2) {
        if (!sameRank(sorted[i], sorted[i + 1])) return -1;
        if (i > 0 && sorted[i - 2] / 4 != sorted[i] / 4 + 1) return -1;
    }
    return static_cast<int>(cards.size() / 2);
}

int TienLenMNRule::getType(const Cards& cards) {
    if (isDoiThong(cards) > 0) return DOITHONG;
    if (isSanh(cards)) return SANH;
    return typeOfKind(cards);
}

bool TienLenMNRule::checkToDown(Cards current, Cards fresh) {
    sortDown(current);
    sortDown(fresh);
    return current.size() == fresh.size() ? isHigher(current, fresh) : isHigherSpecial(current, fresh);
}

bool TienLenMNRule::isHigher(const Cards& current, const Cards& fresh) {
    int below = getType(current), above = getType(fresh);
    if (below == above) return above != 0 && fresh[0] > current[0];
    return (below == COC && above == COCHAI) || (below == DOI && above == DOIHAI) ||
           (below == BA && above == BAHAI) || (below == TUQUY && above == TUQUYHAI);
}

bool TienLenMNRule::isHigherSpecial(const Cards& current, const Cards& fresh) {
    int above = getType(fresh);
    bool longRun = above == DOITHONG && fresh.size() >= 8;
    switch (getType(current)) {
    case COCHAI: return above == TUQUY || above == DOITHONG;
    case DOIHAI: return above == TUQUY || longRun;
    case TUQUY: return longRun;
    case DOITHONG: return current.size() == 6 && (above == TUQUY || longRun);
    default: return false;
    }
}

Cards TienLenMNRule::getDoi(const Cards& cards, bool withTwos) {
    Cards pairs;
    for (std::size_t i = 0; i < cards.size(); ++i) {
        auto partner = std::find_if(cards.begin() + static_cast<long>(i) + 1, cards.end(),
                                    [&](int card) { return sameRank(card, cards[i]); });
        if (partner == cards.end()) continue;
        bool isNew = pairs.empty() || !sameRank(pairs.back(), cards[i]);
        if (isNew && (withTwos || cards[i] < firstTwo)) {
            pairs.push_back(cards[i]);
            pairs.push_back(*partner);
        }
        i = static_cast<std::size_t>(partner - cards.begin());
    }
    return pairs;
}

Cards TienLenMNRule::getDoiToCheckDoiThong(Cards cards, bool fromTop, int length) {
    if (static_cast<int>(cards.size()) < length) return {};
    std::sort(cards.begin(), cards.end());
    if (fromTop) std::reverse(cards.begin(), cards.end());
    Cards pairs = getDoi(cards, false);
    for (int start = 0; start + length <= static_cast<int>(pairs.size()); start += 2) {
        Cards run(pairs.begin() + start, pairs.begin() + start + length);
        if (isDoiThong(run) > 0) return run;
    }
    return {};
}

Cards TienLenMNRule::findTuQuyWithOneCardSelectedAutomatic(int selected, const Cards& hand) {
    return isExistInThisArr(selected, hand) ? getTuQuy(hand, getCardValue(selected)) : Cards();
}

Cards TienLenMNRule::findTuQuyHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                    const Cards& hand) {
    Cards found = findTuQuyWithOneCardSelectedAutomatic(selected, hand);
    bool beats = !found.empty() && !current.empty() &&
                 found.back() > *std::max_element(current.begin(), current.end());
    return beats ? found : Cards();
}

Cards TienLenMNRule::find3DoiThongWithOneCardSelectedAutomatic(int selected, const Cards& hand) {
    return findRun(selected, hand, 6, {});
}
Cards TienLenMNRule::find4DoiThongWithOneCardSelectedAndAutomatic(int selected, const Cards& hand) {
    return findRun(selected, hand, 8, {});
}
Cards TienLenMNRule::find3DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                        const Cards& hand) {
    if (current.empty()) return {};
    return findRun(selected, hand, 6, *std::max_element(current.begin(), current.end()));
}
Cards TienLenMNRule::find4DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                        const Cards& hand) {
    if (current.empty()) return {};
    return findRun(selected, hand, 8, *std::max_element(current.begin(), current.end()));
}

} // namespace tienlen
