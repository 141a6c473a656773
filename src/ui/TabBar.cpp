#include "ui/TabBar.h"
#include "stage/Input.h"
#include "ui/Root.h"

namespace ui {

namespace {
constexpr float step = TabButton::WIDTH + 12;
} // namespace

void TabBar::addTab(const std::string& tabName, const std::string& texture) {
    int place = static_cast<int>(tabs.size());
    auto tab = addNew<TabButton>(tabName, texture);
    tab->x = static_cast<float>(place) * step;
    tab->on(stage::Pointer::click, this, [this, place] {
        Root::current().playSoundClick();
        onTap(place);
    });
    tabs.push_back(tab);
}

void TabBar::choose(int chosen) {
    for (int i = 0; auto& tab : tabs) tab->gotoAndStop(i++ == chosen ? TabButton::SELECTED : TabButton::IDLE);
}

void TabBar::pauseAnimation() {
    for (auto& tab : tabs) tab->pauseAnimation();
}

void TabBar::resumeAnimation() {
    for (auto& tab : tabs) tab->resumeAnimation();
}

} // namespace ui
