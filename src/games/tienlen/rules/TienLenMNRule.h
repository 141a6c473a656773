#pragma once
#include <vector>

namespace tienlen {

// Cards are ids from 0 to 51: rank times 4 plus suit, from the 3 of spades up to the 2 of hearts. A higher id
// is the stronger card. 52 and 53 are backs.
using Cards = std::vector<int>;

// The rules of Tiến lên miền Nam: what may be played, what beats what, and the searches that complete a
// selection. All leave their lists as they were, unless they say otherwise. A search that finds nothing
// answers an empty list.
struct TienLenMNRule {
    // Suits.
    static constexpr int BICH = 1, CHUON = 2, RO = 3, CO = 4; // spades, clubs, diamonds, hearts

    // What getType() answers; 0 is no combination.
    static constexpr int COC = 1;       // a single card
    static constexpr int COCHAI = 2;    // a single 2
    static constexpr int DOI = 3;       // a pair
    static constexpr int DOIHAI = 4;    // a pair of 2s
    static constexpr int BA = 5;        // three of a kind
    static constexpr int BAHAI = 6;     // three 2s
    static constexpr int TUQUY = 7;     // four of a kind
    static constexpr int TUQUYHAI = 8;  // four 2s
    static constexpr int DOITHONG = 10; // three or more pairs of consecutive ranks
    static constexpr int SANH = 11;     // a straight

    static constexpr bool isCard(int id) { return id >= 0 && id < 52; }
    // 3 to 13, 1 for an ace, 2 for a two.
    static constexpr int getCardValue(int id) { return (id / 4 + 2) % 13 + 1; }
    static constexpr int getCardStyle(int id) { return id % 4 + 1; }
    // The place of its picture in the deck, which begins with the aces and ends with the back.
    static constexpr int getCard(int id) { return isCard(id) ? (id + 8) % 52 : 52; }

    // These look at the first two, three or four cards only.
    static bool isDoi(const Cards& cards);
    static bool isDoiHai(const Cards& cards);
    static bool isBa(const Cards& cards);
    static bool isTuQuy(const Cards& cards);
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
    // The four cards of a value; the cards have to stand by rank.
    static Cards getTuQuy(const Cards& cards, int value);

    // Combinations of the hand that hold the selected card, with "Higher" only such as beat the current
    // cards.
    static Cards findTuQuyWithOneCardSelectedAutomatic(int selected, Cards hand);
    static Cards findTuQuyHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                const Cards& hand);
    static Cards find3DoiThongWithOneCardSelectedAutomatic(int selected, const Cards& hand);
    static Cards find4DoiThongWithOneCardSelectedAndAutomatic(int selected, const Cards& hand);
    static Cards find3DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                    const Cards& hand);
    static Cards find4DoiThongHigherCurrentCardsWithOneCardSelected(int selected, const Cards& current,
                                                                    const Cards& hand);

    static bool isExistInThisArr(int card, const Cards& cards);
    // Takes the card out of the list itself.
    static Cards& removeAnCardInArr(Cards& cards, int card);

private:
    static bool isHigher(const Cards& current, const Cards& fresh);
    static bool isHigherSpecial(const Cards& current, const Cards& fresh);
};

} // namespace tienlen
