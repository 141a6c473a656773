/*
 * Draws a picture at any size by cutting it into a grid and placing each piece by itself. paint()
 * asks cut() once for the columns and once for the rows, then pairs them. With a light, each piece
 * gets the colors for its own top and bottom from colorAt().
 */
#include "stage/Slices.h"
#include "stage/Painter.h"

namespace stage {

void Slices::grow(const Rect& newCore, Point newSize) {
    core = newCore;
    size = newSize;
    repaint();
}

// Until grow() gives a size, the picture's own box counts.
Rect Slices::box() const { return size == Point{} ? Picture::box() : Rect{0, 0, size.x, size.y}; }

void Slices::paint(Painter& painter) const {
    if (!image()) return;
    Rect all = box();
    if (!light && all.width == image()->width() && all.height == image()->height()) {
        return Picture::paint(painter);
    }
    auto columns = cut(image()->width(), core.x, core.right(), all.width);
    for (auto& row : cut(image()->height(), core.y, core.bottom(), all.height)) {
        for (auto& column : columns) {
            auto piece = image()->cut({column.from, row.from, column.length, row.length});
            Rect place{column.to, row.to, column.shown, row.shown};
            if (light) {
                // Shares are of the whole height, so neighboring rows meet in the same color: a
                // piece from 50 to 100 of 200 runs from 0.25 to 0.5.
                painter.lit(*piece, place, colorAt(place.y / all.height),
                            colorAt(place.bottom() / all.height));
            } else {
                painter.image(*piece, place);
            }
        }
    }
}

// The pieces across the image, or down it, when it is `shown` long instead of `length` and the part between
// `low` and `high` makes up the difference.
std::vector<Slices::Piece> Slices::cut(float length, float low, float high, float shown) const {
    // A core that lies outside the image can't take up the difference, so the whole image
    // stretches as one piece.
    if (shown == length || low >= length || high <= 0) return {{0, length, 0, shown}};
    low = std::max(low, 0.0f);
    high = std::min(high, length);
    std::vector<Piece> pieces;
    if (low > 0) pieces.push_back({0, low, 0, low});
    float step = high - low, room = std::max(0.0f, shown - length + step);
    // Copies are rounded to a whole number and then fitted. For an image of 100 with its core from
    // 30 to 70, shown at 160, the room is 100: 2.5 copies become 3 of about 33 each, and the far
    // end starts at 130.
    int times = repeats ? std::max(1, static_cast<int>(std::lround(room / step))) : 1;
    for (int i = 0; i < times; ++i) pieces.push_back({low, step, low + room * i / times, room / times});
    if (high < length) pieces.push_back({high, length - high, shown - length + high, length - high});
    return pieces;
}

Color Slices::colorAt(float share) const {
    auto mixed = [&](int shift) {
        float top = light->top.rgb >> shift & 255, bottom = light->bottom.rgb >> shift & 255;
        return static_cast<std::uint32_t>(std::lround(top + (bottom - top) * share)) << shift;
    };
    return {mixed(16) | mixed(8) | mixed(0)};
}

} // namespace stage
