#pragma once
#include "games/cards/rules/Cards.h"

namespace cards {

// What the games share in which everybody wants to be rid of his cards: they run from the 3 of spades up to
// the 2 of hearts, and a higher id is the higher card.
struct SheddingRule {
    // Suits.
    static constexpr int BICH = 1, CHUON = 2, RO = 3, CO = 4; // spades, clubs, diamonds, hearts

    // What the games' getType() answers; 0 is no combination.
    static constexpr int COC = 1;       // a single card
    static constexpr int COCHAI = 2;    // a single 2
    static constexpr int DOI = 3;       // a pair
    static constexpr int DOIHAI = 4;    // a pair of 2s
    static constexpr int BA = 5;        // three of a kind
    static constexpr int BAHAI = 6;     // three 2s
    static constexpr int TUQUY = 7;     // four of a kind
    static constexpr int TUQUYHAI = 8;  // four 2s
    static constexpr int HAITUQUY = 9;  // two fours of a kind
    static constexpr int DOITHONG = 10; // three or more pairs of consecutive ranks
    static constexpr int SANH = 11;     // a straight

    // 3 to 13, 1 for an ace, 2 for a two.
    static constexpr int getCardValue(int id) { return Deck<3>::rank(id); }
    static constexpr int getCardStyle(int id) { return Deck<3>::suit(id); }
    // The place of its picture in the deck.
    static constexpr int getCard(int id) { return Deck<3>::picture(id); }

    // These look at the first two, three or four cards only.
    static bool isDoi(const Cards& cards) { return isKind(cards, 0, 2); }
    static bool isDoiHai(const Cards& cards) { return isDoi(cards) && getCardValue(cards[0]) == 2; }
    static bool isBa(const Cards& cards) { return isKind(cards, 0, 3); }
    static bool isTuQuy(const Cards& cards) { return isKind(cards, 0, 4); }
    // The four cards of a value, the lowest first, or an empty list.
    static Cards getTuQuy(const Cards& cards, int value) {
        Cards four;
        std::ranges::copy_if(cards, std::back_inserter(four),
                             [&](int card) { return getCardValue(card) == value; });
        std::ranges::sort(four);
        return four.size() == 4 ? four : Cards();
    }
    static bool isExistInThisArr(int card, const Cards& cards) { return std::ranges::count(cards, card) > 0; }

protected:
    // The type of one to four cards of one rank; 0 for all others.
    static int typeOfKind(const Cards& cards) {
        if (cards.empty() || cards.size() > 4 || !isKind(cards, 0, cards.size())) return 0;
        int type = 2 * static_cast<int>(cards.size()) - 1;
        return getCardValue(cards[0]) == 2 ? type + 1 : type;
    }
};

} // namespace cards
