#pragma once
#include "base/Json.h"
#include <map>
#include <string>

namespace taixiu {

// The doors of the Tài xỉu table, numbered from 1 to 52: what one can bet on with three dice. Which of them
// win, and what they pay, is the server's to say.
struct TaiXiuRules {
    // What each door pays for a coin. Keys above 52 are further bets that the table has no door for.
    static const std::map<int, int> CuocRateList;

    // The name of a door in the game's texts; for any other number the number itself.
    static std::string getTenCuocById(int door, const base::Json& gameConfig);
};

} // namespace taixiu
