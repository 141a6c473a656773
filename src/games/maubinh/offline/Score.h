#pragma once
#include "games/maubinh/rules/XapXamRule.h"

// What the hands of a match win from each other at an offline table.
namespace maubinh::offline {

// A seat at the end of a match. All counts are in chi, won above 0 and lost below, and those of the four
// seats add up to 0.
struct Seat {
    int isMauBinh = 0; // the special hand that was dealt
    Arrangement chi;   // with their types stored; those of a fouled hand are 0

    int DemChi = 0;                 // the whole match
    std::array<int, 3> DemChiArr{}; // on each chi
    int DemChiAW = 0;               // by special hands
    int DemChiAch = 0;              // by aces
    int DemChiSapHam = 0;           // between seats of which one won all three chi, those chi included
};
using Seats = std::array<Seat, 4>;

// Puts the arranged cards into the seat's chi.
void arrange(Seat& seat, const Cards& arrangement);
// Fills the counts of seats that have none yet.
void score(Seats& seats);

} // namespace maubinh::offline
