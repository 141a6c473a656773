#include "games/cards/Number.h"
#include <algorithm>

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

void NumCardRemain::alignUI(int at) {
    constexpr stage::Point places[] = {{143, 51}, {-43, 94}, {-43, 94}, {113, 94}};
    auto& spot = places[std::clamp(at, 1, 4) - 1];
    place(spot.x, spot.y);
}

void NumCardRemain::show(int count) {
    visible = true;
    if (auto number = mark->find<stage::Sprite>("numberMovie")) showNumberOf(*number, count);
}

} // namespace cards
