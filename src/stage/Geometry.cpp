#include "stage/Geometry.h"

namespace stage {

Rect Matrix::apply(const Rect& area) const {
    if (b == 0 && c == 0) {
        float left = std::min(a * area.x, a * area.right()), top = std::min(d * area.y, d * area.bottom());
        return {left + tx, top + ty, std::abs(a) * area.width, std::abs(d) * area.height};
    }
    Point corners[] = {apply(Point{area.x, area.y}), apply(Point{area.right(), area.y}),
                       apply(Point{area.x, area.bottom()}), apply(Point{area.right(), area.bottom()})};
    Point least = corners[0], most = corners[0];
    for (Point each : corners) {
        least = {std::min(least.x, each.x), std::min(least.y, each.y)};
        most = {std::max(most.x, each.x), std::max(most.y, each.y)};
    }
    return {least.x, least.y, most.x - least.x, most.y - least.y};
}

Matrix Matrix::inverse() const {
    float det = a * d - b * c;
    if (std::abs(det) < 1e-12f) return {0, 0, 0, 0, 0, 0};
    float ia = d / det, ib = -b / det, ic = -c / det, id = a / det;
    return {ia, ib, ic, id, -(ia * tx + ic * ty), -(ib * tx + id * ty)};
}

} // namespace stage
