#pragma once
#include "games/cards/rules/Cards.h"

namespace samloc {

using cards::Cards;

// The rules of Sâm lốc: what may be played, what beats what, and what a hand holds. Cards run from the 3 of
// spades up to the 2 of hearts; a higher id is the higher card, but suits never decide. In straights alone
// the ace and the 2 also stand below the 3.
struct SamLocRule {
    // Suits.
    static constexpr int BICH = 1, CHUON = 2, RO = 3, CO = 4; // spades, clubs, diamonds, hearts

    // What getType() answers; 0 is no combination.
    static constexpr int COC = 1;      // a single card
    static constexpr int COCHAI = 2;   // a single 2
    static constexpr int DOI = 3;      // a pair
    static constexpr int DOIHAI = 4;   // a pair of 2s
    static constexpr int BA = 5;       // three of a kind
    static constexpr int BAHAI = 6;    // three 2s
    static constexpr int TUQUY = 7;    // four of a kind
    static constexpr int TUQUYHAI = 8; // four 2s
    static constexpr int HAITUQUY = 9; // two fours of a kind
    static constexpr int SANH = 11;    // a straight

    // 3 to 13, 1 for an ace, 2 for a two.
    static constexpr int getCardValue(int id) { return cards::Deck<3>::rank(id); }
    static constexpr int getCardStyle(int id) { return cards::Deck<3>::suit(id); }
    // 1 black, 2 red.
    static constexpr int getColor(int id) { return getCardStyle(id) > CHUON ? 2 : 1; }
    // The place of its picture in the deck.
    static constexpr int getCard(int id) { return cards::Deck<3>::picture(id); }
    static std::vector<int> changeListCardToListValueCard(const Cards& cards);

    // These look at the first two, three or four cards only.
    static bool isDoi(const Cards& cards) { return cards::isKind(cards, 0, 2); }
    static bool isDoiHai(const Cards& cards) { return isDoi(cards) && getCardValue(cards[0]) == 2; }
    static bool isBa(const Cards& cards) { return cards::isKind(cards, 0, 3); }
    static bool isTuQuy(const Cards& cards) { return cards::isKind(cards, 0, 4); }
    static bool isSanh(const Cards& cards);
    // Two fours are only found when each stands together.
    static int getType(const Cards& cards);

    // Whether the fresh cards may be played on those of the table. Leaves both sorted, the highest card
    // first.
    static bool checkToDown(Cards& table, Cards& fresh);
    // Whether a straight, by its values from the highest down, has its ace above the king.
    static bool isSanhHaveDzachInValue(const std::vector<int>& values);

    static bool checkHaveCardId(const Cards& cards, int value);
    // A straight with a 2, which is shown in another order than that of the ids.
    static bool checkHaveSanh12(const Cards& cards);
    static bool isExistInThisArr(int card, const Cards& cards);

    // The four cards of a value, or an empty list.
    static Cards getTuQuy(const Cards& cards, int value);
    // All threes of a kind, one after the other, the highest first. Leaves the cards themselves sorted like
    // that.
    static Cards getXamCo(Cards& cards);
    // 2 when there is a face card, else 1.
    static int isSamGiau_SamNgheo(const Cards& cards);

private:
    static bool isHigher(const Cards& table, const Cards& fresh);
    static bool isHigherSpecial(const Cards& table, const Cards& fresh);
};

} // namespace samloc
