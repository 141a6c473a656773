#include "table/seat/CompoTooltipChat.h"
#include "base/Text.h"

namespace table {

CompoTooltipChat::CompoTooltipChat() {
    touchable = childrenTouchable = visible = false;
    theText = addNew<stage::Text>("theText", "", stage::TextStyle{.size = 20, .color = {0x10233A}});
}

void CompoTooltipChat::AppendText(const std::string& text, base::Time time) {
    if (lines.size() == 4) return;
    lines.push_back(text);
    if (lines.size() == 1) timer.restart(time);
    draw();
}

void CompoTooltipChat::setOrient(int value) {
    orient = value;
    draw();
}

void CompoTooltipChat::dropOldest() {
    lines.erase(lines.begin());
    if (lines.empty()) timer.stop();
    draw();
}

void CompoTooltipChat::draw() {
    visible = !lines.empty();
    if (!visible) return;
    bool isTop = orient == TOP_RIGHT || orient == TOP_LEFT,
         isRight = orient == TOP_RIGHT || orient == BOTTOM_RIGHT;
    // The newest line is the one next to the tail.
    auto shown = lines;
    if (!isTop) std::ranges::reverse(shown);
    theText->setField(0);
    theText->setText(base::join(shown, "\n"));
    if (theText->textWidth() > 300) theText->setField(300);
    constexpr float border = 16;
    float width = std::clamp(theText->textWidth() + 2 * border, 96.0f, 332.0f),
          height = theText->textHeight() + 20;
    float left = isRight ? 0 : std::min(10.0f, 116 - width), top = isTop ? -20 - height : 75;
    theText->place(left + border, top + 10);
    float tail = isRight ? left + 30 : left + width - 30, foot = isTop ? top + height - 1 : top + 1,
          tip = isTop ? foot + 14 : foot - 14;
    auto& drawing = theTip->drawing();
    drawing.clear();
    drawing.polygon({{tail - 10, foot}, {tail + 10, foot}, {tail, tip}}, 0xFBF7EE);
    drawing.round({left, top, width, height}, border, 0xFBF7EE);
}

} // namespace table
