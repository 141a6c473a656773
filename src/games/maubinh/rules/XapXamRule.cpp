/*
 * Tells what a group of cards is and puts cards in order. GetType() asks the single tests from the
 * strongest type down and takes the first that holds, so a later test may rely on the earlier ones
 * having failed. Counting kinds removes cards, which is why IsXAM(), IsTHU() and IsZACH() work on
 * copies. XepGiam() is the base of the ordering: XepTang() reverses it, TachBai() applies it to
 * one suit, and SortStyle() joins the suits.
 */
#include "games/maubinh/rules/XapXamRule.h"
#include <algorithm>

namespace maubinh {

using cards::sameRank;

namespace {

// How often so many neighbours of one rank can be taken out.
int removeKinds(Cards& cards, int count) {
    int removed = 0;
    for (std::ptrdiff_t at = 0; at + count <= std::ssize(cards);) {
        if (cards::isKind(cards, static_cast<std::size_t>(at), static_cast<std::size_t>(count))) {
            cards.erase(cards.begin() + at, cards.begin() + at + count);
            ++removed;
            // Starts over, as the gap may have brought equal ranks together: K 5 5 K gives two
            // pairs.
            at = 0;
        } else {
            ++at;
        }
    }
    return removed;
}

} // namespace

int XapXamRule::countAch(const Cards& cards) {
    return static_cast<int>(
        std::count_if(cards.begin(), cards.end(), [](int card) { return GetCard(card) == _ACH; }));
}

bool XapXamRule::IsDOI(const Cards& cards) { return cards::isKind(cards, 0, 2); }
bool XapXamRule::IsBA(const Cards& cards) { return cards::isKind(cards, 0, 3); }
bool XapXamRule::IsTUQUI(const Cards& cards) { return cards::isKind(cards, 0, 4); }

Cards XapXamRule::GetDOI(const Cards& cards) {
    Cards pairs;
    for (std::size_t i = 1; i < cards.size(); ++i) {
        // Three of a kind gives two overlapping pairs: 7 7 7 becomes four entries, with the middle
        // card twice.
        if (sameRank(cards[i - 1], cards[i])) pairs.insert(pairs.end(), {cards[i - 1], cards[i]});
    }
    return pairs;
}

int XapXamRule::GetAmountBA(Cards& cards) { return removeKinds(cards, 3); }
int XapXamRule::GetAmountDOI(Cards& cards) { return removeKinds(cards, 2); }

bool XapXamRule::HasTUQUI(Cards& cards) {
    cards::sortDown(cards);
    return !cards::firstKind(cards, 4).empty();
}

bool XapXamRule::IsSANH(Cards& cards) {
    cards::sortDown(cards);
    int belowAce = cards.size() > 3 ? 5 : 3; // in the straight that an ace ends
    auto breaks = [&](int high, int low) {
        // An ace sorts first, so that A 5 4 3 2 and A 3 2 jump from the ace to their next card;
        // the other steps go down by one.
        if (GetCard(high) != _ACH) return GetCard(low) != GetCard(high) - 1;
        return GetCard(low) != 13 && GetCard(low) != belowAce;
    };
    return cards.size() >= 3 && std::adjacent_find(cards.begin(), cards.end(), breaks) == cards.end();
}

bool XapXamRule::IsSANH12345(Cards& cards) {
    return IsSANH(cards) && GetCard(cards[0]) == _ACH && GetCard(cards[1]) == 5;
}

bool XapXamRule::IsSANH10JQKA(Cards& cards) {
    return IsSANH(cards) && GetCard(cards[0]) == _ACH && GetCard(cards[1]) == 13;
}

bool XapXamRule::IsTHUNG(const Cards& cards) {
    return cards.size() > 3 && std::all_of(cards.begin(), cards.end(),
                                           [&](int card) { return GetStyle(card) == GetStyle(cards[0]); });
}

bool XapXamRule::IsTHUNGPHASANH(Cards& cards) { return IsTHUNG(cards) && IsSANH(cards); }

bool XapXamRule::HasSANHFrom2ToA(const Cards& cards) {
    // Ids four apart are neighbouring ranks of one suit. The length isn't checked here.
    auto breaks = [](int high, int low) { return low != high - 4; };
    return !cards.empty() && GetCard(cards[0]) == _ACH &&
           std::adjacent_find(cards.begin(), cards.end(), breaks) == cards.end();
}

bool XapXamRule::IsCU(const Cards& cards) {
    if (cards.size() < 5) return false;
    bool highPair = sameRank(cards[0], cards[1]), lowPair = sameRank(cards[3], cards[4]);
    // The middle card has to join one of the pairs: K K K 2 2 or K K 2 2 2.
    return highPair && lowPair && (sameRank(cards[1], cards[2]) || sameRank(cards[2], cards[3]));
}

bool XapXamRule::IsXAM(Cards cards) {
    if (cards.size() == 3) return IsBA(cards);
    // IsDOI() sees what GetAmountBA() has left: 7 7 7 K 2 leaves K 2, but a full house leaves a
    // pair.
    return cards.size() >= 5 && GetAmountBA(cards) > 0 && !IsDOI(cards);
}

// K K K 2 2 also gives up two pairs, hence the test for a full house before the counting.
bool XapXamRule::IsTHU(Cards cards) { return cards.size() >= 5 && !IsCU(cards) && GetAmountDOI(cards) == 2; }

bool XapXamRule::IsZACH(Cards cards) {
    return (cards.size() == 3 || cards.size() >= 5) && !IsXAM(cards) && GetAmountDOI(cards) == 1;
}

int XapXamRule::GetType(Cards& cards) {
    if (IsTHUNGPHASANH(cards)) return _THUNGPHASANH;
    // This sorts the cards even when it finds nothing, and IsCU() needs that. It also has to
    // precede IsXAM(), which would take K K K K 5 for three of a kind.
    if (HasTUQUI(cards)) return _TUQUY;
    if (IsCU(cards)) return _CU;
    if (IsTHUNG(cards)) return _THUNG;
    if (cards.size() > 3 && IsSANH(cards)) return _SANH;
    if (IsXAM(cards)) return _XAM;
    if (IsTHU(cards)) return _THU;
    if (IsZACH(cards)) return _ZACH;
    return _RAC;
}

void XapXamRule::XepGiam(Cards& cards) {
    cards::sortDown(cards);
    if (cards.size() >= 5 && IsSANH12345(cards)) SwapA(cards);
}

void XapXamRule::XepTang(Cards& cards) {
    XepGiam(cards);
    std::ranges::reverse(cards);
}

void XapXamRule::SwapA(Cards& cards) {
    cards::sortDown(cards);
    // An empty list has no second position to rotate to.
    if (!cards.empty()) std::rotate(cards.begin(), cards.begin() + 1, cards.end());
}

Cards XapXamRule::TachBai(const Cards& cards, int suit) {
    Cards found;
    std::ranges::copy_if(cards, std::back_inserter(found), [&](int card) { return GetStyle(card) == suit; });
    XepGiam(found);
    return found;
}

Cards XapXamRule::SortStyle(const Cards& cards, bool grouped) {
    std::vector<Cards> groups;
    for (int suit : {_CO, _RO, _CHUON, _BICH}) groups.push_back(TachBai(cards, suit));
    // Empty groups would take part in the swaps and change the order of equal ones. With five
    // hearts, five diamonds and three clubs, diamonds come before hearts; an empty spades group
    // would turn them round.
    std::erase_if(groups, [](auto& group) { return group.empty(); });
    // Groups of one size may change places in this sort: players know the order that comes out.
    for (std::size_t i = 0; !grouped && i < groups.size(); ++i) {
        for (std::size_t j = i + 1; j < groups.size(); ++j) {
            if (groups[i].size() > groups[j].size()) std::swap(groups[i], groups[j]);
        }
    }
    Cards sorted;
    for (auto& group : groups) sorted.insert(sorted.end(), group.begin(), group.end());
    return sorted;
}

} // namespace maubinh
