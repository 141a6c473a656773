#pragma once
#include "table/seat/CoinEffect.h"

namespace doors {

// What the player has won or lost in a match ("thắng thua"), in large figures that rise and stay.
class HieuUngThangThua : public table::CoinEffect {
public:
    // Where they come to rest, and how large they are.
    explicit HieuUngThangThua(stage::Point rest = {640, 320}, float size = 2);
    void start(double coins); // nothing shows for 0
    void reset() { visible = false; }
};

} // namespace doors
