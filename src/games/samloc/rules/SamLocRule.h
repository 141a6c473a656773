#pragma once
#include "games/cards/rules/SheddingRule.h"

namespace samloc {

using cards::Cards;

// The rules of Sâm lốc: what may be played, what beats what, and what a hand holds. Suits never decide. In
// straights alone the ace and the 2 also stand below the 3.
struct SamLocRule : cards::SheddingRule {
    // 1 black, 2 red.
    static constexpr int getColor(int id) { return getCardStyle(id) > CHUON ? 2 : 1; }
    static std::vector<int> changeListCardToListValueCard(const Cards& cards);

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
