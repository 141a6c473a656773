/*
 * Searches a Phỏm hand for a full division into melds, and picks a card to discard. split takes
 * the highest card, tries the melds it can belong to and calls itself on what remains, so the
 * first division that works is returned; discard uses the rules' own melds instead.
 */
#include "club/U9LaBot.h"

namespace club {

using Rule = phom::U9LaRule;

// The highest card is in a run downwards, with others of its rank, or alone.
std::optional<std::vector<U9LaBot::Cards>> U9LaBot::split(const Cards& cards, int spare) {
    // An empty list means that nothing is left to place, which is success; nullopt means that no
    // division exists.
    if (cards.empty()) return std::vector<Cards>();
    Cards hand = cards::sortedDown(cards), run{hand[0]}, group;
    std::ranges::copy_if(hand, std::back_inserter(group),
                         [&](int card) { return cards::sameRank(card, hand[0]); });
    while (Rule::ExistInList(run.back() - 4, hand)) run.push_back(run.back() - 4);
    std::vector<Cards> melds;
    for (std::size_t length = 3; length <= run.size(); ++length)
        melds.emplace_back(&run[0], &run[0] + length);
    if (group.size() >= 3) melds.push_back(group);
    // Of four alike, three may do while the fourth serves a run. Index 0 is never left out, since
    // these melds must hold the highest card.
    for (std::size_t without = 1; group.size() == 4 && without < 4; ++without) {
        melds.push_back(group);
        melds.back().erase(melds.back().begin() + static_cast<long>(without));
    }
    auto rest = [&](const Cards& taken, int left) {
        Cards others = hand;
        Rule::spliceArrFromArr(others, taken);
        return split(others, left);
    };
    for (auto& meld : melds) {
        if (auto found = rest(meld, spare)) {
            found->insert(found->begin(), meld);
            return found;
        }
    }
    // Leaving the highest card loose uses up one spare.
    return spare > 0 ? rest({hand[0]}, spare - 1) : std::nullopt;
}

int U9LaBot::discard(const Cards& hand) {
    Cards loose = hand;
    for (auto& phom : Rule::GetListPhom(hand)) Rule::spliceArrFromArr(loose, phom.listCards);
    if (loose.empty()) loose = hand;
    // Cards of one rank, or near each other in a suit, may still become a meld.
    auto hopes = [&](int card) {
        return std::ranges::count_if(loose, [card](int other) {
            int apart = std::abs(card - other);
            return other != card && (cards::sameRank(card, other) || apart == 4 || apart == 8);
        });
    };
    // Fewest hopes first, then the highest: of 0, 4, 21 and 30 the first two hope for each other,
    // so 30 goes.
    return *std::ranges::min_element(loose, {}, [&](int card) { return std::pair(hopes(card), -card); });
}

} // namespace club
