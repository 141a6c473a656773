#include "games/betting/UserSeat_mc.h"
#include "stage/Motion.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/AssetsLoader.h"

namespace betting {

using namespace std::chrono_literals;

UserSeat_mc::UserSeat_mc(const Atlas& atlas, cards::Face face, cards::CardRow::Form form)
    : row(addNew<cards::CardRow>("BoxCards_mc", face, form)), atlas(atlas) {
    touchable = childrenTouchable = false;
    bringToFront(row);
    for (auto& each : {folded, result, win, groupCoin_mc, balloon}) {
        each->visible = false;
        bringToFront(each);
    }
}

void UserSeat_mc::alignUI(Point panel, const Place& at) {
    place(panel.x, panel.y);
    groupCoin_mc->place(panel.x + 18, panel.y + 103);
    row->place(at.cards.x, at.cards.y);
    stake->place(at.stake.x - panel.x, at.stake.y - panel.y);
    stake->setSide(at.amount);
    isRight = at.isRight;
    drawBalloon();
    if (folded->visible) folded->place(row->x + row->length() / 2, row->y + row->height() * 0.72f);
}

void UserSeat_mc::tag(stage::Sprite& target, const std::string& text) {
    constexpr float height = 34;
    target.removeAll();
    auto txt = target.addNew<stage::Text>(
        "txt", text, stage::TextStyle{.size = 16, .weight = 800, .align = stage::Align::center});
    txt->y = -txt->textHeight() / 2;
    float width = txt->textWidth() + 32;
    target.drawing().clear();
    target.drawing().round({-width / 2, -height / 2, width, height}, height / 2,
                           stage::Fill::down({0x2C557C}, {0x1F4265}));
    target.visible = true;
}

void UserSeat_mc::UpBo(const std::string& text) {
    if (folded->visible) return;
    row->coverAll();
    tag(*folded, text);
    folded->scaleX = folded->scaleY = 1;
    folded->scaleX = folded->scaleY = std::min(1.0f, (row->length() + 20) / folded->width());
    folded->place(row->x + row->length() / 2, row->y + row->height() * 0.72f);
}

// --- What he did last: a balloon above the cards, with its tail towards the panel.

void UserSeat_mc::setStatusText(const std::string& text) {
    action = text;
    action.empty() ? moment.stop() : moment.restart();
    drawBalloon();
}

void UserSeat_mc::drawBalloon() {
    balloon->visible = !action.empty();
    balloon->removeAll();
    balloon->drawing().clear();
    if (action.empty()) return;
    constexpr float height = 38, tail = 10;
    auto txt = balloon->addNew<stage::Text>(
        "action", action,
        stage::TextStyle{.size = 18, .color = {0x10233A}, .weight = 800, .align = stage::Align::center});
    float width = txt->textWidth() + 32, way = isRight ? -1.0f : 1.0f;
    float foot = (isRight ? 0 : table::CompoUserInfoPlay::WIDTH) + way * tail; // beside the panel
    float middle = foot + way * width / 2;
    txt->place(middle, (height - txt->textHeight()) / 2);
    auto& drawing = balloon->drawing();
    drawing.polygon(
        {{foot + way, height / 2 - 8}, {foot + way, height / 2 + 8}, {foot - way * tail, height / 2}},
        0xFBF7EE);
    drawing.round({middle - width / 2, 0, width, height}, 14, 0xFBF7EE);
    balloon->place(0, row->y - height - 8);
}

// --- The end of a match.

void UserSeat_mc::showResult(const std::string& texture) {
    result->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas(texture, *result, atlas.gameId, atlas.name);
    result->visible = true;
    result->scaleX = result->scaleY = std::min(1.0f, (row->length() + 20) / std::max(1.0f, result->width()));
    result->place(row->x + (row->length() - result->width()) / 2,
                  row->y + row->ownBounds().bottom() - result->height() - 4); // also of raised cards
}

void UserSeat_mc::showWin() {
    win->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas("WinEffect", *win, atlas.gameId, atlas.name);
    win->visible = true;
    float wide = win->width();
    win->scaleX = win->scaleY = 1.2f;
    win->place(x + (table::CompoUserInfoPlay::WIDTH - wide * 1.2f) / 2, y + 76);
    animate(win, 200ms, {.x = x + (table::CompoUserInfoPlay::WIDTH - wide) / 2, .scaleX = 1, .scaleY = 1});
}

void UserSeat_mc::putMarksOn(stage::Sprite& layer) {
    layer.add(groupCoin_mc);
    layer.add(win);
}

void UserSeat_mc::newRound() {
    stake->show(0, 1);
    setStatusText("");
}

} // namespace betting
