#include "games/betting/UserSeat_mc.h"
#include "stage/Motion.h"
#include "table/seat/CompoUserInfoPlay.h"
#include "ui/AssetsLoader.h"

namespace betting {

using namespace std::chrono_literals;

namespace {

constexpr float tagHeight = 36, tagOnCards = 24; // so much of it lies on their foot

} // namespace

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
    win->place(panel.x, panel.y);
    row->place(at.cards.x, at.cards.y);
    stake->place(at.stake.x - panel.x, at.stake.y - panel.y);
    stake->setSide(at.amount);
    isRight = at.isRight;
    drawBalloon();
    for (auto& each : {folded, result}) {
        if (each->visible) putAtFoot(*each);
    }
}

void UserSeat_mc::tag(stage::Sprite& target, const std::string& text, Tag tag) {
    target.removeAll();
    auto txt =
        target.addNew<stage::Text>("txt", text,
                                   stage::TextStyle{.size = 18,
                                                    .color = {tag == Tag::lost ? 0xFBF7EEu : 0x10233Au},
                                                    .weight = 800,
                                                    .align = stage::Align::center});
    txt->y = -txt->textHeight() / 2 - 1.5f; // Khmer signs hang low
    float width = txt->textWidth() + 32;
    auto fill = tag == Tag::lost   ? stage::Fill::down({0x2C557C}, {0x1F4265})
                : tag == Tag::open ? stage::Fill::down({0xFFFDF8}, {0xDDD5C5})
                                   : stage::Fill::down({0xF8DC9A}, {0xD9A040});
    target.drawing().clear();
    target.drawing().round({-width / 2, -tagHeight / 2, width, tagHeight}, tagHeight / 2, fill);
    target.visible = true;
}

// Across the foot of his cards, and no wider than they are.
void UserSeat_mc::putAtFoot(stage::Sprite& target) {
    target.scaleX = target.scaleY = 1;
    target.scaleX = target.scaleY = std::min(1.0f, (row->length() + 20) / std::max(1.0f, target.width()));
    float foot = row->y + (row->at(0) ? row->at(0)->scaleY * cards::Card::HEIGHT : 0);
    target.place(row->x + row->length() / 2, foot - tagOnCards + tagHeight / 2);
}

void UserSeat_mc::UpBo(const std::string& text) {
    if (folded->visible) return;
    row->coverAll();
    result->visible = false;
    tag(*folded, text);
    putAtFoot(*folded);
}

void UserSeat_mc::showHand(const std::string& name, Tag how) {
    if (name.empty() || hasFolded()) return;
    tag(*result, name, how);
    putAtFoot(*result);
}

// They rise. The winner's are in full light, with a gold edge; the rest is dimmed.
void UserSeat_mc::showMade(const std::vector<int>& cards, bool hasWon) {
    row->raise(cards);
    for (std::size_t i = 0; auto card = row->at(i); ++i) {
        bool isMade = std::ranges::count(cards, card->id) > 0;
        card->choose(isMade && hasWon);
        if (isMade && hasWon) continue;
        card->cover();
        if (isMade) card->child("coverSprite")->alpha = 0.55f;
    }
}

void UserSeat_mc::judge(bool hasWon) {
    if (hasFolded()) return;
    row->coverAll(!hasWon);
    if (auto name = result->find<stage::Text>("txt"); name && result->visible)
        showHand(std::string(name->text()), hasWon ? Tag::won : Tag::lost);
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

void UserSeat_mc::showWin() {
    constexpr float wide = table::CompoUserInfoPlay::WIDTH, high = table::CompoUserInfoPlay::HEIGHT;
    win->removeAll();
    win->drawing().clear();
    win->drawing().round({0, 0, wide, high}, 14, {0, 0.0f}, {4, {0xEFC36A}});
    auto ribbon = win->addNew<stage::Sprite>("ribbon");
    ui::AssetsLoader::drawTextureOfAtlas("WinEffect", *ribbon, atlas.gameId, atlas.name);
    ribbon->place((wide - ribbon->width()) / 2, 88);
    win->visible = true;
    if (auto old = child("lightEffect")) old->removeFromParent();
    auto light = stage::make<stage::Clip>("LightEffect");
    light->name = "lightEffect";
    light->place((wide - light->width()) / 2, (high - light->height()) / 2);
    light->alpha = 0;
    add(light, 0);
    animate(light, 300ms, {.alpha = 1});
}

void UserSeat_mc::putMarksOn(stage::Sprite& layer) {
    layer.add(groupCoin_mc);
    layer.add(win);
}

void UserSeat_mc::clearPicture() {
    setPot(0);
    win->visible = false;
    if (auto light = child("lightEffect")) light->removeFromParent();
}

void UserSeat_mc::newRound() {
    stake->show(0, 1);
    setStatusText("");
}

} // namespace betting
