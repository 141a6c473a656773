/*
 * Finds the strongest groups in a hand and arranges its 13 cards by them, greedily. getOptimizeChi
 * tries the searches from the strongest kind down; each returns just the cards that make its kind,
 * or none. getListCardToiUu calls it for the last chi, then the middle, then the first, each time
 * on the cards that are left, and fills the gaps with the lowest ones. A card's value is card / 4
 * + 2, so ascending card numbers also ascend in value.
 */
#include "games/maubinh/rules/XapXamRule.h"
#include <algorithm>
#include <span>

namespace maubinh {

namespace {

constexpr int ace = 14, king = 13, five = 5;

// The cards of a straight that ends with that value, from cards of different ranks; none when one is missing.
Cards straightUpTo(int value, const Cards& cards) {
    Cards straight;
    for (int card : cards) {
        // How far the card is below the top one, 0 to 4 within the straight. For a top of 5 an ace
        // gives 5 - 14 = -9, then 4, and so is the lowest card; for a top of 6 it gives 5 and is
        // out.
        int distance = value - (card / 4 + 2);
        // The ace stands below the 2 as well.
        if (distance < 0) distance += 13;
        if (distance < 5) straight.push_back(card);
    }
    return straight.size() == 5 ? straight : Cards();
}

Cards highestStraight(const Cards& cards) {
    // A 2 3 4 5 ranks second, ahead of the straight up to the king.
    for (int value : {ace, five, king, 12, 11, 10, 9, 8, 7, 6}) {
        if (Cards straight = straightUpTo(value, cards); !straight.empty()) return straight;
    }
    return {};
}

// The strongest of what is found in each suit; of equal ones the first, from hearts down to spades.
Cards bestOfSuits(const Cards& cards, Cards (*find)(const Cards&)) {
    Cards best;
    for (int suit : {XapXamRule::_CO, XapXamRule::_RO, XapXamRule::_CHUON, XapXamRule::_BICH}) {
        Cards found = find(XapXamRule::TachBai(cards, suit));
        if (found.empty()) continue;
        if (best.empty() || XapXamRule::CompareEqualRAC(best, found) < 0) best = found;
    }
    return best;
}

Cards highestKind(const Cards& cards, int count) { return cards::firstKind(cards::sortedDown(cards), count); }

void append(Cards& cards, const Cards& more) { cards.insert(cards.end(), more.begin(), more.end()); }

} // namespace

Cards XapXamRule::removeCard(const Cards& cards, const Cards& taken) {
    Cards left;
    std::ranges::remove_copy_if(cards, std::back_inserter(left),
                                [&](int card) { return std::ranges::find(taken, card) != taken.end(); });
    return left;
}

Cards XapXamRule::getThungPhaSanh(const Cards& suitCards) {
    Cards low = straightUpTo(five, suitCards);
    // A suit of just these five is left to be taken as a flush.
    if (low.size() == suitCards.size()) return {};
    // Taken first, the low straight leaves the one up to the king.
    bool leavesAnother = !low.empty() && !straightUpTo(king, suitCards).empty();
    // From A 2 3 4 5 9 10 J Q K of one suit, taking A K Q J 10 would leave no second straight
    // flush; taking A to 5 leaves 9 to K.
    return leavesAnother ? low : highestStraight(suitCards);
}

Cards XapXamRule::newGetThungPhaSanh(const Cards& cards) { return bestOfSuits(cards, getThungPhaSanh); }

Cards XapXamRule::getHighestTuQuy(const Cards& cards) { return highestKind(cards, 4); }

Cards XapXamRule::getHighestCuLu(const Cards& cards) {
    Cards group = highestKind(cards, 3);
    if (group.empty()) return {};
    Cards rest = removeCard(cards, group);
    std::ranges::sort(rest);
    for (int card : rest) {
        // Exactly two, from the lowest up, so that a second three of a kind stays whole: K K K 3 3
        // 3 5 5 gives K K K 5 5.
        if (std::ranges::count(rest, GetCard(card), GetCard) != 2) continue;
        std::ranges::copy_if(rest, std::back_inserter(group),
                             [&](int other) { return GetCard(other) == GetCard(card); });
        return group;
    }
    return {};
}

Cards XapXamRule::getHighestThung(const Cards& cards) {
    return bestOfSuits(cards, [](const Cards& suit) {
        return suit.size() < 5 ? Cards() : Cards(suit.begin(), suit.begin() + 5);
    });
}

Cards XapXamRule::getHighestSanh(const Cards& cards) {
    Cards distinct = cards::sortedDown(cards);
    // unique drops only neighbours, hence the sort; straightUpTo counts cards and would be misled
    // by a pair.
    auto same = std::ranges::unique(distinct, {}, GetCard);
    distinct.erase(same.begin(), same.end());
    return highestStraight(distinct);
}

Cards XapXamRule::getHighestSamCo(const Cards& cards) { return highestKind(cards, 3); }

Cards XapXamRule::getHighestThu(const Cards& cards) {
    Cards pairs = highestKind(cards, 2);
    Cards rest = removeCard(cards, pairs);
    std::ranges::sort(rest);
    // The lowest other pair: K K 9 9 4 4 gives K K 4 4 and keeps the 9s for the next chi.
    Cards low = cards::firstKind(rest, 2);
    if (low.empty()) return {};
    append(pairs, low);
    return pairs;
}

Cards XapXamRule::getHighestDoi(const Cards& cards) { return highestKind(cards, 2); }

Cards XapXamRule::getHighestMauThau(const Cards& cards) { return highestKind(cards, 1); }

Cards XapXamRule::getOptimizeChi(const Cards& cards, bool isFirst) {
    using Search = Cards (*)(const Cards&);
    static constexpr Search searches[] = {newGetThungPhaSanh, getHighestTuQuy, getHighestCuLu,
                                          getHighestThung,    getHighestSanh,  getHighestSamCo,
                                          getHighestThu,      getHighestDoi,   getHighestMauThau};
    static constexpr Search searchesOfThree[] = {getHighestSamCo, getHighestDoi, getHighestMauThau};
    // The last search finds a single card, so a hand that isn't empty yields at least that.
    for (Search search : isFirst ? std::span<const Search>(searchesOfThree) : searches) {
        if (Cards group = search(cards); !group.empty()) return group;
    }
    return {};
}

Cards XapXamRule::getListCardToiUu(Cards hand) {
    auto take = [&](bool isFirst) {
        Cards group = getOptimizeChi(hand, isFirst);
        hand = removeCard(hand, group);
        return group;
    };
    // The order matters, as each take() removes its cards from hand. K Q 9 3 3 8 6 4 9 10 J Q K,
    // without five of a suit, gives 9 to K, then 3 3, then K; 4 6 8 fill the middle chi and 9 Q
    // the first.
    Chi last{take(false)}, middle{take(false)}, first{take(true)};
    XepTang(hand);
    auto lowest = hand.begin();
    auto fill = [&](Chi& chi, std::size_t size) {
        while (chi.cardList.size() < size && lowest != hand.end()) chi.cardList.push_back(*lowest++);
    };
    fill(last, 5);
    fill(middle, 5);
    fill(first, 3);
    // Compared once both are filled to five cards; a middle chi stronger than the last would foul
    // the hand.
    if (CompareEqualCHI(last, middle) < 0) std::swap(last, middle);
    Cards arrangement = first.cardList;
    append(arrangement, middle.cardList);
    append(arrangement, last.cardList);
    return arrangement;
}

} // namespace maubinh
