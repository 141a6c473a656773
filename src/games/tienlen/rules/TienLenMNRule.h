#pragma once
#include "games/cards/rules/SheddingRule.h"

namespace tienlen {

using cards::Cards;

// The rules of Tiến lên miền Nam: what may be played, what beats what, and the searches that complete a
// selection. All leave their lists as they were, unless they say otherwise. A search that finds nothing
// answers an empty list.
struct TienLenMNRule : cards::SheddingRule {
    static bool isSanh(const Cards& cards);
    // The number of pairs in a run, or -1.
    static int isDoiThong(const Cards& cards);
    static int getType(const Cards& cards);

    // Whether `fresh` may be played on `current`.
    static bool checkToDown(Cards current, Cards fresh);

    // One pair for each rank, one after the other. The cards have to stand by rank.
    static Cards getDoi(const Cards& cards, bool withTwos);
    // The lowest or the highest run of so many pairs.
    static Cards get3DoiThong(const Cards& cards, bool fromTop) {
        return getDoiToCheckDoiThong(cards, fromTop, 6);
    }
    static Cards get4DoiThong(const Cards& cards, bool fromTop) {
        return getDoiToCheckDoiThong(cards, fromTop, 8);
    }
    static Cards get5DoiThong(const Cards& cards, bool fromTop) {
        return getDoiToCheckDoiThong(cards, fromTop, 10);
    }
    static Cards getDoiToCheckDoiThong(Cards cards, bool fromTop, int length);

    // Combinations of the hand that hold the selected card, with "Higher" only such as beat the current
    // cards.
    static Cards findTuQuyWithOneCardSelectedAutomatic(int selected, const Cards& hand);
    static Cards findTuQuyHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                const Cards& hand);
    static Cards find3DoiThongWithOneCardSelectedAutomatic(int selected, const Cards& hand);
    static Cards find4DoiThongWithOneCardSelectedAndAutomatic(int selected, const Cards& hand);
    static Cards find3DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                    const Cards& hand);
    static Cards find4DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                    const Cards& hand);

private:
    static bool isHigher(const Cards& current, const Cards& fresh);
    static bool isHigherSpecial(const Cards& current, const Cards& fresh);
};

} // namespace tienlen
