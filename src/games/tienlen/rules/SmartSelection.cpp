/*
 * Completes a player's selection: from one or two cards he has picked, it finds the whole
 * combination in his hand. selectCardAutomatically answers the cards on the table, choosing the
 * search by their type; the method for two selected cards works without a table and tries the
 * combinations in a fixed order. Both rest on the helpers above them, which sort the hand, reduce
 * it to one card a rank and slide a window over it. No search changes the caller's hand, and an
 * empty result means that nothing fits.
 */
#include "games/tienlen/rules/SmartSelection.h"

namespace tienlen {

namespace {

using Rule = TienLenMNRule;

// Rank times four plus suit makes a card, with the 3s as rank 0, so the 2s are rank 12 and start
// at 12 × 4 = 48.
constexpr int firstTwo = 48;

bool has(const Cards& cards, int card) { return Rule::isExistInThisArr(card, cards); }
int rankOf(int card) { return card / 4; }
int highestOf(const Cards& cards) { return *std::max_element(cards.begin(), cards.end()); }
Cards sortedUp(Cards cards) {
    std::sort(cards.begin(), cards.end());
    return cards;
}

// One card of each rank below the 2s, in rising order: its highest or its lowest.
Cards oneOfEachRank(const Cards& cards, bool highest) {
    // 4, 5, 6, 9, 49 give 6, 9 with highest and 4, 9 without; 49 is a 2 and drops out.
    Cards result;
    for (int card : sortedUp(cards)) {
        if (card >= firstTwo) continue;
        if (result.empty() || rankOf(result.back()) != rankOf(card)) {
            result.push_back(card);
        } else if (highest) {
            result.back() = card;
        }
    }
    return result;
}

// The first run of neighbours in a sorted list that passes.
template <class Test> Cards firstWindow(const Cards& cards, std::size_t length, Test passes) {
    // Adding to start, rather than subtracting length from the unsigned size, keeps a list shorter
    // than the window from wrapping around: the loop just doesn't run.
    for (std::size_t start = 0; start + length <= cards.size(); ++start) {
        auto from = cards.begin() + static_cast<long>(start);
        Cards window(from, from + static_cast<long>(length));
        if (passes(window)) return window;
    }
    return {};
}

// All stretches of three or more consecutive ranks, from a list with one card a rank in rising order.
std::vector<Cards> findAllListSanhCanHave(const Cards& ranks) {
    std::vector<Cards> runs;
    Cards run;
    auto finish = [&] {
        if (run.size() >= 3) runs.push_back(run);
        run.clear();
    };
    for (int card : ranks) {
        if (!run.empty() && rankOf(card) != rankOf(run.back()) + 1) finish();
        run.push_back(card);
    }
    // Closes the run that reaches the end of the list. Ranks 1, 2, 3, 5, 6 give the one run 1, 2,
    // 3, since 5, 6 is too short.
    finish();
    return runs;
}

bool sharesRank(const Cards& cards, int card) {
    return std::any_of(cards.begin(), cards.end(), [&](int each) { return rankOf(each) == rankOf(card); });
}

// A run of pairs that holds both selected cards, which may stand in for others of their ranks.
Cards findDoiThong(const Cards& selection, const Cards& hand, int length) {
    int a = selection[0], b = selection[1];
    // Tries the lower run first, then the higher. The run may hold other suits than the selected
    // ones, so replace swaps a card of the same rank for the wanted one. It spares the other
    // selected card, or with a pair selected the second swap could throw out the first.
    for (bool fromTop : {false, true}) {
        Cards run = Rule::getDoiToCheckDoiThong(hand, fromTop, length);
        auto replace = [&](int wanted, int other) {
            if (has(run, wanted)) return;
            auto place = std::find_if(run.begin(), run.end(), [&](int card) {
                return rankOf(card) == rankOf(wanted) && card != other;
            });
            if (place != run.end()) *place = wanted;
        };
        replace(a, b);
        replace(b, a);
        if (has(run, a) && has(run, b)) return run;
    }
    return {};
}

// Straights that hold both cards, grown over the pool's ranks from below and from above.
std::vector<Cards> findAllListSanhCanMakeFromSelectedCards(int a, int b, const Cards& pool) {
    Cards others = oneOfEachRank(pool, false);
    std::erase_if(others, [&](int card) { return rankOf(card) == rankOf(a) || rankOf(card) == rankOf(b); });
    std::vector<Cards> found;
    // Needs two different ranks. Cards are added one by one and none is taken out, so a rank
    // beyond a gap spoils the rest of that pass; the pass from the other end may still succeed.
    // With ranks 2 and 4 selected from 1 to 5, the first pass finds 1-4 and 1-5, the second 2-5
    // and 1-5 again, which is kept once.
    for (bool upward : {true, false}) {
        Cards grown{a, b};
        for (int card : others) {
            grown.push_back(card);
            Cards straight = sortedUp(grown);
            if (Rule::isSanh(straight) && std::find(found.begin(), found.end(), straight) == found.end()) {
                found.push_back(straight);
            }
        }
        if (upward) std::reverse(others.begin(), others.end());
    }
    return found;
}

// Whether the pool has a double rank that a long straight would tear apart. The ends don't count.
bool checkHaveSanhLong(const Cards& pool) {
    int count = static_cast<int>(pool.size());
    if (count < 4) return false;
    if (rankOf(pool.back()) == rankOf(pool[1])) return true;
    // The pool has to be sorted upwards. With seven cards this compares the indexes 1-2, 2-3 and
    // 3-4.
    for (int k = 1; k + 1 <= count - 3; ++k) {
        if (rankOf(pool[k]) == rankOf(pool[k + 1])) return true;
    }
    return false;
}

// Whether the pool without the straight still has another through one of its ranks.
bool checkRemainCardCanMakeSanh(const Cards& straight, Cards pool) {
    std::erase_if(pool, [&](int card) { return has(straight, card); });
    for (auto& run : findAllListSanhCanHave(oneOfEachRank(pool, false))) {
        if (std::any_of(run.begin(), run.end(), [&](int card) { return sharesRank(straight, card); }))
            return true;
    }
    return false;
}

const Cards& longest(const std::vector<Cards>& straights) {
    // The list must not be empty. Of equally long straights the first is taken, and the reference
    // points into the caller's list.
    return *std::max_element(straights.begin(), straights.end(),
                             [](auto& one, auto& other) { return one.size() < other.size(); });
}

} // namespace

Cards SmartSelection::selectCardAutomatically(const Cards& selection, const Cards& table, const Cards& hand,
                                              bool isInRound) {
    if (selection.empty() || table.empty()) return {};
    int card = selection[0];
    bool alone = selection.size() == 1;
    int type = Rule::getType(table);
    switch (type) {
    case Rule::DOI: return alone ? findDoiForChooseAutomatically(card, table, hand) : Cards();
    case Rule::BA:
    case Rule::BAHAI: return alone ? findBaForChooseAutomatically(card, table, hand) : Cards();
    // Hand and table are in the opposite order to the two calls above; both are Cards, so the
    // compiler wouldn't notice a swap.
    case Rule::SANH: return alone ? findSanhWithOneCardSelectAndHaveCurrentCards(card, hand, table) : Cards();
    case Rule::COCHAI:
    case Rule::DOIHAI:
    case Rule::TUQUY:
    case Rule::DOITHONG: break;
    default: return {};
    }
    // Four consecutive pairs on the table are answered by higher ones alone, so this comes before
    // the searches that don't compare with the table.
    if (type == Rule::DOITHONG && getDoiThongHighest(table, false) == 8) {
        return Rule::find4DoiThongHigherCurrentCardsWithOneCardSelected(card, table, hand);
    }
    int runs = getDoiThongHighest(hand, false);
    // Four consecutive pairs are offered even to a player who is no longer in the round, hence
    // before the check of isInRound.
    if (runs == 8) return Rule::find4DoiThongWithOneCardSelectedAndAutomatic(card, hand);
    if (!isInRound) return {};
    Cards four = type == Rule::TUQUY ? Rule::findTuQuyHigherCurrentCardsWithOneCardSelected(card, table, hand)
                                     : Rule::findTuQuyWithOneCardSelectedAutomatic(card, hand);
    // A four of a kind goes before three consecutive pairs. Those are left for COCHAI and for a
    // DOITHONG of three pairs, while DOIHAI and TUQUY end with nothing.
    if (!four.empty() || runs != 6) return four;
    if (type == Rule::COCHAI) return Rule::find3DoiThongWithOneCardSelectedAutomatic(card, hand);
    if (type == Rule::DOITHONG) {
        return Rule::find3DoiThongHigherCurrentCardsWithOneCardSelected(card, table, hand);
    }
    return {};
}

Cards SmartSelection::findDoiForChooseAutomatically(int card, const Cards& table, const Cards& hand) {
    int top = highestOf(table);
    // In a sorted hand equal ranks are neighbours and pair[1] is the stronger card. From 20, 21,
    // 22 with 21 selected, a table topped by 19 gets 20, 21 and one topped by 21 gets 21, 22.
    return firstWindow(sortedUp(hand), 2,
                       [&](auto& pair) { return Rule::isDoi(pair) && has(pair, card) && pair[1] > top; });
}

Cards SmartSelection::findBaForChooseAutomatically(int card, const Cards& table, const Cards& hand) {
    int top = highestOf(table);
    return firstWindow(sortedUp(hand), 3,
                       [&](auto& three) { return Rule::isBa(three) && has(three, card) && three[2] > top; });
}

Cards SmartSelection::findSanhWithOneCardSelectAndHaveCurrentCards(int card, const Cards& hand,
                                                                   const Cards& table) {
    if (card >= firstTwo) return {};
    int top = highestOf(table);
    Cards ranks = oneOfEachRank(hand, true);
    // The selected card takes the place of its rank's highest, so the straight is built with it.
    // Sorted downwards, the first window that passes is the highest straight of the table's
    // length.
    std::erase_if(ranks, [&](int each) { return rankOf(each) == rankOf(card); });
    ranks.push_back(card);
    cards::sortDown(ranks);
    Cards straight = firstWindow(ranks, table.size(), [&](auto& window) {
        return Rule::isSanh(window) && window[0] > top && has(window, card);
    });
    // Only its top has to be strong: the other ranks give their lowest cards.
    for (std::size_t i = 1; i < straight.size(); ++i) {
        for (int each : hand) {
            if (straight[i] != card && rankOf(each) == rankOf(straight[i]))
                straight[i] = std::min(straight[i], each);
        }
    }
    return sortedUp(straight);
}

// Returns the number of cards in the run, two for each pair, or -1 without one. Four pairs are
// tried first, as they contain three.
int SmartSelection::getDoiThongHighest(const Cards& cards, bool fromHighest) {
    if (!Rule::get4DoiThong(cards, fromHighest).empty()) return 8;
    return Rule::get3DoiThong(cards, fromHighest).empty() ? -1 : 6;
}

Cards SmartSelection::arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(const Cards& selection,
                                                                                     Cards hand) {
    if (hand.size() <= 2 || selection.size() != 2) return {};
    Cards run = find4DoiThongForChooseAutomatically(selection, hand);
    if (!run.empty()) return run;
    run = find3DoiThongForChooseAutomatically(selection, hand);
    // The three consecutive pairs found above wait until this search has failed: a four of a kind
    // goes first.
    Cards four = findTuQuy(selection, hand);
    if (!four.empty()) return four;
    if (!run.empty()) return run;
    Cards straight = findSanhHaveAllSelectedCardsAndLongestLengthForCaseHaveAnotherSanh(selection, hand);
    if (!straight.empty() || !Rule::isDoi(selection)) return straight;
    // Reached with a pair selected and no four of a kind around it, so the rank has at most one
    // group of three, which holds both selected cards.
    return findBaInCaseWithoutCurrentCards(std::min(selection[0], selection[1]), hand);
}

Cards SmartSelection::find4DoiThongForChooseAutomatically(const Cards& selection, const Cards& hand) {
    return findDoiThong(selection, hand, 8);
}
Cards SmartSelection::find3DoiThongForChooseAutomatically(const Cards& selection, const Cards& hand) {
    return findDoiThong(selection, hand, 6);
}

Cards SmartSelection::findTuQuy(const Cards& selection, const Cards& hand) {
    return firstWindow(sortedUp(hand), 4, [&](auto& four) {
        return Rule::isTuQuy(four) && has(four, selection[0]) && has(four, selection[1]);
    });
}

Cards SmartSelection::findBaInCaseWithoutCurrentCards(int card, const Cards& hand) {
    return firstWindow(sortedUp(hand), 3, [&](auto& three) { return Rule::isBa(three) && has(three, card); });
}

Cards SmartSelection::findSanhHaveAllSelectedCardsAndLongestLengthForCaseHaveAnotherSanh(
    const Cards& selection, const Cards& hand) {
    int a = std::min(selection[0], selection[1]), b = std::max(selection[0], selection[1]);
    if (rankOf(a) == rankOf(b) || hand.size() < 3 || b >= firstTwo) return {};
    Cards ranks = oneOfEachRank(hand, true);
    // True if no rank is double and there is no 2, because ranks leaves the 2s out.
    bool allDiffer = ranks.size() == hand.size();

    // Ranks of straights that have nothing to do with the selection stay out of it.
    auto runs = findAllListSanhCanHave(ranks);
    Cards pool = sortedUp(hand);
    // Without doubles a straight can't cost another one a shared rank, so the whole hand stays in
    // the pool.
    if (!runs.empty() && !allDiffer) {
        std::erase_if(pool, [&](int card) {
            return std::none_of(runs.begin(), runs.end(), [&](auto& run) {
                return sharesRank(run, card) && (sharesRank(run, a) || sharesRank(run, b));
            });
        });
    }
    auto straights = findAllListSanhCanMakeFromSelectedCards(a, b, pool);
    if (straights.empty()) return {};
    if (allDiffer || straights.size() == 1 || !checkHaveSanhLong(pool)) return longest(straights);
    std::stable_sort(straights.begin(), straights.end(),
                     [](auto& one, auto& other) { return one.size() < other.size(); });
    // Goes from the longest down and takes the first that leaves another straight. With 4 and 5
    // selected from 4 5 6 6 7 8, the straights 4-8 and 4-7 leave none, but 4 5 6 leaves 6 7 8 and
    // is chosen.
    for (auto straight = straights.rbegin(); straight != straights.rend(); ++straight) {
        if (checkRemainCardCanMakeSanh(*straight, pool)) return *straight;
    }
    return longest(straights);
}

} // namespace tienlen
