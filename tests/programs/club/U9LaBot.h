#pragma once
#include "games/phom/rules/U9LaBoard.h"

namespace club {

// How the company plays Phỏm: it eats what it can, keeps what may become a meld and discards the highest of
// the rest.
struct U9LaBot {
    using Cards = cards::Cards;
    // A hand in melds, with at most so many cards in none; nothing when that can't be.
    static std::optional<std::vector<Cards>> split(const Cards& hand, int spare);
    static int discard(const Cards& hand);
};

} // namespace club
