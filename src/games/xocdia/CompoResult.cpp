#include "games/xocdia/CompoResult.h"
#include "games/xocdia/CompoBetBoard.h"
#include "games/xocdia/rules/GameConstants.h"
#include "stage/Clip.h"
#include "stage/Picture.h"

namespace xocdia {

namespace {

constexpr float wide = 164, high = 433;
constexpr int columns = 4, lines = 7;
constexpr stage::Color pearl{0xFBF7EE}, red{0xF08D7C};

stage::Point cell(int i) {
    return {wide / 2 + (static_cast<float>(i % columns) - 1.5f) * 36,
            105 + static_cast<float>(i / columns) * 49.2f};
}

} // namespace

CompoResult::CompoResult() {
    touchable = childrenTouchable = false;
    addNew<stage::Clip>("panel", "Panel")->fit(wide, high);
    auto well = addNew<stage::Sprite>("well");
    well->drawing().round({8, 78, wide - 16, high - 86}, 10, 0x06101D);
    well->drawing().round({wide / 2 - 1, 18, 2, 46}, 1, 0x315A80);
    for (int i = 0; i < columns * lines; ++i) well->drawing().circle(cell(i), 4, 0x17314E);
    auto text = [this](const char* name, float middle, float y, float size, stage::Color color) {
        auto made = addNew<stage::Text>(
            name, "",
            stage::TextStyle{.size = size, .color = color, .weight = 800, .align = stage::Align::center});
        made->setField(70, stage::Overflow::shrink);
        made->place(middle - 35, y);
        return made;
    };
    textFieldChan = text("textFieldChan", wide * 0.27f, 10, 20, pearl);
    textFieldLe = text("textFieldLe", wide * 0.73f, 10, 20, red);
    nChan = text("nChan", wide * 0.27f, 35, 26, pearl);
    nLe = text("nLe", wide * 0.73f, 35, 26, red);
    beads = addNew<stage::Sprite>("beads");
    clearAllResult();
}

void CompoResult::setCaptions(const std::string& even, const std::string& odd) {
    textFieldChan->setText(even);
    textFieldLe->setText(odd);
}

void CompoResult::updateResult(int result) {
    if (!GameConstants::isResult(result)) return;
    if (results.size() == columns * lines) clearAllResult();
    if (auto ring = beads->child("newest")) ring->removeFromParent();
    auto middle = cell(static_cast<int>(results.size()));
    results.push_back(result);
    bool isEven = GameConstants::isEven(result);
    coin(*beads, "bead", !isEven, 31, {middle.x, middle.y + 1});
    auto number = beads->addNew<stage::Text>("txt", std::to_string(result),
                                             stage::TextStyle{.size = 20,
                                                              .color = {isEven ? 0x10233Au : 0xFBF7EEu},
                                                              .weight = 800,
                                                              .align = stage::Align::center});
    number->place(middle.x, middle.y - number->textHeight() / 2);
    beads->addNew<stage::Sprite>("newest")->drawing().ring({middle.x, middle.y + 1}, 18, 21, 0, 360,
                                                           0xEFC36A);
    showCounts();
}

void CompoResult::clearAllResult() {
    results.clear();
    beads->removeAll();
    showCounts();
}

void CompoResult::showCounts() {
    auto even = std::ranges::count_if(results, GameConstants::isEven);
    nChan->setText(std::to_string(even));
    nLe->setText(std::to_string(static_cast<std::ptrdiff_t>(results.size()) - even));
}

} // namespace xocdia
