#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"

namespace tienlen::offline {

// Watches for a hand that goes out before anybody else has played a card: then the first player who passed
// pays for the whole table ("đền trắng").
class DenTrangHelper {
public:
    void playerDownCard(int player);
    void playerPassPlay(int player);
    // Who pays when this player has gone out first; 0: nobody.
    int checkUserDenTrang(int player) const { return player == onlyPlayer ? firstPasser : 0; }

private:
    int onlyPlayer = 0; // who alone has played; -1 once there are more
    int firstPasser = 0;
};

inline void DenTrangHelper::playerDownCard(int player) {
    bool another = onlyPlayer != 0 && onlyPlayer != player;
    onlyPlayer = another ? -1 : player;
}

inline void DenTrangHelper::playerPassPlay(int player) {
    if (onlyPlayer > 0 && player != onlyPlayer && firstPasser == 0) firstPasser = player;
}

} // namespace tienlen::offline
