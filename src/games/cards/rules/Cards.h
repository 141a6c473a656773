#pragma once
#include "base/Json.h"
#include "base/Random.h"
#include <array>
#include <vector>

// How the card games number their cards, and what they all ask of a list of them.
namespace cards {

// Cards are ids from 0 to 51: four for each rank, in the order spades, clubs, diamonds, hearts. Which rank
// comes first depends on the game. 52 is a back.
using Cards = std::vector<int>;

constexpr int back = 52;
constexpr bool isCard(int id) { return id >= 0 && id < 52; }

// The numbering that begins with the rank `lowest`. Of what isn't a card, rank and suit are 0.
template <int lowest> struct Deck {
    // 1 for an ace, up to 13 for a king.
    static constexpr int rank(int id) { return isCard(id) ? (id / 4 + lowest - 1) % 13 + 1 : 0; }
    // 1 spades, 2 clubs, 3 diamonds, 4 hearts.
    static constexpr int suit(int id) { return isCard(id) ? id % 4 + 1 : 0; }
    // The place of its picture in the deck, which begins with the aces and ends with the back.
    static constexpr int picture(int id) { return isCard(id) ? (id + 4 * (lowest - 1)) % 52 : back; }
};

constexpr bool sameRank(int a, int b) { return isCard(a) && isCard(b) && a / 4 == b / 4; }

// Highest first.
void sortDown(Cards& cards);
Cards sortedDown(Cards cards);
// All 52, in an order of chance.
Cards shuffledDeck(base::Random& random);
// How many there are of each rank, from the game's lowest one up.
std::array<int, 13> countRanks(const Cards& cards);

// Whether they can be put so that each is one rank above the next, in the order of the game's ids.
bool isStraight(Cards cards);
// Whether the cards from that place on begin with so many of one rank.
bool isKind(const Cards& cards, std::size_t from, std::size_t count);
// The first so many neighbours of one rank, or an empty list.
Cards firstKind(const Cards& cards, std::size_t count);

// Card ids of a message, a list of numbers or texts, or one text with commas between them. What isn't a card
// is left out, and so is the back unless it is wanted.
Cards readCards(const base::Json& list, bool withBacks = false);

} // namespace cards
