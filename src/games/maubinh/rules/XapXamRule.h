#pragma once
#include "games/cards/rules/Cards.h"
#include <array>

namespace maubinh {

using cards::Cards;

struct Chi;
// The thirteen cards of a player in their three chi: three, five and five cards, from the weakest to the
// strongest.
using Arrangement = std::array<Chi, 3>;

// The rules of Mậu binh: what a chi is worth, which hands win outright, and how to arrange a hand well. Cards
// run from the 2 of spades up to the ace of hearts, and a higher id is the higher card. Tests
// and sorts that take a list by reference leave it sorted, the highest card first, unless they say otherwise.
struct XapXamRule {
    // Suits, and the rank of an ace.
    static constexpr int _BICH = 1, _CHUON = 2, _RO = 3, _CO = 4; // spades, clubs, diamonds, hearts
    static constexpr int _ACH = 1;

    // What a chi is; the higher the stronger.
    static constexpr int _CHUA_BINH = 0;    // of a fouled hand; also: no special hand
    static constexpr int _RAC = 1;          // high card
    static constexpr int _ZACH = 2;         // one pair
    static constexpr int _THU = 3;          // two pairs
    static constexpr int _XAM = 4;          // three of a kind
    static constexpr int _SANH = 5;         // a straight
    static constexpr int _THUNG = 6;        // a flush
    static constexpr int _CU = 7;           // a full house
    static constexpr int _TUQUY = 8;        // four of a kind
    static constexpr int _THUNGPHASANH = 9; // a straight flush

    // Special hands, which win without their chi being compared.
    static constexpr int _3CHISANH = 10;  // three straights
    static constexpr int _3CHITHUNG = 11; // three flushes
    static constexpr int _6DOI = 12;      // six pairs
    static constexpr int _SANH13 = 13;    // one card of every rank
    static constexpr int _SANHRONG = 14;  // the dragon: the same in one suit
    static constexpr int _12DO1DEN = 15;  // twelve red cards and a black one
    static constexpr int _12DEN1DO = 16;
    static constexpr int _13DO = 17; // thirteen red cards
    static constexpr int _13DEN = 18;

    // 2 to 13, and 1 for an ace. Of what isn't a card, rank and suit are 0.
    static constexpr int GetCard(int id) { return cards::Deck<2>::rank(id); }
    static constexpr int GetStyle(int id) { return cards::Deck<2>::suit(id); }
    // The place of its picture in the deck, which begins with the aces and ends with the back.
    static constexpr int getCard(int id) { return cards::Deck<2>::picture(id); }
    static int countAch(const Cards& cards);

    // These look at the first two, three or four cards only.
    static bool IsDOI(const Cards& cards);
    static bool IsBA(const Cards& cards);
    static bool IsTUQUI(const Cards& cards);
    static Cards GetBA(const Cards& cards) { return cards::firstKind(cards, 3); }
    // All pairs of neighbours of one rank.
    static Cards GetDOI(const Cards& cards);
    // These take what they count out of the list; the cards have to stand by rank.
    static int GetAmountBA(Cards& cards);
    static int GetAmountDOI(Cards& cards);

    static bool HasTUQUI(Cards& cards);
    // A run of any length from three cards; the ace stands above the king or below the 2.
    static bool IsSANH(Cards& cards);
    static bool IsSANH12345(Cards& cards);
    static bool IsSANH10JQKA(Cards& cards);
    static bool IsTHUNG(const Cards& cards);
    static bool IsTHUNGPHASANH(Cards& cards);
    // One suit without a gap, from an ace down.
    static bool HasSANHFrom2ToA(const Cards& cards);
    // These want the cards sorted, the highest first.
    static bool IsCU(const Cards& cards);
    static bool IsXAM(Cards cards);
    static bool IsTHU(Cards cards);
    static bool IsZACH(Cards cards);
    // Which of the types above; the cards may stand as they like.
    static int GetType(Cards& cards);

    // Highest first, or last; but five cards from ace to 5 stand as such a straight is read.
    static void XepGiam(Cards& cards);
    static void XepTang(Cards& cards);
    // Highest first, but for the very highest, which goes to the end.
    static void SwapA(Cards& cards);
    // The cards of a suit, as XepGiam() sorts them.
    static Cards TachBai(const Cards& cards, int suit);
    // Suit by suit: hearts, diamonds, clubs, spades or, not `grouped`, the shortest suit first.
    static Cards SortStyle(const Cards& cards, bool grouped = true);

    // 1 when the first is stronger, -1 when the second is, 0 for a tie. Suits never decide. Without
    // `computed` the types that stand in the chi count, and their cards have to be sorted.
    static int CompareEqualCHI(Chi& first, Chi& second, bool computed = true);
    // The other way round: 1 when the chi of five cards is stronger.
    static int CompareNotEqualCHI(Chi& three, Chi& five);
    // Card by card, as far as the shorter list goes.
    static int CompareEqualRAC(const Cards& first, const Cards& second);

    // The cards of an arrangement in their chi, each sorted.
    static Arrangement splitChi(const Cards& arrangement);
    // The same arrangement, with each chi as XepGiam() sorts it.
    static Cards sortChi(const Cards& arrangement);
    // 0 when the chi may stand like this; 2 when the last is weaker than the middle one, else 1 when the
    // first is stronger than the middle one.
    static int CheckCHI(Arrangement& chi);

    // Which special hand the thirteen cards are, or 0. Without `byColour` it looks for no hand that is
    // special for its colour.
    static int checkMauBinhType(Cards& hand, bool byColour = true);
    static bool kiemTraSauDoi(Cards hand);                 // six pairs; the cards have to stand by rank
    static bool kiemTraBaChiThung(const Cards& hand);      // three flushes
    static bool kiemTraMauBinh3ChiSanh(const Cards& hand); // three straights

    // Arranges thirteen cards: the strongest group first, then the strongest of what is left, and so on; the
    // lowest cards fill up. It depends on the cards alone, not on their order.
    static Cards getListCardToiUu(Cards hand);
    // The group to take next, one to five cards; `isFirst` for the chi of three.
    static Cards getOptimizeChi(const Cards& cards, bool isFirst = false);
    // The best group of a kind, or an empty list.
    static Cards newGetThungPhaSanh(const Cards& cards);
    static Cards getThungPhaSanh(const Cards& suitCards);
    static Cards getHighestTuQuy(const Cards& cards);
    static Cards getHighestCuLu(const Cards& cards);
    static Cards getHighestThung(const Cards& cards);
    static Cards getHighestSanh(const Cards& cards);
    static Cards getHighestSamCo(const Cards& cards);
    static Cards getHighestThu(const Cards& cards);
    static Cards getHighestDoi(const Cards& cards);
    static Cards getHighestMauThau(const Cards& cards);
    // The cards that aren't taken.
    static Cards removeCard(const Cards& cards, const Cards& taken);
};

// One of the three rows of an arranged hand.
struct Chi {
    Cards cardList;
    int typeChi = 0;        // as somebody stored it
    bool daTinhACH = false; // its aces were paid with it

    // What the cards are; sorts them.
    int Type() { return XapXamRule::GetType(cardList); }
};

} // namespace maubinh
