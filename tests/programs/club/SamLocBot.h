#pragma once
#include "games/samloc/rules/SamLocRule.h"

namespace club {

// How the company plays Sâm lốc: the lowest cards first, in the longest combination that holds them, and the
// cheapest one that beats the table.
struct SamLocBot {
    using Cards = cards::Cards;
    static bool callsSam(Cards hand);
    // Empty when it passes.
    static Cards choose(const Cards& hand, const Cards& toBeat);
};

} // namespace club
