#pragma once
#include "stage/Sprite.h"

namespace ui {

// Dims everything below it, up to the edges of the window, and keeps the pointer from it.
class Veil : public stage::Sprite {
public:
    explicit Veil(float dimness = 0.6f);
};

} // namespace ui
