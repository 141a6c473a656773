#pragma once
#include "stage/Stage.h"

// How many frames the program asks for in that time. Messages and clocks want one each, and all that moves
// wants 60 a second.
inline int framesIn(base::Time time) {
    int frames = 0;
    auto& stage = stage::Stage::current();
    auto draw = std::exchange(stage.draw, [&] { ++frames; });
    base::Loop::current().advance(time);
    stage.draw = std::move(draw);
    return frames;
}
