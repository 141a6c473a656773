#include "table/seat/CoinEffect.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include "table/seat/CompoUserInfoPlay.h"
#include <algorithm>

namespace table {

using namespace std::chrono_literals;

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
    stage::Point to = stays ? stage::Point{-150, 0} : besideSeat(*shown);
    float way = stays ? std::min(150.0f, fromStage({0, stage::screenHeight}).y - shown->height()) : 20;
    shown->place(to.x, to.y + way);
    stage::animate(shown, 3s, {.y = to.y}, {.onEnd = {this, [this] { visible &= stays; }}});
}

// Just above the seat, but below the header; at a seat that begins above that, just below it. A long amount
// keeps inside the screen.
stage::Point CoinEffect::besideSeat(const stage::BitmapText& shown) const {
    constexpr float header = 84;
    stage::Point seat = toStage({0, 0});
    float middle = std::max(-48.0f, header - seat.y);
    if (middle > 10) middle = CompoUserInfoPlay::HEIGHT + 28;
    if (rest) middle = rest->y / scaleY;
    float half = scaleX * shown.textWidth() / 2 + 8;
    float center =
        std::clamp(seat.x + (rest ? rest->x : CompoUserInfoPlay::WIDTH / 2), half, stage::screenWidth - half);
    return {fromStage({center, 0}).x - 150, middle - shown.height() / 2};
}

void RankEffect::showRank(int rank) {
    removeAll();
    if (rank < 1 || rank > 4) return;
    if (rank == 1) addNew<stage::Clip>("highlight", "HUHili");
    addNew<stage::Clip>("badge", "No" + std::to_string(rank));
}

void RankEffect::showWinSamLoc() { addNew<stage::Clip>("badge", "HUThangSamLoc")->play(); }

} // namespace table
