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
constexpr float largeWidth = 200, largeHeight = 154, smallWidth = 197, smallHeight = 170;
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

CompoBetBoard::CompoBetBoard() {
    addNew<stage::Clip>("PlayerBoardBG", "PlayerBoardBG")->touchable = false;
    for (auto [id, x, face] :
         {std::tuple{Doors::CHAN, 490.0f, BtnBet::ink}, {Doors::LE, 862.0f, BtnBet::red}}) {
        add(id, {.area = {x, 215, largeWidth, largeHeight},
                 .face = face,
                 .amountSize = 26,
                 .chips = {.foot = {largeWidth / 2, 92}, .spread = {64, 13}}});
    }
    float x = 369;
    for (int id : {Doors::BON_TRANG, Doors::BON_DO, Doors::BA_TRANG_MOT_DO, Doors::BA_DO_MOT_TRANG}) {
        auto door = add(id, {.area = {x, 384, smallWidth, smallHeight},
                             .amountSize = 20,
                             .chips = {.foot = {smallWidth / 2, 102}, .spread = {58, 16}}});
        int red = Doors::redFaces(id);
        door->write(std::to_string(red), {20, 11}, {.size = 34, .weight = 800});
        door->content->drawing().round({52, 16, 130, 40}, 20, 0x3B0E12);
        for (int i = 0; i < 4; ++i)
            coin(*door->content, "token", i < red, 25, {71.5f + 30.5f * static_cast<float>(i), 36});
        x += smallWidth + 9;
    }
    for (int id : {Doors::CHAN, Doors::LE}) {
        auto& door = *all[id];
        auto button = stage::make<BtnMuaCua>(-id, stage::Rect{door.x, door.y, largeWidth, largeHeight});
        button->onBuy = {this, [this](int sold) { onBuy(sold); }};
        ZVSprite::add(button);
        buying[id] = button;
    }
}

BtnBet* CompoBetBoard::add(int id, doors::Door::Look look) {
    look.radius = 14;
    look.amountBottom = 20;
    auto made = stage::make<BtnBet>(id, look);
    made->on(stage::Pointer::click, this, [this, id] { onBet(id); });
    ZVSprite::add(made);
    return (all[id] = made);
}

void CompoBetBoard::initialize() {
    for (auto [id, texture, caption] :
         {std::tuple{Doors::CHAN, "BtnCuocChanName", "buy-even"}, {Doors::LE, "BtnCuocLeName", "buy-odd"}}) {
        all[id]->label(texture, game, atlas, {largeWidth / 2, 32});
        buying[id]->setCaption(stage::Clip::caption(caption));
    }
}

void CompoBetBoard::setRule(const std::string& rules) {
    bool hasAll = base::split(rules, ",")[0] == "1";
    for (auto& [id, door] : all) door->visible = hasAll || Doors::isForSale(id);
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
    return getBtnBetByBetID(id);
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
