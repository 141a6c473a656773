#include "games/phom/CardRemain.h"
#include "games/phom/rules/U9LaRule.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"

namespace phom {

namespace {

constexpr float wide = 89, high = 118;

} // namespace

CardRemain::CardRemain() : top(addNew<cards::Card>("", cards::back, &U9LaRule::getCard)) {
    top->fit(wide, high);
    number->place(wide / 2 - 24, high / 2 - 24);
    arrow_mc->place(wide / 2 - 20, -52);
    auto picture = ui::AssetsLoader::getBitmapDataTextureOfAtlas("RutBai", atlasPhom.gameId, atlasPhom.name);
    if (picture) label->drawing().image(picture, Point{(wide - picture->width()) / 2, high - 23});
    visible = false;
    setEnabled(false);
    offer(false);
}

void CardRemain::updateRemainCard(int left) {
    visible = number->visible = left > 0;
    number->find<stage::Text>("txt")->setText(std::to_string(left));
}

void CardRemain::offer(bool mayDraw) {
    label->visible = mayDraw;
    if (mayDraw) visible = true; // whatever was counted
    if (isEnabled() != mayDraw) setEnabled(mayDraw);
    if (arrow_mc->visible == mayDraw) return;
    arrow_mc->show(mayDraw);
    top->choose(mayDraw);
}

} // namespace phom
