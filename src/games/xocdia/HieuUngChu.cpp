#include "games/xocdia/HieuUngChu.h"
#include "stage/Clip.h"

namespace xocdia {

using stage::Align;
using stage::TextStyle;

namespace {
// Between the clock and the table, and between the players left and right of them.
constexpr float middle = 776, lineTop = 112, lineWidth = 188, dotsWidth = 28;
constexpr stage::Rect balloonArea{470, 5, 248, 60};
constexpr float dealersMiddle = 593;
} // namespace

HieuUngChu::HieuUngChu() {
    touchable = childrenTouchable = false;
    line = addNew<stage::Text>("line", "", TextStyle{.size = 26, .weight = 800, .align = Align::center});
    dots = addNew<stage::Text>("dots", "", TextStyle{.size = 26, .weight = 800});
    balloon = addNew<stage::Sprite>("balloon");
    balloon->place(balloonArea.x, balloonArea.y);
    float width = balloonArea.width, height = balloonArea.height;
    constexpr stage::Color pearl{0xFBF7EE};
    float tail = dealersMiddle - balloonArea.x;
    balloon->drawing().polygon({{tail - 12, height - 2}, {tail + 12, height - 2}, {tail, height + 13}},
                               pearl);
    balloon->drawing().round({0, 0, width, height}, 14, pearl);
    words = balloon->addNew<stage::Text>("words", "",
                                         TextStyle{.size = 16, .color = {0x10233A}, .align = Align::center});
    words->setField(width - 20, stage::Overflow::wrap);
    reset();
}

// Dots end before the neighbour too: a long line moves aside for them.
void HieuUngChu::makeRoom(bool hasDots) {
    float width = lineWidth - (hasDots ? dotsWidth : 0);
    line->setField(width, stage::Overflow::shrink);
    float aside = hasDots ? std::max(0.0f, dotsWidth - (lineWidth - line->textWidth()) / 2) : 0;
    line->place(middle - aside - width / 2, lineTop);
}

void HieuUngChu::say(const std::string& key) {
    endFrame();
    makeRoom(false);
    visible = true;
    line->setText(stage::Clip::caption(key));
}

void HieuUngChu::sayAndWait(const std::string& key) {
    say(key);
    makeRoom(true);
    waiting.restart();
}

void HieuUngChu::toolTipChatBanCua(const std::string& text, bool stays) {
    if (std::exchange(call, true)) return;
    endFrame();
    makeRoom(stays);
    balloon->visible = true;
    words->setText(text);
    words->place(10, (balloonArea.height - words->textHeight()) / 2);
    stays ? waiting.restart() : closing.restart();
}

void HieuUngChu::endFrame() {
    waiting.stop();
    closing.stop();
    dots->setText("");
    balloon->visible = false;
}

void HieuUngChu::hideWithEndFrame() {
    endFrame();
    visible = false;
}

void HieuUngChu::reset() {
    call = false;
    hideWithEndFrame();
}

// One, two, three, none.
void HieuUngChu::onDot() {
    auto count = dots->text().size();
    if (count == 3) balloon->visible = false;
    dots->setText(count == 3 ? "" : std::string(count + 1, '.'));
    dots->place(line->x + (lineWidth - dotsWidth + line->textWidth()) / 2 + 3, lineTop);
}

} // namespace xocdia
