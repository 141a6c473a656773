#pragma once
#include "games/phom/rules/Phom.h"
#include <string>

namespace phom {

// What a player holds: his hand, his melds, and whether he has laid them down.
struct U9LaHand {
    Cards listCardPlay;
    std::vector<Phom> listPhoms;
    bool IsHaPhom = false;
};

// The rules of Phỏm: which cards make melds, and how a hand splits into them best. Cards run from the ace of
// spades up to the king of hearts, so that four less is one rank down in the same suit; the ace is low only.
// Melds that are found have their cards sorted, the highest first.
struct U9LaRule {
    // Suits.
    static constexpr int _BICH = 1, _CHUON = 2, _RO = 3, _CO = 4; // spades, clubs, diamonds, hearts

    static constexpr int noCard = -1;
    static constexpr int borderCard =
        53; // a frame around the picture of a card, which the table draws itself

    // 1 for an ace, up to 13 for a king.
    static constexpr int GetCard(int id) { return cards::Deck<1>::rank(id); }
    static constexpr int getStyle(int id) { return cards::Deck<1>::suit(id); }
    // 1 red, 2 black.
    static constexpr int GetColor(int id) { return getStyle(id) >= _RO ? 1 : 2; }
    static constexpr bool IsSameColor(int a, int b) { return GetColor(a) == GetColor(b); }
    static constexpr bool IsSameStyle(int a, int b) { return getStyle(a) == getStyle(b); }
    // The place of its picture in the deck, or `borderCard`.
    static constexpr int getCard(int id) { return id == borderCard ? id : cards::Deck<1>::picture(id); }

    // What getType() answers; 0 is no meld.
    static constexpr int _BA = 1;  // of one rank
    static constexpr int _DAY = 2; // a run
    static int getType(const Cards& cards);
    // Looks at the first three cards only.
    static bool IsBA(const Cards& cards) { return cards::isKind(cards, 0, 3); }
    static bool IsTUQUI(const Cards& cards) { return cards.size() == 4 && cards::isKind(cards, 0, 4); }
    // The cards have to stand from the highest down.
    static bool IsDAY(const Cards& cards);
    // In any order. It is enough that the three highest cards are of one rank.
    static bool IsPhom(const Cards& cards);

    static bool IsEqualPhom(const Cards& a, const Cards& b) { return a == b; }
    // The three highest cards are the same.
    static bool is2PhomSimilar(const Phom& a, const Phom& b);
    static bool hasCardEqualIn2Phom(const Phom& a, const Phom& b);

    // Threes of one rank; four such cards give two, the highest three and the lowest three.
    static std::vector<Phom> GetBas(const Cards& cards);
    static std::vector<Phom> GetTuQuys(const Cards& cards);
    // Runs among neighbours, each as long as it goes: the cards have to stand as sortStyle() puts them.
    static std::vector<Phom> GetDAYs(const Cards& cards);
    // The same, but every three neighbours of a run are one.
    static std::vector<Phom> GetDAYs2(const Cards& cards);
    // The run that begins at that place, be it a single card.
    static Cards GetDAY(const Cards& cards, int place);
    // How many three neighbours are a meld.
    static int GetQuantityPhom(const Cards& cards);

    // The melds of the best split: the most melds, then the most points. No card is in two of them.
    static std::vector<Phom> GetListPhom(const Cards& hand);

    // Whether the eaten card could make another meld. With `anLao`, where false eats are allowed, the two
    // cards that it was eaten with count as free.
    static bool CanChangePhom(const Phom& phom, Cards hand, bool anLao = false);
    // Whether the player, if there is one, may still change one of his melds.
    static bool checkCanChangePhom(const U9LaHand* player, bool anLao = false);

    // The cards of a suit, the highest first.
    static Cards TachBai(const Cards& cards, int suit);
    // Suit by suit, from hearts to spades, each with its highest card first.
    static Cards sortStyle(const Cards& cards);
    // Sorted, and each card once.
    static Cards DeleteCardSimilar(const Cards& cards);
    static int CalculatePointListCard(const Cards& cards);
    // How many cards have the rank of this one.
    static int DemCard(int card, const Cards& cards);
    // The cards that are in neither of two lists, which are written with commas.
    static Cards GetCardNotInPhom(const std::string& first, const std::string& second, const Cards& cards);
    static bool ExistInList(int card, const Cards& cards) { return std::ranges::count(cards, card) > 0; }
    // The pairs of equal cards, one from each list. From the third on, a card of the first list counts once.
    static int CountArr(const Cards& a, const Cards& b);

    // These change the list itself. A card is taken out where it stands first.
    static void arrRemove(Cards& cards, int card);
    static void spliceArrFromArr(Cards& cards, const Cards& taken);
    // Takes the cards out, and answers what is left with them at its end.
    static Cards AddArrToArr(Cards& cards, const Cards& added);
    // The card changes places with the first or the last one.
    static void MoveCardToFirst(Cards& cards, int card);
    static void MoveCardToLast(Cards& cards, int card);
};

} // namespace phom
