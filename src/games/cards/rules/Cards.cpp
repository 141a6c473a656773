#include "games/cards/rules/Cards.h"
#include "base/Text.h"
#include <nlohmann/json.hpp>
#include <numeric>

namespace cards {

void sortDown(Cards& cards) { std::ranges::sort(cards, std::greater()); }
Cards sortedDown(Cards cards) {
    sortDown(cards);
    return cards;
}

Cards shuffledDeck(base::Random& random) {
    Cards deck(52);
    std::iota(deck.begin(), deck.end(), 0);
    random.shuffle(deck);
    return deck;
}

std::array<int, 13> countRanks(const Cards& cards) {
    std::array<int, 13> counts{};
    for (int card : cards) {
        if (isCard(card)) ++counts[card / 4];
    }
    return counts;
}

bool isStraight(Cards cards) {
    sortDown(cards);
    auto breaks = [](int high, int low) { return high / 4 != low / 4 + 1; };
    return std::ranges::all_of(cards, isCard) && std::ranges::adjacent_find(cards, breaks) == cards.end();
}

bool isKind(const Cards& cards, std::size_t from, std::size_t count) {
    if (from + count > cards.size()) return false;
    for (std::size_t i = from; i < from + count; ++i) {
        if (!sameRank(cards[from], cards[i])) return false;
    }
    return true;
}

Cards firstKind(const Cards& cards, std::size_t count) {
    for (std::size_t from = 0; from < cards.size(); ++from) {
        if (isKind(cards, from, count)) return {&cards[from], &cards[from] + count};
    }
    return {};
}

Cards readCards(const base::Json& list, bool withBacks) {
    Cards cards;
    if (list.is_string()) return readCards(base::split(base::text(list), ","), withBacks);
    if (!list.is_array()) return cards;
    for (auto& each : list) {
        int id = base::integer(each, -1);
        if (isCard(id) || (withBacks && id == back)) cards.push_back(id);
    }
    return cards;
}

} // namespace cards
