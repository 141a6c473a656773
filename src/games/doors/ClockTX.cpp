#include "games/doors/ClockTX.h"
#include "stage/BitmapText.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace doors {

using namespace std::chrono_literals;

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
    txtTimeText->y = -txtTimeText->textHeight() / 2;
    auto& drawing = ring->drawing();
    drawing.clear();
    drawing.circle({0, 0}, 43, 0x070F1C);
    drawing.ring({0, 0}, 30.5f, 37.5f, 0, 360, 0x214364);
    if (share > 0) drawing.ring({0, 0}, 30.5f, 37.5f, 360 * (1 - std::min(share, 1.0f)), 360, 0xEFC36A);
}

HieuUngThangThua::HieuUngThangThua() {
    touchable = childrenTouchable = false;
    for (auto [node, font] : {std::pair{&win, "fontG"}, {&loss, "fontB"}}) {
        *node = addNew<stage::BitmapText>(font, stage::BitmapFont::packaged(font), "", stage::Align::center);
    }
    reset();
}

void HieuUngThangThua::start() {
    stage::stopMotions(this);
    visible = CoinWinLose != 0;
    bool isWin = CoinWinLose > 0;
    win->visible = isWin;
    loss->visible = !isWin;
    std::string text = ui::Format::MobileCoinFormat(CoinWinLose);
    static_cast<stage::BitmapText*>((isWin ? win : loss).get())->setText(isWin ? "+" + text : text);
    place(stage::screenWidth / 2, stage::screenHeight / 2 + 260);
    scaleX = scaleY = 2;
    stage::animate(this, 3s, {.y = stage::screenHeight / 2 - 40});
}

void HieuUngThangThua::reset() {
    stage::stopMotions(this);
    CoinWinLose = 0;
    visible = false;
}

HashLines::HashLines() {
    touchable = childrenTouchable = false;
    lines = addNew<stage::Text>("lines", "", stage::TextStyle{.size = 16, .color = {0x8FA2B5}});
    txtMatch = addNew<stage::Text>("txtMatch", "", stage::TextStyle{.size = 16, .color = {0xDCE6EC}});
    txtMatch->y = 46;
}

void HashLines::showMatch(const std::string& text) { txtMatch->setText(text); }

void HashLines::show(const std::string& hash, const std::string& key) {
    lines->setText(key.empty() ? hash : hash + "\n" + key);
}

} // namespace doors
