#include "games/maubinh/rules/XapXamRule.h"
#include <algorithm>
#include <span>

namespace maubinh {

namespace {

using Ranks = std::array<int, 13>; // how many cards of each, from the 2 to the ace

// Whether the cards hold straights of these lengths, each card in one of them.
bool holdStraights(const Ranks& ranks, std::span<const int> lengths) {
    if (lengths.empty()) return true;
    for (int lowest = 0; lowest + lengths[0] <= 14; ++lowest) {
        Ranks rest = ranks;
        bool isWhole = true;
        for (int place = lowest; place < lowest + lengths[0]; ++place) {
            int& left = rest[(place + 12) % 13]; // the ace stands at both ends
            isWhole = isWhole && left-- > 0;
        }
        if (isWhole && holdStraights(rest, lengths.subspan(1))) return true;
    }
    return false;
}

} // namespace

bool XapXamRule::kiemTraSauDoi(Cards hand) { return GetAmountDOI(hand) == 6; }

bool XapXamRule::kiemTraBaChiThung(const Cards& hand) {
    // Thirteen cards make three flushes when each suit fills whole chi.
    for (int suit : {_BICH, _CHUON, _RO, _CO}) {
        auto count = std::ranges::count(hand, suit, GetStyle);
        if (count != 0 && count != 3 && count != 5 && count != 8 && count != 10 && count != 13) return false;
    }
    return true;
}

bool XapXamRule::kiemTraMauBinh3ChiSanh(const Cards& hand) {
    static constexpr int lengths[] = {5, 5, 3};
    return holdStraights(cards::countRanks(hand), lengths);
}

int XapXamRule::checkMauBinhType(Cards& hand, bool byColour) {
    cards::sortDown(hand);
    if (hand.size() != 13 || !std::ranges::all_of(hand, cards::isCard)) return _CHUA_BINH;
    auto red = std::ranges::count_if(hand, [](int card) { return GetStyle(card) >= _RO; });
    if (HasSANHFrom2ToA(hand)) return _SANHRONG;
    if (IsSANH(hand)) return _SANH13;
    if (kiemTraSauDoi(hand)) return _6DOI;
    if (byColour && red == 13) return _13DO;
    if (byColour && red == 0) return _13DEN;
    if (kiemTraBaChiThung(hand)) return _3CHITHUNG;
    if (byColour && red == 12) return _12DO1DEN;
    if (byColour && red == 1) return _12DEN1DO;
    if (kiemTraMauBinh3ChiSanh(hand)) return _3CHISANH;
    return _CHUA_BINH;
}

} // namespace maubinh
