#pragma once
#include "games/cards/rules/Cards.h"

namespace club {

// A way to arrange thirteen cards of Mậu binh that may stand.
struct MauBinhHint {
    cards::Cards cards;
    std::array<int, 3> types; // of its chi
};
// Each with other kinds of chi, and the strongest last chi first.
std::vector<MauBinhHint> suggestMauBinh(const cards::Cards& hand);

} // namespace club
