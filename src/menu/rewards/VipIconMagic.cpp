#include "menu/rewards/VipIconMagic.h"
#include "stage/Motion.h"
#include "ui/DynamicAnimationManager.h"

namespace menu {

using namespace std::chrono_literals;

namespace {
constexpr float scale = VipIconMagic::SIDE / 104; // of a badge as it is drawn
} // namespace

VipIconMagic::VipIconMagic() {
    touchable = childrenTouchable = false;
    add(magic = ui::DynamicAnimationManager::getAnimation("animation.vip.magic"));
    magic->place(SIDE / 2, SIDE / 2);
    magic->on(stage::Skeleton::completed, this, [this] { magic->visible = false; });
    show(0);
}

void VipIconMagic::show(int level) {
    stop();
    current->show(level + 1);
    current->scaleX = current->scaleY = scale;
    current->alpha = 1;
    next->visible = false;
}

void VipIconMagic::playMagic(int level) {
    magic->visible = true;
    magic->setTimeScale(1);
    magic->play(0, false);
    next->show(level + 1);
    next->visible = true;
    next->alpha = next->scaleX = next->scaleY = 0;
    next->place(SIDE / 2, SIDE / 2);
    stage::animate(current, 800ms, {.alpha = 0});
    stage::animate(next, 1s, {.x = 0, .y = 0, .scaleX = scale, .scaleY = scale, .alpha = 1});
}

void VipIconMagic::stop() {
    stage::stopMotions(current);
    stage::stopMotions(next);
    magic->setTimeScale(0);
    magic->visible = false;
}

} // namespace menu
