#include "ui/LongList.h"
#include "stage/Stage.h"
#include <ranges>

namespace ui {

using namespace std::chrono_literals;
using stage::Rect;

namespace {
constexpr int rowsInStrip = 8;
}

// What changed within its box, such as a text, moves nothing.
bool LongList::isMoved(int place) {
    const stage::Node& node = *list->children()[place];
    Row& row = rows[place];
    if (row.place == node.matrix() && row.revision == node.revision()) return false;
    Row now(node);
    return std::exchange(row, now).box != now.box;
}

std::pair<int, int> LongList::stripsOf(const Rect& box) const {
    bool isHigh = all.height >= all.width;
    float length = std::max(isHigh ? all.height : all.width, 1.0f) / static_cast<float>(strips.size());
    auto at = [&](float place) {
        float strip = (place - (isHigh ? all.y : all.x)) / length;
        return static_cast<int>(std::clamp(strip, 0.0f, static_cast<float>(strips.size() - 1)));
    };
    return isHigh ? std::pair{at(box.y), at(box.bottom())} : std::pair{at(box.x), at(box.right())};
}

void LongList::measure() {
    measuredAt = stage::Stage::current().treeRevision();
    isNew = true;
    all = list->drawing().box();
    rows.clear();
    for (auto& each : list->children()) all = all.with(rows.emplace_back(*each).box);
    strips.assign(list->count() / rowsInStrip + 1, {});
    for (int i = 0; i < list->count(); ++i) {
        auto [first, last] = stripsOf(rows[i].box);
        for (int strip = first; strip <= last; ++strip) strips[strip].push_back(i);
    }
}

const Rect& LongList::whole() {
    if (measuredAt != stage::Stage::current().treeRevision()) measure();
    return all;
}

// The rows in sight are looked at in each frame, the others only now and then: those of all lists in the same
// frame, or the lists would keep each other awake.
bool LongList::isAnyMoved() {
    auto moved = [this](int row) { return isMoved(row); };
    auto& loop = base::Loop::current();
    constexpr base::Time pause = 100ms;
    if (list->isPartial() && loop.now() / pause == lookedAt / pause) {
        loop.wantFrame();
        return std::ranges::any_of(list->shown(), moved);
    }
    lookedAt = loop.now();
    return std::ranges::any_of(std::views::iota(0, list->count()), moved);
}

void LongList::show(const Rect& area) {
    bool scrolls = std::exchange(seen, area) != area;
    if (scrolls) base::Loop::current().wantFrame();
    if (measuredAt != stage::Stage::current().treeRevision() || isAnyMoved()) measure();
    if (!scrolls && !isNew) return;
    isNew = false;

    // Rows without a size count too: something may be put into them later.
    auto touches = [&area](const Rect& box) {
        return box.x <= area.right() && box.right() >= area.x && box.y <= area.bottom() &&
               box.bottom() >= area.y;
    };
    std::vector<int> inSight;
    auto [first, last] = stripsOf(area);
    for (int strip = first; strip <= last; ++strip) {
        for (int row : strips[strip]) {
            if (touches(rows[row].box)) inSight.push_back(row);
        }
    }
    std::ranges::sort(inSight);
    inSight.erase(std::ranges::unique(inSight).begin(), inSight.end());
    if (list->isPartial() && list->shown() == inSight) return;
    list->showOnly(std::move(inSight));
    tellRows();
}

void LongList::tellRows() {
    std::vector<stage::Ref<stage::Node>> now;
    for (int row : list->shown()) {
        if (dynamic_cast<SeenRow*>(list->children()[row].get())) now.push_back(list->children()[row]);
    }
    auto before = std::exchange(told, now);
    auto tell = [](auto& rows, auto& others, bool isSeen) {
        for (auto& row : rows) {
            if (std::ranges::find(others, row) == others.end()) dynamic_cast<SeenRow&>(*row).onSight(isSeen);
        }
    };
    tell(before, now, false);
    tell(now, before, true);
}

} // namespace ui
