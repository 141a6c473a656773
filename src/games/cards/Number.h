#pragma once
#include "stage/Sprite.h"

namespace cards {

// Shows up to two digits on a drawn number with the parts `hangchuc` (tens) and `hangdonvi` (units); 0 hides
// it.
void showNumberOf(stage::Sprite& number, int value);

} // namespace cards
