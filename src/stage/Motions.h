#pragma once
#include "stage/Motion.h"

namespace stage {

// All motions that play on a stage. Each frame moves them on, in the order in which they began.
class Motions {
public:
    void add(Motion* motion);
    void step();
    void finishUnder(const Sprite* parent);

private:
    std::vector<Ref<Motion>> list;
};

} // namespace stage
