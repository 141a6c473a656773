/*
 * Picks a bot's cards by splitting its hand into groups and playing a whole group where it can.
 * Ranks holds the hand as suit bits by rank, and parse takes cards out of it step by step, so a
 * card taken for one group is gone for the next. parseInfoCard runs parse in both orders and keeps
 * the better result for the two select methods. Straights and runs of pairs that must be beaten
 * are looked for in the whole hand instead, without that split.
 */
#include "games/tienlen/offline/AIEngine.h"
#include <bit>
#include <functional>

namespace tienlen::offline {

namespace {

using Rule = TienLenMNRule;
// Rank 12 is the 2. Loops that stop here keep it out of straights and runs of pairs.
constexpr int ranksBelowTwo = 12;

// The cards of a hand by rank: a bit for each suit.
struct Ranks {
    // Cards 8 and 11 are rank 2 with suits 0 and 3, so suits[2] becomes 0b1001.
    std::array<std::uint8_t, 13> suits{};

    explicit Ranks(const Cards& cards) {
        for (int card : cards) suits[card / 4] |= static_cast<std::uint8_t>(1 << card % 4);
    }
    // Needs at least `number` cards left at the rank, since an empty mask has no suit to find.
    // Taken cards leave the mask. With suits 0, 1 and 3 at rank 2, the highest two come out as 11,
    // 9 and are turned round to 9, 11.
    int count(int rank) const { return std::popcount(suits[rank]); }
    // So many cards of a rank, the lowest or the highest, in rising order.
    Cards take(int rank, int number, bool highest = false) {
        Cards taken;
        auto& left = suits[rank];
        for (; number > 0; --number) {
            int suit = highest ? std::bit_width(left) - 1 : std::countr_zero(left);
            left &= static_cast<std::uint8_t>(~(1 << suit));
            taken.push_back(rank * 4 + suit);
        }
        if (highest) std::reverse(taken.begin(), taken.end());
        return taken;
    }
    // Where the lowest straight of that length begins, or -1.
    int findSanh(int length) const {
        int run = 0;
        for (int rank = 0; rank < ranksBelowTwo; ++rank) {
            run = suits[rank] ? run + 1 : 0;
            if (run == length) return rank - length + 1;
        }
        return -1;
    }
    // Clears the lowest suit bit of each rank, the same card that take(rank, 1) would remove, so a
    // plan made with this matches what parse takes later.
    void dropSanh(int start, int length) {
        for (int rank = start; rank < start + length; ++rank) {
            auto& left = suits[rank];
            left &= static_cast<std::uint8_t>(left - 1);
        }
    }
    int singles() const {
        return static_cast<int>(
            std::count_if(suits.begin(), suits.end(), [](auto each) { return std::popcount(each) == 1; }));
    }
};

// Lengths of the straights to take, one after the other, so that the fewest single cards stay.
std::vector<int> planSanh(const Ranks& cards) {
    // Tries every length for the first straight, then fills up greedily with shorter or equal
    // ones. A hand has 13 cards, so after a first straight of 5 the next can have 8 at most. On a
    // tie the earlier plan, with the shorter first straight, stays.
    std::vector<int> best, plan;
    int fewest = 99;
    for (int first = 3; first <= ranksBelowTwo; ++first) {
        Ranks left = cards;
        plan.clear();
        auto take = [&](int length) {
            int start = left.findSanh(length);
            if (start < 0) return false;
            left.dropSanh(start, length);
            plan.push_back(length);
            return true;
        };
        // Without a straight of this length there is no longer one either.
        if (!take(first)) break;
        for (int next = 13 - first; next >= 3; --next) take(next);
        if (left.singles() < fewest) {
            fewest = left.singles();
            best = plan;
        }
    }
    return best;
}

int holder(const std::vector<Cards>& groups, int card) {
    for (std::size_t i = 0; i < groups.size(); ++i) {
        if (Rule::isExistInThisArr(card, groups[i])) return static_cast<int>(i);
    }
    return -1;
}

} // namespace

// The order of the steps decides which group gets a card that would fit several: 2s, runs of
// pairs, fours, then straights and sets in the order asked for, and singles last.
AIEngine::Parts AIEngine::parse(const Cards& hand, bool straightsFirst) {
    Parts parts;
    Ranks left(hand);
    parts.listHeo = left.take(12, left.count(12));
    for (int pairs : {5, 4, 3}) {
        int run = 0;
        // Walks down from the ace, so the highest run of this length is found first. Taking its
        // highest suits leaves the lowest card of a three of a kind behind.
        for (int rank = ranksBelowTwo - 1; rank >= 0; --rank) {
            run = left.count(rank) >= 2 ? run + 1 : 0;
            if (run < pairs) continue;
            Cards group;
            for (int each = rank; each < rank + pairs; ++each) {
                for (int card : left.take(each, 2, true)) group.push_back(card);
            }
            parts.listDoiThong.push_back(std::move(group));
            break;
        }
    }
    for (int i = 0; i < ranksBelowTwo; ++i) {
        // Visits rank 11 first and then 0 to 10, which puts the aces at the front of listTuQuy.
        int rank = (i + ranksBelowTwo - 1) % ranksBelowTwo;
        if (left.count(rank) == 4) parts.listTuQuy.push_back(left.take(rank, 4));
    }
    auto takeStraights = [&] {
        for (int length : planSanh(left)) {
            // Replays the plan on the same cards, so each length is found again at the same start.
            int start = left.findSanh(length);
            Cards group;
            for (int rank = start; rank < start + length; ++rank) group.push_back(left.take(rank, 1)[0]);
            parts.listSanh.push_back(std::move(group));
        }
    };
    if (straightsFirst) takeStraights();
    for (int rank = 0; rank < ranksBelowTwo; ++rank) {
        if (left.count(rank) == 3) parts.listXam.push_back(left.take(rank, 3));
        if (left.count(rank) == 2) parts.listDoi.push_back(left.take(rank, 2));
    }
    if (!straightsFirst) takeStraights();
    for (int rank = 0; rank < ranksBelowTwo; ++rank) {
        for (int card : left.take(rank, left.count(rank))) parts.listRac.push_back(card);
    }
    return parts;
}

AIEngine::Parts AIEngine::parseInfoCard(const Cards& hand) {
    Parts straights = parse(hand, true), pairs = parse(hand, false);
    // With equally many singles left, the split with straights first wins.
    return straights.listRac.size() > pairs.listRac.size() ? pairs : straights;
}

// With no required card the hand must not be empty, because its lowest card becomes the target.
Cards AIEngine::selectCardForFirstPlay(const Cards& hand, int requiredCard) {
    Parts parts = parseInfoCard(hand);
    int target = requiredCard >= 0 ? requiredCard : *std::min_element(hand.begin(), hand.end());
    for (auto* groups : {&parts.listXam, &parts.listDoi, &parts.listSanh, &parts.listDoiThong}) {
        int found = holder(*groups, target);
        if (found >= 0) return (*groups)[found];
    }
    // Alone, a 2, or out of a four of a kind, which is kept to cut with.
    return {target};
}

Cards AIEngine::selectCardForNextPlay(const Cards& table, const Cards& hand) {
    int top = *std::max_element(table.begin(), table.end());
    int type = Rule::getType(table);
    // Groups stand in rising order, so back() is the highest card, the one that decides. The first
    // group that beats the table is taken.
    auto above = [top](const Groups& groups) {
        auto found =
            std::find_if(groups.begin(), groups.end(), [top](auto& group) { return group.back() > top; });
        return found == groups.end() ? Cards() : *found;
    };
    if (type == Rule::DOITHONG) {
        Cards run = Rule::getDoiToCheckDoiThong(hand, true, static_cast<int>(table.size()));
        return !run.empty() && run[0] > top ? run : Cards();
    }
    if (type == Rule::SANH) {
        // The highest that there is, of the highest cards.
        Ranks ranks(hand);
        int length = static_cast<int>(table.size()), run = 0;
        // Coming from the ace, the first run that is long enough is the highest. Holding ranks 4
        // to 7 against a straight of three, the count reaches 3 at rank 5 and gives 5, 6, 7. If
        // that doesn't beat the table, no other straight can.
        for (int rank = ranksBelowTwo - 1; rank >= 0; --rank) {
            run = ranks.count(rank) ? run + 1 : 0;
            if (run < length) continue;
            Cards straight;
            for (int each = rank; each < rank + length; ++each)
                straight.push_back(ranks.take(each, 1, true)[0]);
            return straight.back() > top ? straight : Cards();
        }
        return {};
    }

    Parts parts = parseInfoCard(hand);
    const Cards& twos = parts.listHeo;
    switch (type) {
    // Singles are tried in rising order, so the cheapest sufficient one goes. A single 2 on the
    // table has its own type, so here the lowest 2 is enough. Only then are threes, pairs and
    // straights broken up; fours and runs of pairs stay whole.
    case Rule::COC: {
        for (int card : parts.listRac) {
            if (card > top) return {card};
        }
        if (!twos.empty()) return {twos[0]};
        for (auto* groups : {&parts.listXam, &parts.listDoi, &parts.listSanh}) {
            for (auto& group : *groups) {
                for (int card : group) {
                    if (card > top) return {card};
                }
            }
        }
        return {};
    }
    // A 2 is cut with three consecutive pairs if possible, then with a four of a kind, and only
    // then beaten with a higher 2.
    case Rule::COCHAI: {
        Cards run = Rule::get3DoiThong(hand, true);
        if (!run.empty()) return run;
        if (!parts.listTuQuy.empty()) return parts.listTuQuy[0];
        for (int card : twos) {
            if (card > top) return {card};
        }
        return {};
    }
    case Rule::DOI: {
        Cards pair = above(parts.listDoi);
        // Two 2s are spent only when no ordinary pair is high enough; with fewer than two, the
        // empty pair means a pass.
        if (!pair.empty() || twos.size() < 2) return pair;
        return {twos[0], twos[1]};
    }
    case Rule::DOIHAI: {
        Cards run = Rule::get4DoiThong(hand, true);
        if (!run.empty()) return run;
        return twos.size() == 2 && twos[1] > top ? twos : Cards();
    }
    case Rule::BA: {
        Cards three = above(parts.listXam);
        return three.empty() && twos.size() == 3 ? twos : three;
    }
    case Rule::TUQUY: return above(parts.listTuQuy);
    default: return {};
    }
}

} // namespace tienlen::offline
