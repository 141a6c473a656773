#include "games/doors/Door.h"
#include "stage/Clip.h"
#include "stage/Effects.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"

namespace doors {

using stage::Color;
using stage::Fill;

namespace {

constexpr Color dark{0x34080C}, darker{0x7C1618}, gold{0xEFC36A}, pearl{0xFBF7EE};

struct Surface {
    Color side, top, bottom;
};
constexpr Surface empty{{0x26080C}, {0x6C1B1E}, {0x561417}}, taken{{0x26080C}, {0x8E2527}, {0x711B1E}},
    redFace{{0x4E0C10}, {0xD63C33}, {0xB9282A}}, inkFace{{0x0A1728}, {0x2C557C}, {0x1F4265}},
    lit{{0x7A4F14}, {0xF8DC9A}, {0xD9A040}};

} // namespace

Door::Door(int id, const Look& look) : id(id), look(look) {
    name = "cuoc_" + std::to_string(id);
    place(look.area.x, look.area.y);
    amount = addNew<stage::Text>(
        "txtCoin", "",
        stage::TextStyle{
            .size = look.amountSize, .color = {0xF8DC9A}, .weight = 800, .align = stage::Align::center});
    float edge = look.area.width > 140 ? 10 : 3; // large doors have room beside their frame
    this->look.amountLeft = std::max(look.amountLeft, edge);
    amount->setField(look.area.width - this->look.amountLeft - edge, stage::Overflow::shrink);
    amount->place(this->look.amountLeft, look.area.height - look.amountBottom - look.amountSize * 1.3f);
    Door::showState();
}

stage::Text* Door::write(const std::string& text, Point at, stage::TextStyle style) {
    auto made = content->addNew<stage::Text>("txt", text, style);
    made->place(at.x, at.y);
    texts.emplace_back(made, style.color);
    return made;
}

void Door::label(const std::string& texture, const std::string& game, const std::string& atlas, Point middle,
                 float size) {
    std::erase_if(labels, [&](auto& each) {
        bool isOld = each->name == texture;
        if (isOld) each->removeFromParent();
        return isOld;
    });
    auto made = content->addNew<stage::Sprite>(texture);
    ui::AssetsLoader::drawTextureOfAtlas(texture, *made, game, atlas);
    made->scaleX = made->scaleY = size;
    made->place(middle.x - made->width() / 2, middle.y - made->height() / 2);
    labels.push_back(made);
}

PhinhAnimationHandler::Place Door::chips() const {
    auto place = look.chips;
    place.foot = place.foot + Point{x, y};
    return place;
}

void Door::setTotal(double coins) {
    totalBet = coins;
    write(coins);
    showState();
}

// From ten million on it is short where all its digits would be too small to read.
void Door::write(double coins) {
    constexpr double million = 1e6, billion = 1e9;
    constexpr float smallest = 16;
    amount->setText(coins > 0 ? ui::Format::MobileCoinFormat(coins) : "");
    if (coins < 10 * million) return;
    float room = amount->width();
    amount->setField(0);
    bool fits = amount->textWidth() * smallest <= room * look.amountSize;
    amount->setField(room, stage::Overflow::shrink);
    if (fits) return;
    bool isLong = coins >= 10 * billion;
    amount->setText(
        ui::StringUtils::formatString(stage::Clip::caption(isLong ? "short-billions" : "short-millions"),
                                      {ui::Format::MobileCoinFormat(coins / (isLong ? billion : million))}));
}

void Door::addMine(double coins) {
    myBet = std::max(myBet + coins, 0.0);
    showState();
}

void Door::setHit(bool isOn) {
    hit = isOn;
    for (auto& [text, color] : texts) text->setColor(!isOn ? color : text->style().size > 16 ? dark : darker);
    for (auto& each : labels)
        each->setEffects(isOn ? std::optional(stage::Effects{.tint = dark}) : std::nullopt);
    amount->setColor(isOn ? darker : Color{0xF8DC9A});
    showState();
}

void Door::reset() {
    myBet = 0;
    setHit(false);
    setTotal(0);
}

void Door::showState() {
    auto& face = hit                ? lit
                 : look.face == red ? redFace
                 : look.face == ink ? inkFace
                 : totalBet > 0     ? taken
                                    : empty;
    float width = look.area.width, height = look.area.height, radius = look.radius;
    bool isPressed = state() == pressed;
    drawing().clear();
    drawing().round({0, 0, width, height}, radius, face.side);
    stage::Rect top{0, isPressed ? 2.0f : 0.0f, width, height - 3};
    drawing().round(top, radius, Fill::down(face.top, face.bottom));
    if (state() == over) drawing().round(top, radius, Color{0xFFFFFF, 0.1f});
    if (myBet > 0) {
        drawing().round({top.x + 1.5f, top.y + 1.5f, width - 3, top.height - 3}, radius - 1,
                        Color{0xFFFFFF, 0}, {3, hit ? pearl : gold});
    }
}

} // namespace doors
