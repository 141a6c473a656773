#include "games/betting/ChipHeap.h"
#include "stage/Clip.h"
#include "ui/Format.h"
#include <cmath>

namespace betting {

namespace {

constexpr int faces[]{100, 50, 10, 5, 1};
constexpr float chipWidth = 38, chipHeight = 22, thickness = 5.5f;
constexpr int highest = 8; // chips of a stack
// Where the first stacks stand: the one in the middle before the others.
constexpr Point feet[]{{0, 0}, {-30, -6}, {30, -6}, {-16, -14}, {16, -14}, {46, -14}, {-46, -14}};

} // namespace

std::vector<Chips> chipsFor(double amount, double bet, int most) {
    std::vector<Chips> chips;
    if (!(bet > 0) || !(amount > 0)) return chips;
    double left = std::max(amount, bet);
    for (int face : faces) {
        double worth = face * bet, whole = std::floor(left / worth);
        if (whole < 1) continue;
        left -= whole * worth;
        chips.push_back({face, static_cast<int>(std::min<double>(whole, most))});
    }
    return chips;
}

Ref<stage::Node> chip(int face) {
    auto made = stage::make<stage::Sprite>();
    auto picture = stage::Clip::picture("StackedChips", "chip-" + std::to_string(face));
    made->drawing().image(picture, {-chipWidth / 2, -chipHeight / 2, chipWidth, chipHeight});
    made->touchable = false;
    return made;
}

ChipHeap::ChipHeap(Label side) : side(side) {
    touchable = childrenTouchable = visible = false;
    txt = pill->addNew<stage::Text>(
        "txt", "",
        stage::TextStyle{.size = 20, .color = {0xF8DC9A}, .weight = 800, .align = stage::Align::center});
}

void ChipHeap::show(double value, double bet) {
    if (value == coins) return;
    coins = value;
    visible = coins > 0;
    stacks->removeAll();
    if (!visible) return;
    struct Stack {
        int face, count;
    };
    std::vector<Stack> columns;
    for (auto& [face, count] : chipsFor(coins, bet, 2 * highest)) {
        for (int left = count; left > 0 && columns.size() < std::size(feet); left -= highest)
            columns.push_back({face, std::min(left, highest)});
    }
    float left = 0, right = 0;
    // What stands further back is drawn first.
    for (std::size_t i = columns.size(); i-- > 0;) {
        left = std::min(left, feet[i].x);
        right = std::max(right, feet[i].x);
        for (int level = 0; level < columns[i].count; ++level) {
            auto each = chip(columns[i].face);
            each->place(feet[i].x, feet[i].y - chipHeight / 2 - thickness * static_cast<float>(level));
            stacks->add(each);
        }
    }
    stacks->x = -(left + right) / 2;
    txt->setText(ui::Format::MobileCoinFormat(coins));
    layAmount();
}

void ChipHeap::setSide(Label value) {
    side = value;
    layAmount();
}

void ChipHeap::setNumber(int pot) {
    if (std::exchange(number, pot) != pot) layAmount();
}

void ChipHeap::layAmount() {
    constexpr float height = 32, gap = 12;
    if (!visible) return;
    if (auto disc = pill->child("number")) disc->removeFromParent();
    float width = txt->textWidth() + 28, reach = stacks->width() / 2 + gap;
    Point middle = side == below  ? Point{0, 30 - height / 2 + 14}
                   : side == left ? Point{-reach - width / 2, -14}
                                  : Point{reach + width / 2, -14};
    pill->place(middle.x, middle.y);
    pill->drawing().clear();
    pill->drawing().round({-width / 2, -height / 2, width, height}, height / 2, {0x12060A, 0.82f});
    txt->y = -txt->textHeight() / 2;
    if (number == 0) return;
    auto disc = pill->addNew<stage::Sprite>("number");
    drawPotNumber(*disc, number);
    disc->place(-width / 2 - 16, 0);
}

void drawPotNumber(stage::Sprite& disc, int pot) {
    disc.removeAll();
    disc.drawing().clear();
    disc.visible = pot > 0;
    if (!disc.visible) return;
    disc.drawing().circle({0, 0}, 13, 0x7C1618, {2, {0xD9A040}});
    auto text =
        disc.addNew<stage::Text>("txt", std::to_string(pot),
                                 stage::TextStyle{.size = 16, .weight = 800, .align = stage::Align::center});
    text->y = -text->textHeight() / 2;
}

} // namespace betting
