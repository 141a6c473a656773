#pragma once
#include "base/Json.h"
#include "games/maubinh/rules/XapXamRule.h"
#include <span>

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
// Fills the counts of the seats of a match, two to four, that have none yet.
void score(std::span<Seat> seats);

// What the messages tell of a seat: a row of the show-down, and a record of the end of the match.
base::Json resultOf(const Seat& seat, const std::string& name);
std::string recordOf(const Seat& seat, base::Id user, const Cards& cards, const std::string& name,
                     bool isReady = true);

} // namespace maubinh::offline
