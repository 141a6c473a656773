#pragma once
#include "table/seat/CoinEffect.h"

namespace doors {

// What the player has won or lost in a match ("thắng thua"), in large figures that rise and stay.
class HieuUngThangThua : public table::CoinEffect {
public:
    HieuUngThangThua();
    void start(double coins); // nothing shows for 0
    void reset() { visible = false; }
};

} // namespace doors
