#include "table/bars/CompoHeaderBarInGame.h"
#include "session/Global.h"
#include "ui/Format.h"

namespace table {

using stage::TextStyle;

CompoHeaderBarInGame::CompoHeaderBarInGame() {
    touchable = childrenTouchable = visible = false;
    room = addNew<stage::Text>("room", "", TextStyle{.size = 18, .weight = 800});
    bet = addNew<stage::Text>("bet", "", TextStyle{.size = 18, .color = {0xEFC36A}, .weight = 800});
    time = addNew<stage::Text>("time", "", TextStyle{.size = 18, .color = {0xA9B5C0}});
}

void CompoHeaderBarInGame::set(std::string& value, const std::string& text) {
    value = text;
    draw();
}

// From the right edge, its origin, to the left.
void CompoHeaderBarInGame::draw() {
    constexpr float gap = 18, height = 46;
    std::string name = session::Global::getInstance().configured("lbTable");
    if (!boardid.empty()) name = ui::captioned("table-kind", {name, boardid});
    if (!matchid.empty()) name += "  #" + matchid;
    room->setText(name);
    bet->setText(betCoin);
    time->setText(timeout.empty() ? "" : timeout + "s");
    float right = -gap;
    for (auto* text : {time.get(), bet.get(), room.get()}) {
        right -= text->textWidth();
        text->place(right, (height - text->textHeight()) / 2);
        right -= text == bet ? 28 : 0;
        if (text == bet) coin->place(right, 11);
        right -= gap;
    }
    coin->scaleX = coin->scaleY = 0.75f;
    plate->place(right, 0);
    plate->fit(-right, height);
    visible = true;
}

} // namespace table
