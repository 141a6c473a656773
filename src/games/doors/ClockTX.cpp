#include "games/doors/ClockTX.h"

namespace doors {

ClockTX::ClockTX() {
    touchable = childrenTouchable = false;
    txtTimeText = addNew<stage::Text>(
        "txtTimeText", "",
        stage::TextStyle{.size = 34, .color = {0xEFC36A}, .weight = 800, .align = stage::Align::center});
}

void ClockTX::tick(int secondsLeft) {
    if (secondsLeft < 0) return;
    float share = totalTime > 0 ? static_cast<float>(secondsLeft) / static_cast<float>(totalTime) : 0;
    txtTimeText->setText(std::to_string(secondsLeft));
    txtTimeText->setColor({secondsLeft > warningTime ? 0xEFC36Au : 0xDE5242u});
    txtTimeText->y = -txtTimeText->textHeight() / 2;
    auto& drawing = ring->drawing();
    drawing.clear();
    drawing.circle({0, 0}, 43, 0x070F1C);
    drawing.ring({0, 0}, 30.5f, 37.5f, 0, 360, 0x214364);
    if (share > 0) drawing.ring({0, 0}, 30.5f, 37.5f, 360 * (1 - std::min(share, 1.0f)), 360, 0xEFC36A);
}

} // namespace doors
