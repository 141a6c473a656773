#include "games/xocdia/rules/GameConstants.h"

namespace xocdia {

int GameConstants::redFaces(int door) {
    switch (door) {
    case BON_TRANG: return FOUR_WHITE;
    case BA_TRANG_MOT_DO: return ONE_RED;
    case BA_DO_MOT_TRANG: return ONE_WHITE;
    case BON_DO: return FOUR_RED;
    default: return -1;
    }
}

double GameConstants::getRateByBetID(int door) {
    switch (door) {
    case BON_DO:
    case BON_TRANG: return 10;
    case BA_DO_MOT_TRANG:
    case BA_TRANG_MOT_DO: return 2.6;
    case CHAN:
    case LE: return 0.9;
    case MUA_CHAN:
    case MUA_LE: return 1;
    default: return 0;
    }
}

std::set<int> GameConstants::winners(int result) {
    if (!isResult(result)) return {};
    std::set<int> doors{isEven(result) ? CHAN : LE};
    for (int door = BON_DO; door <= BA_TRANG_MOT_DO; ++door) {
        if (redFaces(door) == result) doors.insert(door);
    }
    return doors;
}

} // namespace xocdia
