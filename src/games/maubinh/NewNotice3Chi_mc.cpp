#include "games/maubinh/NewNotice3Chi_mc.h"
#include "base/Text.h"
#include "stage/Clip.h"

namespace maubinh {

namespace {

constexpr std::uint32_t gold = 0xF8DC9A, pearl = 0xDCE6EE;

} // namespace

std::string withSign(int number) { return (number > 0 ? "+" : "") + std::to_string(number); }

NewNotice3Chi_mc::NewNotice3Chi_mc()
    : total(addNew<stage::Text>("total", "", stage::TextStyle{.size = 18, .color = {pearl}})),
      boxtong(addNew<stage::Text>(
          "boxtong", "", stage::TextStyle{.size = 24, .weight = 800, .align = stage::Align::right})) {
    touchable = childrenTouchable = visible = false;
    place(852, 497);
    drawing().round({0, 0, 290, 128}, 12, stage::Fill::down({0x1F4265}, {0x17324F}));
    total->x = 20;
    boxtong->x = 110;
    boxtong->setField(162, stage::Overflow::shrink);
}

void NewNotice3Chi_mc::show(int cell, int value) {
    won[static_cast<std::size_t>(cell)] = value;
    last = cell;
    lay();
}

void NewNotice3Chi_mc::showTotal(const std::string& text, int chi) {
    auto number = std::min(text.find("{0}"), text.size());
    total->setText(text.substr(0, text.find_last_not_of(": ", number - 1) + 1));
    boxtong->setText(base::replaceFirst(text.substr(number), "{0}", withSign(chi)));
    boxtong->setColor({chi > 0 ? gold : pearl});
    for (auto& each : {total, boxtong}) each->y = 99 - each->textHeight() / 2;
    visible = true;
}

void NewNotice3Chi_mc::reset() {
    won = {};
    last = -1;
    visible = false;
    boxtong->setText("");
    lay();
}

// Aces need a fourth cell; the present one is larger.
void NewNotice3Chi_mc::lay() {
    cells->removeAll();
    cells->drawing().clear();
    int count = won[aces] ? 4 : 3;
    float x = 12, gap = 8, usual = count == 4 ? 60.5f : 76;
    for (int i = 0; i < count; ++i) {
        bool isLast = i == last;
        float wide = count == 3 && isLast ? 98 : count == 3 && last >= 0 ? usual : count == 3 ? 83.3f : usual;
        cells->drawing().round({x, 12, wide, 62}, 8, 0x0A1A2B,
                               isLast ? stage::Line{2, {0xE9B857}} : stage::Line{});
        std::string name = i == aces ? nameOfAces : stage::Clip::caption("row-" + std::to_string(i + 1));
        auto& value = won[static_cast<std::size_t>(i)];
        for (auto& [text, y, size, color] : {std::tuple{name, 19.0f, 14.0f, pearl},
                                             {value ? withSign(*value) : "-", 38.0f, isLast ? 26.0f : 20.0f,
                                              value && *value > 0 ? gold : pearl}}) {
            auto txt = cells->addNew<stage::Text>(
                "txt", text,
                stage::TextStyle{
                    .size = size, .color = {color}, .weight = 800, .align = stage::Align::center});
            txt->place(x + 2, y);
            txt->setField(wide - 4, stage::Overflow::shrink);
        }
        x += wide + gap;
    }
}

} // namespace maubinh
