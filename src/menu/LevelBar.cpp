#include "menu/LevelBar.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"

namespace menu {

namespace {
constexpr float widest = 110, high = 12;
}

LevelBar::LevelBar() {
    touchable = childrenTouchable = false;
    ratio->place(44, 38);
    add(star = ui::DynamicAnimationManager::getAnimation("animation.menu.star"));
    star->place(44, 36);
    star->scaleX = star->scaleY = 0.82f;
    star->play(0);
}

void LevelBar::updateLevel(double lower, double point, double upper) {
    double percent = point >= upper ? 100 : std::floor((point - lower) * 100 / (upper - lower) + 0.5);
    double width = std::floor(std::clamp(widest * percent / 100, 1.0, double(widest)) + 0.5);
    ratio->drawing().clear();
    ratio->drawing().round({0, 0, static_cast<float>(width), high}, high / 2, {0xEFC36A});
    groove->find<stage::Text>("lbPoint")->setText(ui::Format::MobileCoinFormat(point));
}

} // namespace menu
