/*
 * Flies three coins along a curve and reports when the last has landed. show() starts one motion
 * per coin, land() counts the ends, and the last end closes the overlay through hide() before
 * onLanded is called. hide() from outside stops the coins, so onLanded then stays silent.
 */
#include "menu/rewards/CoinEffectContainer.h"
#include "stage/Motion.h"

namespace menu {

using namespace std::chrono_literals;

CoinEffectContainer::CoinEffectContainer() {
    touchable = childrenTouchable = visible = false;
    for (int i = 0; i < 3; ++i) {
        coins.push_back(addNew<stage::Clip>("coin" + std::to_string(i), "CoinRotationEffect"));
        coins.back()->visible = false;
    }
}

// They swing towards the left edge before they rise.
void CoinEffectContainer::show(stage::Point from, stage::Point to) {
    visible = true;
    countFinish = 0;
    raise(OPENED, true);
    float half = coins[0]->width() / 2;
    from = {from.x - half, from.y - half};
    float late = 0;
    for (auto& coin : coins) {
        coin->place(from.x + late, from.y);
        late += 100;
        coin->visible = true;
        coin->gotoAndPlay(1);
        // One second plus a random share, so that the coins don't land together.
        auto time = 1s + std::chrono::duration_cast<base::Time>(
                             std::chrono::duration<double>(base::Loop::current().random.unit()));
        stage::animate(coin, time,
                       {.x = to.x - half, .y = to.y - half, .through = {from, {from.x * 2 / 3, from.y}}},
                       {.onEnd = {this, [this, coin = coin.get()] { land(coin); }}});
    }
}

void CoinEffectContainer::land(stage::Clip* coin) {
    coin->visible = false;
    coin->gotoAndStop(1);
    if (++countFinish < static_cast<int>(coins.size())) return;
    hide();
    onLanded();
}

void CoinEffectContainer::hide() {
    for (auto& coin : coins) {
        stage::stopMotions(coin);
        coin->gotoAndStop(1);
    }
    // Only a visible overlay raises CLOSED, so a second hide() raises nothing.
    if (std::exchange(visible, false)) raise(CLOSED, true);
}

} // namespace menu
