#include "games/cards/Number.h"
#include "stage/Clip.h"

namespace cards {

void showNumberOf(stage::Sprite& number, int value) {
    number.visible = value != 0;
    auto tens = number.find<stage::Clip>("hangchuc"), units = number.find<stage::Clip>("hangdonvi");
    if (!tens || !units) return;
    tens->visible = value >= 10;
    tens->gotoAndStop(value / 10 % 10 + 1);
    units->gotoAndStop(value % 10 + 1);
    constexpr float digit = 16;
    units->x = tens->x + (value >= 10 ? digit : digit / 2); // one digit stands in the middle
}

} // namespace cards
