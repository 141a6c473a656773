#pragma once
#include <set>

namespace xocdia {

// What four coins, red on one side and white on the other, can show, and what one can bet on. A result is the
// number of red faces, 0 to 4. Who wins how much is the server's to say.
struct GameConstants {
    static constexpr int FOUR_WHITE = 0, ONE_RED = 1, TWO_TWO = 2, ONE_WHITE = 3, FOUR_RED = 4;
    static constexpr bool isResult(int code) { return code >= FOUR_WHITE && code <= FOUR_RED; }
    static constexpr bool isEven(int result) { return result % 2 == 0; }

    // The doors. A dealer may sell even or odd; what is bought of it has the same number below zero. CAN_HET
    // stands for a dealer who took all bets.
    static constexpr int CAN_HET = 0, BON_DO = 1, BON_TRANG = 2, BA_DO_MOT_TRANG = 3, BA_TRANG_MOT_DO = 4,
                         CHAN = 5, LE = 6, MUA_CHAN = -5, MUA_LE = -6;
    static constexpr bool isForSale(int id) { return id == CHAN || id == LE; }
    // The number of red faces that a door stands for; -1 for even and odd.
    static int redFaces(int door);
    static double getRateByBetID(int door); // what it pays for a coin
    static std::set<int> winners(int result);
};

} // namespace xocdia
