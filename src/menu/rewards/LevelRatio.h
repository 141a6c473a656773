#pragma once
#include <algorithm>
#include <cmath>

namespace menu {

// How much of a bar is filled by points on the way from one level to the next: at least a sliver. Between
// equal levels it is full.
inline float levelRatio(double points, double from, double to, double full) {
    if (to == from) return static_cast<float>(full);
    auto nearest = [](double value) { return std::floor(value + 0.5); };
    double percent = nearest((points - from) * 100 / (to - from));
    return static_cast<float>(std::clamp(nearest(percent * full / 100), 1.0, full));
}

} // namespace menu
