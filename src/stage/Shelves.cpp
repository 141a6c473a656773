#include "stage/Shelves.h"
#include "stage/Page.h"

namespace stage {

Shelves& Shelves::shared() {
    static Shelves all;
    return all;
}

Shelves::Place Shelves::take(int width, int height) {
    // Heights in steps, so that texts of nearly the same size share a shelf.
    int step = height <= 64 ? 8 : 32;
    int tall = (height + step - 1) / step * step;
    for (auto& stand : stands) {
        for (auto& shelf : stand.shelves) {
            if (shelf.height != tall) continue;
            for (auto& gap : shelf.gaps) {
                if (gap.width < width) continue;
                int x = gap.x;
                gap.x += width;
                gap.width -= width;
                return {stand.page, x, shelf.y};
            }
        }
        int top = stand.shelves.empty() ? 0 : stand.shelves.back().y + stand.shelves.back().height;
        if (top + tall <= pageHeight) {
            stand.shelves.push_back({top, tall, {{width, pageWidth - width}}});
            return {stand.page, 0, top};
        }
    }
    stands.push_back({base::make<Page>(pageWidth, pageHeight), {}});
    return take(width, height);
}

void Shelves::leaveLost() {
    std::erase_if(stands, [](auto& each) { return each.page->isLost(); });
}

void Shelves::give(const Page* page, int x, int y, int width) {
    for (auto& stand : stands) {
        if (stand.page != page) continue;
        for (auto& shelf : stand.shelves) {
            if (shelf.y != y) continue;
            auto& gaps = shelf.gaps;
            auto next = std::find_if(gaps.begin(), gaps.end(), [&](auto& gap) { return gap.x >= x; });
            next = gaps.insert(next, {x, width});
            if (next + 1 != gaps.end() && next->x + next->width == (next + 1)->x) {
                next->width += (next + 1)->width;
                gaps.erase(next + 1);
            }
            if (next != gaps.begin() && (next - 1)->x + (next - 1)->width == next->x) {
                (next - 1)->width += next->width;
                gaps.erase(next);
            }
        }
        while (!stand.shelves.empty() && stand.shelves.back().gaps.size() == 1 &&
               stand.shelves.back().gaps[0].width == pageWidth) {
            stand.shelves.pop_back();
        }
    }
}

} // namespace stage
