#include "ui/LongList.h"
#include "stage/Stage.h"
#include <ranges>

namespace ui {

using stage::Rect;

namespace {
constexpr int rowsInStrip = 8;
}

bool LongList::isMoved(int row) const {
    const stage::Node& node = *list->children()[row];
    return rows[row].place != node.matrix() || rows[row].revision != node.revision();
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
    all = list->ownBounds();
    isNew = true;
    rows.clear();
    strips.assign(list->count() / rowsInStrip + 1, {});
    for (int i = 0; i < list->count(); ++i) {
        const stage::Node& node = *list->children()[i];
        rows.push_back({node.matrix(), node.revision(), node.bounds()});
        auto [first, last] = stripsOf(rows.back().box);
        for (int strip = first; strip <= last; ++strip) strips[strip].push_back(i);
    }
}

const Rect& LongList::whole() {
    if (measuredAt != stage::Stage::current().treeRevision()) measure();
    return all;
}

// While the list scrolls only the rows in sight are looked at; what has moved elsewhere shows in the frame
// after.
bool LongList::isAnyMoved(bool scrolls) const {
    auto moved = [this](int row) { return isMoved(row); };
    if (scrolls && list->isPartial()) return std::ranges::any_of(list->shown(), moved);
    return std::ranges::any_of(std::views::iota(0, list->count()), moved);
}

void LongList::show(const Rect& area) {
    bool scrolls = std::exchange(seen, area) != area;
    if (scrolls) base::Loop::current().wantFrame();
    if (measuredAt != stage::Stage::current().treeRevision() || isAnyMoved(scrolls)) measure();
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
