#include "ui/Choices.h"
#include "stage/Input.h"
#include "ui/Root.h"

namespace ui {

namespace {
constexpr float edge = 4, side = 24; // around the key, and around a word
constexpr stage::Color onPearl{0x10233A}, pearl{0xFBF7EE};
} // namespace

void Choices::show(const std::vector<Choice>& all, float width, bool isWhole) {
    removeAll();
    parts.clear();
    auto well = addNew<stage::Clip>("well", "Well");
    key = addNew<stage::Clip>("key", "PearlButton");
    float wanted = 0;
    for (auto& each : all) wanted += parts.emplace_back(made(each)).width;
    float room = width - 2 * edge, share = isWhole || wanted > room ? room / wanted : 1, x = edge;
    for (auto& part : parts) {
        part.width *= share;
        part.area->x = x;
        part.area->drawing().rect({0, 0, part.width, high}, {0, 0.0f});
        part.text->setField(part.width - side / 2, stage::Overflow::shrink);
        part.text->place(side / 4, high / 2 + letters * 0.36f - part.text->baseline());
        x += part.width;
    }
    groove = x + edge;
    well->fit(groove, high);
    choose(0);
}

Choices::Part Choices::made(const Choice& choice) {
    auto area = addNew<stage::Sprite>(choice.name);
    area->childrenTouchable = false;
    area->on(stage::Pointer::click, this, [this, value = choice.value] {
        Root::current().playSoundClick();
        onChoose(value);
    });
    auto text = area->addNew<stage::Text>(
        "lb", choice.text, stage::TextStyle{.size = letters, .weight = 800, .align = stage::Align::center});
    return {choice.value, area, text, text->textWidth() + 2 * side};
}

void Choices::choose(int value) {
    key->visible = false;
    for (auto& part : parts) {
        bool isChosen = part.value == value;
        part.area->touchable = part.area->hand = !isChosen;
        auto style = part.text->style();
        style.weight = isChosen ? 800 : 600;
        style.color = isChosen ? onPearl : pearl;
        part.text->setStyle(style);
        if (!isChosen) continue;
        key->visible = true;
        key->fit(part.width, high - 2 * edge - 3);
        key->place(part.area->x, edge);
    }
}

} // namespace ui
