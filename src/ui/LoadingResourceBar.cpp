#include "ui/LoadingResourceBar.h"
#include "stage/Motion.h"

namespace ui {

using namespace std::chrono_literals;

namespace {
constexpr float way = 610, barWidth = 710, shortest = 15;
}

LoadingResourceBar::LoadingResourceBar() {
    touchable = childrenTouchable = false;
    reset();
}

void LoadingResourceBar::write(double percent) {
    if (lbRatio) lbRatio->setText(std::to_string(std::lround(percent)) + "%");
}

void LoadingResourceBar::reset() {
    write(0);
    if (ratioMC) ratioMC->x = 0;
    if (maskBar) maskBar->setWidth(shortest);
}

void LoadingResourceBar::updateRatioProgressBar(double percent) {
    write(percent);
    auto share = static_cast<float>(percent / 100);
    if (ratioMC) stage::animate(ratioMC, 500ms, {.x = std::clamp(way * share, 0.0f, way)});
    if (maskBar) stage::animate(maskBar, 500ms, {.width = std::clamp(barWidth * share, shortest, barWidth)});
}

} // namespace ui
