#pragma once
#include "games/cards/rules/Cards.h"

namespace xito {

using cards::Cards;

// What a hand of Xì tố is worth, for the strip that shows a player his own: the server decides who wins.
// Cards run from the 2 of spades up to the ace of hearts, and the ace is always the highest.
struct XiToRule {
    // What getGiaTriBai() answers. The server also sends 0 for a folded hand, 10 for none and 11 for a player
    // who left.
    static constexpr int UP_BAI = 0;
    static constexpr int MAU_THAU = 1;       // high card
    static constexpr int DZACH = 2;          // one pair
    static constexpr int THU = 3;            // two pairs
    static constexpr int SAM_CO = 4;         // three of a kind
    static constexpr int _SANH = 5;          // a straight
    static constexpr int THUNG = 6;          // a flush
    static constexpr int CU_LU = 7;          // a full house
    static constexpr int TU_QUY = 8;         // four of a kind
    static constexpr int THUNG_PHA_SANH = 9; // a straight flush

    // In the row of another player a face-down card is 520 plus its place; his hole card has the second.
    static constexpr int hiddenHoleCard = 521;

    static constexpr int getCardValue(int id) { return cards::Deck<2>::rank(id); }
    static constexpr int getCardStyle(int id) { return cards::Deck<2>::suit(id); }
    // The place of its picture in the deck; -1 for an id without one.
    static constexpr int getCard(int id) {
        return id >= 0 && id <= cards::back + 1 ? cards::Deck<2>::picture(id) : -1;
    }

    // The type of two to five cards, in any order.
    static int getGiaTriBai(const Cards& cards);

    // These hold for stronger hands as well: three of a kind has a pair.
    static bool isThungPhaSanh(const Cards& cards);
    static bool isTuQuy(const Cards& cards);
    static bool isCuLu(const Cards& cards);
    static bool isThung(const Cards& cards);
    static bool isSanh(const Cards& cards);
    static bool isThu(const Cards& cards);
    static bool isSam(const Cards& cards);
    static bool isDzach(const Cards& cards);

    // Of the five cards of a hand those that make up its type, lowest first; none while one of them is
    // hidden.
    static Cards getCompoCardlist(Cards cards, int type);
    // The same from sorted cards.
    static Cards getTuQui(const Cards& cards) { return cards::firstKind(cards, 4); }
    static Cards getXam(const Cards& cards) { return cards::firstKind(cards, 3); }
    static Cards getDzach(const Cards& cards) { return cards::firstKind(cards, 2); }
    static Cards getThu(const Cards& cards);
};

} // namespace xito
