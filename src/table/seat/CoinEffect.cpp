#include "table/seat/CoinEffect.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include "table/seat/CompoUserInfoPlay.h"
#include <algorithm>

namespace table {

using namespace std::chrono_literals;

namespace {
constexpr float usualWay = 24;
}

CoinEffect::CoinEffect() {
    touchable = childrenTouchable = false;
    auto make = [&](const char* font) {
        return addNew<stage::BitmapText>(font, stage::BitmapFont::packaged(font), "", stage::Align::center,
                                         300);
    };
    win = make("fontG");
    loss = make("fontB");
    visible = false;
}

void CoinEffect::show(stage::BitmapText* shown, const std::string& text) {
    visible = true;
    for (auto& each : {win, loss}) {
        stage::stopMotions(each); // an amount that still rises makes room
        each->visible = each == shown;
    }
    shown->setText(text);
    if (stays) {
        rise(shown, {-150, 0}, usualWay / scaleY);
    } else {
        riseBesideSeat(shown);
    }
}

// Just above the seat, but below the header; where there is no room for it, just below the seat. A long
// amount keeps inside the screen, on which the table may still slide in: places are the table's.
void CoinEffect::riseBesideSeat(stage::BitmapText* shown) {
    constexpr float highest = 80, halfHeight = 22;
    stage::Matrix toTable = parent()->matrix() * matrix();
    stage::Point seat = toTable.apply(stage::Point{0, 0});
    float middle = std::max(seat.y - 50, highest), room = seat.y - halfHeight - middle;
    if (room < 0) middle = seat.y + CompoUserInfoPlay::HEIGHT + halfHeight;
    if (rest) middle = seat.y + rest->y;
    float half = scaleX * shown->textWidth() / 2 + 8;
    float center =
        std::clamp(seat.x + (rest ? rest->x : CompoUserInfoPlay::WIDTH / 2), half, stage::screenWidth - half);
    stage::Point to = toTable.inverse().apply(stage::Point{center, middle});
    rise(shown, {to.x - 150, to.y - shown->height() / 2},
         (rest || room < 0 ? usualWay : std::min(usualWay, room)) / scaleY);
}

void CoinEffect::rise(stage::BitmapText* shown, stage::Point to, float way) {
    shown->place(to.x, to.y + way);
    stage::animate(shown, 3s, {.y = to.y}, {.onEnd = {this, [this] { visible &= stays; }}});
}

void RankEffect::showRank(int rank) {
    removeAll();
    if (rank < 1 || rank > 4) return;
    if (rank == 1) addNew<stage::Clip>("highlight", "HUHili");
    addNew<stage::Clip>("badge", "No" + std::to_string(rank));
}

void RankEffect::showWinSamLoc() { addNew<stage::Clip>("badge", "HUThangSamLoc")->play(); }

} // namespace table
