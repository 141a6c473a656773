#pragma once
#include "games/phom/rules/Phom.h"
#include <optional>

namespace phom {

// Picks cards of the hand for the player: what he most likely means.
struct HandSelection {
    // The cards that make a meld with that discard: the highest run, else three of its rank.
    static Cards highlightCardCanAnPhom(int discard, const Cards& hand);
    // This card and all that it can be laid down with.
    static Cards autoSelectOtherCardsInPhom(int card, const Cards& hand);
};

// The exchange of cards between the hand and an eaten meld, in which the eaten card always stays.
struct ChangePhom {
    // Cards of both that could take part in one.
    static Cards candidates(const Phom& phom, const Cards& hand);
    // The meld after it, or nothing when that would be none. Either side gives one or two cards.
    static std::optional<Cards> newPhom(const Phom& phom, const Cards& given, const Cards& taken);
};

} // namespace phom
