#pragma once
#include "ui/ZVSprite.h"

namespace ui {

// The panel behind notices and popups, put together from nine pieces for any size. Its inside begins at 0, 0;
// the border lies around it.
class Frame : public ZVSprite {
public:
    void resize(float width, float height);
};

} // namespace ui
