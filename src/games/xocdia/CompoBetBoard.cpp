#include "games/xocdia/CompoBetBoard.h"
#include "base/Text.h"
#include "games/xocdia/rules/GameConstants.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "stage/Picture.h"

namespace xocdia {

using Doors = GameConstants;

namespace {
constexpr const char *game = "209", *atlas = "atlasXocDia";
constexpr float smallWidth = 197, smallHeight = 170;

// Even and odd, beside four other doors or alone.
struct Form {
    float even, odd, top, width, height; // their places
    float amountSize, amountBottom, radius;
    doors::PhinhAnimationHandler::Place chips;
    float nameMiddle, nameSize;
    float buyTop; // of the button on a sold door
    doors::PhinhAnimationHandler::Place bought;
};
constexpr Form beside{.even = 490,
                      .odd = 862,
                      .top = 215,
                      .width = 200,
                      .height = 154,
                      .amountSize = 26,
                      .amountBottom = 20,
                      .radius = 14,
                      .chips = {.foot = {100, 92}, .spread = {64, 13}},
                      .nameMiddle = 32,
                      .nameSize = 1,
                      .buyTop = 82,
                      .bought = {.foot = {100, 72}, .width = 24, .spread = {60, 5}}},
    alone{.even = 396,
          .odd = 892,
          .top = 244,
          .width = 264,
          .height = 308,
          .amountSize = 34,
          .amountBottom = 30,
          .radius = 18,
          .chips = {.foot = {132, 190}, .width = 36, .spread = {98, 38}},
          .nameMiddle = 43,
          .nameSize = 1.4f,
          .buyTop = 222,
          .bought = {.foot = {132, 180}, .width = 36, .spread = {98, 30}}};
// Under the name of a door that stands alone: what wins on it.
void showResults(doors::Door& door, float middle) {
    constexpr float width = 74, gap = 6, top = 84, height = 26;
    auto lotus = door.content->addNew<stage::Clip>("lotus", "DoorLotus");
    lotus->place(middle - lotus->width() / 2, 128);
    std::vector<int> results;
    for (int each = Doors::FOUR_WHITE; each <= Doors::FOUR_RED; ++each) {
        if (Doors::winners(each).contains(door.id)) results.push_back(each);
    }
    auto count = static_cast<float>(results.size());
    float x = middle - (count * (width + gap) - gap) / 2;
    for (int red : results) {
        door.content->drawing().round({x, top, width, height}, height / 2, {0x06101D, 0.5f});
        for (int i = 0; i < 4; ++i)
            coin(*door.content, "token", i < red, 13.2f,
                 {x + 13 + 16 * static_cast<float>(i), top + height / 2});
        x += width + gap;
    }
}

} // namespace

Ref<stage::Picture> coin(stage::Sprite& on, const std::string& kind, bool isRed, float size,
                         stage::Point middle) {
    auto made =
        on.addNew<stage::Picture>("coin", stage::Clip::picture("Beads", kind + (isRed ? "-red" : "-white")));
    made->touchable = false;
    made->scaleX = made->scaleY = size / made->width();
    made->place(middle.x - size / 2, middle.y - made->height() / 2);
    return made;
}

CompoBetBoard::CompoBetBoard() { lay(); }

void CompoBetBoard::lay() {
    removeAll();
    auto table = addNew<stage::Clip>("PlayerBoardBG", "PlayerBoardBG");
    table->touchable = false;
    table->find("lotuses")->visible = isWhole; // they would lie half under the doors
    for (int id : {Doors::CHAN, Doors::LE}) layLarge(id);
    float x = 369;
    for (int id : {Doors::BON_TRANG, Doors::BON_DO, Doors::BA_TRANG_MOT_DO, Doors::BA_DO_MOT_TRANG}) {
        laySmall(id, x);
        x += smallWidth + 9;
    }
}

void CompoBetBoard::laySmall(int id, float x) {
    auto door = add(id, {.area = {x, 384, smallWidth, smallHeight},
                         .amountSize = 20,
                         .amountBottom = 20,
                         .radius = 14,
                         .chips = {.foot = {smallWidth / 2, 102}, .spread = {58, 16}}});
    door->visible = isWhole;
    int red = Doors::redFaces(id);
    door->write(std::to_string(red), {20, 11}, {.size = 34, .weight = 800});
    door->content->drawing().round({52, 16, 130, 40}, 20, 0x3B0E12);
    for (int i = 0; i < 4; ++i)
        coin(*door->content, "token", i < red, 25, {71.5f + 30.5f * static_cast<float>(i), 36});
}

void CompoBetBoard::layLarge(int id) {
    auto& form = isWhole ? beside : alone;
    bool isEven = id == Doors::CHAN;
    stage::Rect area{isEven ? form.even : form.odd, form.top, form.width, form.height};
    auto door = add(id, {.area = area,
                         .face = isEven ? BtnBet::ink : BtnBet::red,
                         .amountSize = form.amountSize,
                         .amountBottom = form.amountBottom,
                         .radius = form.radius,
                         .chips = form.chips});
    if (!isWhole) showResults(*door, form.width / 2);
    auto bought = form.bought;
    bought.foot = bought.foot + stage::Point{area.x, area.y};
    auto button = stage::make<BtnMuaCua>(-id, area, form.buyTop, bought);
    button->onBuy = {this, [this](int sold) { onBuy(sold); }};
    ZVSprite::add(button);
    buying[id] = button;
}

BtnBet* CompoBetBoard::add(int id, doors::Door::Look look) {
    auto made = stage::make<BtnBet>(id, look);
    made->on(stage::Pointer::click, this, [this, id] { onBet(id); });
    ZVSprite::add(made);
    return (all[id] = made);
}

void CompoBetBoard::initialize() {
    auto& form = isWhole ? beside : alone;
    for (auto [id, texture, caption] :
         {std::tuple{Doors::CHAN, "BtnCuocChanName", "buy-even"}, {Doors::LE, "BtnCuocLeName", "buy-odd"}}) {
        all[id]->label(texture, game, atlas, {form.width / 2, form.nameMiddle}, form.nameSize);
        buying[id]->setCaption(stage::Clip::caption(caption));
    }
}

void CompoBetBoard::setRule(const std::string& rules) {
    bool hasSix = base::split(rules, ",")[0] == "1";
    if (std::exchange(isWhole, hasSix) == hasSix) return;
    lay();
    initialize();
}

BtnBet* CompoBetBoard::getBtnBetByBetID(int id) const {
    auto found = all.find(id);
    return found == all.end() ? nullptr : found->second.get();
}

BtnMuaCua* CompoBetBoard::buyButton(int soldDoor) const {
    auto found = buying.find(soldDoor);
    return found == buying.end() ? nullptr : found->second.get();
}

doors::BetPlace* CompoBetBoard::place(int id) const {
    if (auto button = buyButton(-id)) return button;
    auto door = getBtnBetByBetID(id);
    return door && door->visible ? door : nullptr;
}

void CompoBetBoard::reset() {
    for (auto& [id, door] : all) door->reset();
    for (auto& [id, button] : buying) button->hide();
}

void CompoBetBoard::showHighLine(int result) {
    for (int id : Doors::winners(result)) all[id]->blink();
}

void CompoBetBoard::showLosers(int result) {
    auto won = Doors::winners(result);
    for (auto& [id, door] : all) {
        if (!won.contains(id)) door->setLost();
    }
}

} // namespace xocdia
