/*
 * Stretches the panel 22.5 units past the given inside on each side.
 */
#include "ui/Frame.h"

namespace ui {

void Frame::resize(float width, float height) {
    constexpr float border = 22.5f;
    panel->place(-border, -border);
    panel->fit(width + 2 * border, height + 2 * border);
}

} // namespace ui
