#include "games/xito/HandValues.h"
#include "stage/Clip.h"

namespace xito {

namespace {

constexpr const char* names[]{"high-card",  "pair",       "two-pairs", "three-kind",    "straight",
                              "flush-hand", "full-house", "four-kind", "straight-flush"};
constexpr float wide = 709, high = 30, border = 12;

} // namespace

HandValues::HandValues() {
    touchable = childrenTouchable = visible = false;
    place(549, 685);
}

std::string HandValues::nameOf(int type) { return stage::Clip::caption(names[type - 1]); }

void HandValues::showStatusBai(int type) {
    if (std::exchange(shown, type) == type) return;
    visible = type > 0;
    if (visible) lay();
}

void HandValues::lay() {
    removeAll();
    drawing().clear();
    drawing().round({0, 0, wide, high}, high / 2, 0x06101D);
    std::vector<stage::Text*> texts;
    float size = 15, all = 0;
    for (;; size -= 1) {
        removeAll();
        texts.clear();
        all = 0;
        for (auto name : names) {
            bool isMine = static_cast<int>(texts.size()) + 1 == shown;
            auto text = addNew<stage::Text>(name, stage::Clip::caption(name),
                                            stage::TextStyle{.size = size,
                                                             .color = {isMine ? 0x10233Au : 0xA9B5C0u},
                                                             .weight = isMine ? 800 : 600});
            texts.push_back(text);
            all += text->textWidth();
        }
        if (all + 2 * border + 8 * 16 <= wide || size < 10) break;
    }
    float gap = (wide - 2 * border - all) / 8, x = border;
    float edge = std::min(10.0f, gap / 2); // of the one that stands out
    for (auto text : texts) {
        float letters = text->textWidth();
        text->place(x, high / 2 + 0.38f * size - text->baseline()); // the same line in every script
        if (text->style().weight == 800)
            drawing().round({x - edge, 2, letters + 2 * edge, high - 4}, high / 2 - 2,
                            stage::Fill::down({0xF8DC9A}, {0xD9A040}));
        x += letters + gap;
    }
}

} // namespace xito
