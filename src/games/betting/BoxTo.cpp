#include "games/betting/BoxTo.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "ui/Root.h"

namespace betting {

using namespace std::chrono_literals;

namespace {

constexpr float below = 70; // how far down it comes from
constexpr base::Time slide = 300ms;

} // namespace

BoxTo::BoxTo(const Atlas& atlas) : atlas(atlas) { visible = childrenTouchable = false; }

Ref<ui::TextureButton> BoxTo::button(stage::Sprite* to, const std::string& name, const std::string& texture,
                                     Point place, base::Call<> onClick) {
    auto made = to->addNew<ui::TextureButton>(name, texture, atlas.gameId, atlas.name);
    made->place(place.x, place.y);
    made->on(stage::Pointer::click, this, [onClick = std::move(onClick)] {
        ui::Root::current().playSoundClick();
        onClick();
    });
    return made;
}

void BoxTo::showTo() {
    btnUpBo->visible = btnTheo->visible = false;
    btnNhuongTo->visible = true;
    MoveIn();
}

void BoxTo::showTheo(double toCall) {
    btnUpBo->visible = btnTheo->visible = true;
    btnNhuongTo->visible = false;
    showToCall(toCall);
    MoveIn();
}

void BoxTo::MoveIn() {
    if (std::exchange(isShow, true)) return;
    visible = true;
    y = below;
    alpha = 0;
    animate(this, slide, {.y = 0, .alpha = 1});
    childrenTouchable = !justGone.isRunning();
}

void BoxTo::MoveOut() {
    if (!std::exchange(isShow, false)) return;
    // The second tap of two is meant neither for this offer nor for the next one, which has a fold where this
    // one has a check.
    childrenTouchable = false;
    justGone.restart();
    animate(this, slide, {.y = below, .alpha = 0}, {.onEnd = {this, [this] { visible = isShow; }}});
}

} // namespace betting
