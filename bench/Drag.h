#pragma once
#include "Bench.h"
#include "stage/Stage.h"
#include <limits>

namespace bench {

// Processor seconds that a finger takes which drags the list under it up and down, the best of several times.
// `drawing` counts the seconds that the graphics driver takes, which are no part of it.
inline double dragging(base::Loop& loop, stage::Stage& root, double& drawing, base::Call<> eachStep = {}) {
    using namespace std::chrono_literals;
    double best = std::numeric_limits<double>::max();
    for (int round = 0; round < 12; ++round) {
        float way = round % 2 ? 1 : -1;
        root.pressPointer({250, 320 - 150 * way});
        double start = processorTime();
        drawing = 0;
        for (int step = -29; step <= 30; ++step) {
            eachStep();
            root.movePointer({250, 320 + 5 * way * static_cast<float>(step)});
            loop.advance(16ms);
        }
        root.releasePointer({250, 320 + 150 * way});
        loop.advance(1s);
        best = std::min(best, processorTime() - start - drawing);
    }
    return best;
}

} // namespace bench
