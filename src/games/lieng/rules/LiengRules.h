#pragma once
#include "games/cards/rules/Cards.h"

namespace lieng {

using cards::Cards;

// The cards of Liêng, from the 2 of spades up to the ace of hearts. Hands are ranked by the server.
struct LiengRules {
    static constexpr int hiddenCard = 53; // a back with a picture of the game's own

    static constexpr int getCardValue(int id) { return cards::Deck<2>::rank(id); }
    static constexpr int getCardStyle(int id) { return cards::Deck<2>::suit(id); }
    // The place of its picture in the deck, `hiddenCard` for that picture, and -1 for an id without one.
    static constexpr int getCard(int id) {
        if (id == hiddenCard) return hiddenCard;
        return cards::isCard(id) || id == cards::back ? cards::Deck<2>::picture(id) : -1;
    }
};

} // namespace lieng
