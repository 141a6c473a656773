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
    if (isAbove) return riseAbove(shown);
    // From the foot of the seat, but not from below the screen.
    shown->place(calculateX(), std::min(150.0f, fromStage({0, stage::screenHeight}).y - shown->height()));
    stage::animate(shown, 3s, {.y = 0}, {.onEnd = {this, [this] { visible &= stays; }}});
}

// Just above the seat, but below the header; at a seat that begins above that, just below it. A long amount
// keeps inside the screen.
void CoinEffect::riseAbove(stage::BitmapText* shown) {
    constexpr float way = 20, header = 84;
    float middle = std::max(-48.0f, header - toStage({0, 0}).y);
    if (middle > 10) middle = CompoUserInfoPlay::HEIGHT + 28;
    float top = middle - shown->height() / 2;
    float half = scaleX * shown->textWidth() / 2 + 8;
    float center =
        std::clamp(toStage({0, 0}).x + CompoUserInfoPlay::WIDTH / 2, half, stage::screenWidth - half);
    shown->place(fromStage({center, 0}).x - 150, top + way);
    stage::animate(shown, 3s, {.y = top}, {.onEnd = {this, [this] { visible = false; }}});
}

// Over the seat, but inside the screen.
float CoinEffect::calculateX() const {
    if (stays) return -150;
    float left = toStage({0, 0}).x;
    if (left < 190) return 0;
    return left + 300 > stage::screenWidth ? -180 : -90;
}

void RankEffect::showRank(int rank) {
    removeAll();
    if (rank < 1 || rank > 4) return;
    if (rank == 1) addNew<stage::Clip>("highlight", "HUHili");
    addNew<stage::Clip>("badge", "No" + std::to_string(rank));
}

void RankEffect::showWinSamLoc() { addNew<stage::Clip>("badge", "HUThangSamLoc")->play(); }

} // namespace table
