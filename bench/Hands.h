#pragma once
#include "games/cards/rules/Cards.h"

namespace bench {

// So many hands, each from a deck of its own. They are the same in every run.
inline std::vector<cards::Cards> hands(int count, int size) {
    base::Random random(1);
    std::vector<cards::Cards> all;
    for (int i = 0; i < count; ++i) {
        all.push_back(cards::shuffledDeck(random));
        all.back().resize(size);
    }
    return all;
}

} // namespace bench
