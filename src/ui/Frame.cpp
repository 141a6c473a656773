#include "ui/Frame.h"
#include "stage/Clip.h"

namespace ui {

void Frame::resize(float width, float height) {
    auto piece = [](const char* name) { return stage::Clip::picture("Frame", name); };
    auto topLeft = piece("TopLeft"), bottomRight = piece("BottomRight");
    float left = topLeft ? topLeft->width() : 0, top = topLeft ? topLeft->height() : 0;
    float right = bottomRight ? bottomRight->width() : 0, bottom = bottomRight ? bottomRight->height() : 0;
    drawing().clear();
    auto draw = [&](const char* name, const stage::Rect& area) { drawing().image(piece(name), area); };
    draw("TopLeft", {-left, -top, left, top});
    draw("Top", {0, -top, width, top});
    draw("TopRight", {width, -top, right, top});
    draw("Left", {-left, 0, left, height});
    draw("Center", {0, 0, width, height});
    draw("Right", {width, 0, right, height});
    draw("BottomLeft", {-left, height, left, bottom});
    draw("Bottom", {0, height, width, bottom});
    draw("BottomRight", {width, height, right, bottom});
}

} // namespace ui
