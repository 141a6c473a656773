#pragma once
#include <cstdint>
#include <string_view>

namespace club {

// A club that others run: all that the protocol leaves open it does otherwise than the club at home. Its own
// games and art, messages in another order, nothing that may be left out, numbers in other forms. Set before
// the first server is made.
inline bool isForeign = false;

// Of two ways that exclude each other each foreign club has one.
inline std::uint64_t foreignSeed = 0;
// Whether it has this one, which a few words name. The club at home has none.
inline bool hasHabit(std::string_view way) {
    std::uint64_t mixed = foreignSeed + 0x9e3779b97f4a7c15;
    for (char each : way) mixed = (mixed ^ static_cast<unsigned char>(each)) * 0x100000001b3;
    return isForeign && (mixed ^ mixed >> 32) >> 7 & 1;
}

} // namespace club
