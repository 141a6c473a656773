#include "games/cards/Refusal.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/SoundControler.h"

namespace cards {

Refusal::Refusal() {
    touchable = childrenTouchable = visible = false;
    txt = addNew<stage::Text>("txt", "", stage::TextStyle{.size = 20, .align = stage::Align::center});
    place(stage::screenWidth / 2, 451);
}

void Refusal::say(const std::string& reason) {
    constexpr float height = 40;
    txt->setText(reason);
    txt->y = (height - txt->textHeight()) / 2;
    float width = txt->textWidth() + 48;
    drawing().clear();
    drawing().round({-width / 2, 0, width, height}, height / 2, 0x10233A, {2, {0xDE5242}});
    visible = true;
    alpha = 0;
    animate(this, std::chrono::milliseconds(120), {.alpha = 1});
    moment.restart();
    ui::SoundControler::playSoundThongBao();
}

} // namespace cards
