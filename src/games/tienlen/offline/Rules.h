#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"
#include <array>

namespace tienlen::offline {

// Hands that win as soon as they are dealt, and plays that nobody can answer.
struct Rules {
    // The kinds of instant win (FinishType) that a hand holds, the first to be counted first.
    static std::vector<int> checkAutoWin(const Cards& hand, bool firstMatch);
    // Whether no play beats this one.
    static bool checkMultiPass(const Cards& cards);
};

} // namespace tienlen::offline
