#include "games/samloc/rules/SmartSelection.h"

namespace samloc {

namespace {

using Rule = SamLocRule;

bool holds(const Cards& cards, const Cards& wanted) {
    return std::ranges::all_of(wanted, [&](int card) { return Rule::isExistInThisArr(card, cards); });
}

Cards fourAround(int card, const Cards& hand) { return Rule::getTuQuy(hand, Rule::getCardValue(card)); }

// The lowest one with either card.
Cards fourWithEither(const Cards& selected, const Cards& hand) {
    Cards four = fourAround(std::ranges::min(selected), hand);
    return four.empty() ? fourAround(std::ranges::max(selected), hand) : four;
}

// That one and the only other one.
Cards twoFours(const Cards& selected, const Cards& hand) {
    Cards fours = fourWithEither(selected, hand);
    if (fours.empty()) return {};
    int first = Rule::getCardValue(fours[0]);
    for (int value : {1, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}) {
        if (value != first) std::ranges::copy(Rule::getTuQuy(hand, value), std::back_inserter(fours));
    }
    return fours.size() == 8 ? fours : Cards();
}

// The lowest straight that beats the table with both. The ace ends it at most.
Cards straight(const Cards& selected, const Cards& table, const Cards& hand) {
    Cards run; // a card of each rank, the highest first: a selected one where there is one
    for (int card : cards::sortedDown(hand)) {
        bool isNext = run.empty() || !cards::sameRank(run.back(), card);
        bool isPicked = Rule::isExistInThisArr(card, selected);
        if (isNext) {
            run.push_back(card);
        } else if (isPicked && !Rule::isExistInThisArr(run.back(), selected)) {
            run.back() = card;
        }
    }
    Cards found;
    for (std::size_t from = 0; from + table.size() <= run.size(); ++from) {
        auto start = run.begin() + static_cast<long>(from);
        Cards window(start, start + static_cast<long>(table.size())), beaten = table, fresh = window;
        if (Rule::isSanh(window) && holds(window, selected) && Rule::checkToDown(beaten, fresh))
            found = window;
    }
    return found;
}

Cards three(const Cards& selected, const Cards& table, Cards hand) {
    if (!cards::sameRank(selected[0], selected[1]) || selected[0] / 4 <= table[0] / 4) return {};
    Cards threes = Rule::getXamCo(hand);
    for (auto from = threes.begin(); from != threes.end(); from += 3) {
        if (Cards group(from, from + 3); holds(group, selected)) return group;
    }
    return {};
}

} // namespace

Cards SmartSelection::selectCardAutomatically(const Cards& selected, const Cards& table, const Cards& hand,
                                              bool inRound) {
    if (selected.size() != 2) return {};
    int type = Rule::getType(table);
    if (type == Rule::SANH) return straight(selected, table, hand);
    if (type == Rule::BA) return three(selected, table, hand);
    if (type == Rule::COCHAI && inRound) return fourWithEither(selected, hand);
    if (type == Rule::DOIHAI && inRound) return twoFours(selected, hand);
    if (type != Rule::TUQUY || !inRound || !cards::sameRank(selected[0], selected[1])) return {};
    return selected[0] > std::ranges::max(table) ? fourAround(selected[0], hand) : Cards();
}

} // namespace samloc
