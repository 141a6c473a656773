#include "menu/DroppingRows.h"
#include "stage/Motion.h"

namespace menu {

namespace {
constexpr auto period = 5s;
constexpr float before = -55, after = 60; // where a row is out of the window
} // namespace

DroppingRows::DroppingRows(float width, float height) {
    setClip(stage::Rect{0, 0, width, height});
    drawing().rect({0, 0, width, height}, {0, 0.0f});
}

void DroppingRows::setRows(std::vector<Ref<stage::Sprite>> fresh) {
    removeAllChild();
    rows = std::move(fresh);
    current = 0;
    for (auto& row : rows) {
        row->visible = row == rows[0];
        add(row);
    }
    lastDrop = base::Loop::current().now();
    if (isActive) enable();
}

void DroppingRows::enable() {
    isActive = true;
    timer.stop();
    if (rows.size() < 2) return;
    timer.restart(std::clamp<base::Time>(period - (base::Loop::current().now() - lastDrop), 1ms, period));
}

void DroppingRows::disable() {
    isActive = false;
    timer.stop();
    stage::finishMotions(this);
}

void DroppingRows::rotate() {
    lastDrop = base::Loop::current().now();
    timer.restart(period);
    auto last = rows[current];
    current = (current + 1) % rows.size();
    auto next = rows[current];
    next->visible = true;
    next->y = before;
    stage::animate(next, 500ms, {.y = 0}, {.ease = stage::Ease::bounceOut()});
    stage::animate(last, 500ms, {.y = after},
                   {.ease = stage::Ease::bounceOut(),
                    .onEnd = {last.get(), [row = last.get()] { row->visible = false; }}});
}

} // namespace menu
