#include "games/phom/CardRemain.h"
#include "games/phom/rules/U9LaRule.h"
#include "stage/Motion.h"
#include "stage/Text.h"
#include "ui/AssetsLoader.h"

namespace phom {

using namespace std::chrono_literals;

namespace {

constexpr float wide = 89, high = 118, arrowTop = -52;

} // namespace

CardRemain::CardRemain() : top(addNew<cards::Card>("", cards::back, &U9LaRule::getCard)) {
    top->fit(wide, high);
    number->place(wide / 2 - 24, high / 2 - 24);
    arrow_mc->place(wide / 2 - 20, arrowTop);
    reLoadGUI();
    visible = false;
    setEnabled(false);
    offer(false);
}

void CardRemain::updateRemainCard(int left) {
    visible = left > 0;
    number->find<stage::Text>("txt")->setText(std::to_string(left));
}

void CardRemain::offer(bool mayDraw) {
    label->visible = mayDraw;
    if (isEnabled() != mayDraw) setEnabled(mayDraw);
    if (std::exchange(arrow_mc->visible, mayDraw) == mayDraw) return;
    top->choose(mayDraw);
    stage::stopMotions(arrow_mc);
    arrow_mc->y = arrowTop;
    if (mayDraw) {
        stage::sequence({stage::tween(arrow_mc, 400ms, {.y = arrowTop + 10}),
                         stage::tween(arrow_mc, 400ms, {.y = arrowTop})},
                        {.repeat = -1})
            ->play();
    }
}

void CardRemain::reLoadGUI() {
    auto picture = ui::AssetsLoader::getBitmapDataTextureOfAtlas("RutBai", atlasPhom.gameId, atlasPhom.name);
    label->drawing().clear();
    if (picture) label->drawing().image(picture, Point{(wide - picture->width()) / 2, high - 23});
}

} // namespace phom
