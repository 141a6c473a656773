/*
 * Packs boxes by trying a range of page widths and keeping the cheapest result. For each width the
 * boxes go in one by one, highest first, onto the first page that has room, and a skyline for each
 * page tells where that is. The order is settled once, so the tries differ only in width.
 */
#include "Packing.h"
#include <algorithm>
#include <numeric>

namespace art {

namespace {

// Keeps the upper edge of what stands on a page, and puts each box where it comes to lie lowest.
class Skyline {
public:
    Skyline(int width, int height) : width(width), height(height), steps{{0, 0, width}} {}

    // Of equally low places the leftmost wins, because only a smaller top replaces the best. On
    // false, neither the box nor the skyline has changed.
    bool place(Box& box) {
        int bestTop = height, best = -1;
        for (int i = 0; i < static_cast<int>(steps.size()); ++i) {
            int top = topAt(i, box.width);
            if (top >= 0 && top + box.height <= height && top < bestTop) {
                bestTop = top;
                best = i;
            }
        }
        if (best < 0) return false;
        box.x = steps[best].x;
        box.y = bestTop;
        raise(best, box);
        return true;
    }

private:
    struct Step {
        int x, y, width;
    };

    // The box rests on the highest step below it. With steps 10 wide at y 5 and 20 wide at y 0, a
    // box 15 wide from the first step covers both and lies at 5. Gives -1 when it would stick out
    // on the right.
    int topAt(int first, int wanted) const {
        if (steps[first].x + wanted > width) return -1;
        int top = 0;
        for (int i = first, left = wanted; left > 0; left -= steps[i++].width)
            top = std::max(top, steps[i].y);
        return top;
    }

    // Steps stay in order from left to right and cover the whole width without gaps. On one step
    // 100 wide at 0, a box of 30 by 20 leaves a step 30 wide at 20 and one 70 wide at 0.
    void raise(int at, const Box& box) {
        steps.insert(steps.begin() + at, {box.x, box.y + box.height, box.width});
        int right = box.x + box.width;
        while (at + 1 < static_cast<int>(steps.size()) && steps[at + 1].x < right) {
            auto& next = steps[at + 1];
            int covered = std::min(next.width, right - next.x);
            next.x += covered;
            next.width -= covered;
            if (next.width > 0) break;
            steps.erase(steps.begin() + at + 1);
        }
    }

    int width, height;
    std::vector<Step> steps;
};

std::vector<PageSize> packInto(std::vector<Box>& boxes, const std::vector<int>& order, int width,
                               int largest) {
    std::vector<Skyline> lines;
    std::vector<PageSize> sizes;
    for (int i : order) {
        auto& box = boxes[i];
        box.page = 0;
        while (box.page < static_cast<int>(lines.size()) && !lines[box.page].place(box)) ++box.page;
        if (box.page == static_cast<int>(lines.size())) {
            lines.emplace_back(width, largest);
            sizes.emplace_back();
            // Fits on a fresh page, because pack() tries no width below the widest box and has
            // refused boxes higher than the page.
            lines.back().place(box);
        }
        auto& size = sizes[box.page];
        size.width = std::max(size.width, box.x + box.width);
        size.height = std::max(size.height, box.y + box.height);
    }
    return sizes;
}

} // namespace

std::vector<PageSize> pack(std::vector<Box>& boxes, int largest) {
    int widest = 0;
    for (auto& box : boxes) {
        // An empty result means this only if there were boxes, since no boxes give no pages
        // either.
        if (box.width > largest || box.height > largest) return {};
        widest = std::max(widest, box.width);
    }
    std::vector<int> order(boxes.size());
    std::iota(order.begin(), order.end(), 0);
    std::ranges::stable_sort(order, [&](int a, int b) {
        return std::pair(boxes[a].height, boxes[a].width) > std::pair(boxes[b].height, boxes[b].width);
    });
    std::vector<PageSize> best;
    std::vector<Box> bestBoxes;
    long long bestCost = -1;
    // With a largest of 2048 and a widest box of 100, this tries 2048, 2016 and so on down to 128.
    for (int width = largest; width >= widest; width -= 32) {
        auto sizes = packInto(boxes, order, width, largest);
        // Two pages of 300 by 300 cost 580,000, so one of 600 by 600 at 560,000 is preferred.
        long long cost = static_cast<long long>(sizes.size()) * 200'000; // a page more is a drawing call more
        for (auto& size : sizes) cost += static_cast<long long>(size.width) * size.height;
        if (bestCost >= 0 && cost >= bestCost) continue;
        bestCost = cost;
        best = sizes;
        bestBoxes = boxes;
    }
    if (!boxes.empty()) boxes = bestBoxes;
    return best;
}

} // namespace art
