#pragma once
#include "stage/Sprite.h"

namespace support {

// Puts the ground below a list that opens beside a button.
void addPlate(stage::Sprite& list, float width, float height);

} // namespace support
