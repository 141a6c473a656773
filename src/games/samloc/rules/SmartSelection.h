#pragma once
#include "games/samloc/rules/SamLocRule.h"

namespace samloc {

// Guesses the combination that somebody means who has picked two cards to beat those on the table.
struct SmartSelection {
    // Empty when it finds none. Fours are only meant by somebody who is still in the round.
    static Cards selectCardAutomatically(const Cards& selected, const Cards& table, const Cards& hand,
                                         bool inRound);
};

} // namespace samloc
