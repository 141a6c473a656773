#include "games/betting/HUPhinh.h"

namespace betting {

using namespace std::chrono_literals;

namespace {

constexpr int mostOfAKind = 15; // chips that fly for one amount
constexpr base::Time flight = 300ms, gathering = 700ms, stagger = 25ms;
constexpr float middle = 645, step = 172, row = 296, rowHeight = 92;

} // namespace

HUPhinh::HUPhinh(int mostPots) {
    touchable = childrenTouchable = false;
    for (int pot = 1; pot <= mostPots; ++pot)
        pots.push_back(addNew<ChipHeap>("groupPhinh" + std::to_string(pot)));
    bringToFront(flying);
}

// So many pots stand side by side about the middle; with more than four the rest has a row of its own.
Point HUPhinh::placeOf(int pot) const {
    int count = 0;
    for (auto& each : pots) count += each->amount() > 0;
    count = std::max({count, pot, 1});
    int upper = count <= 4 && pots.size() <= 4 ? count : std::min(count, 3);
    bool isLower = pot > upper;
    int inRow = isLower ? count - upper : upper, number = isLower ? pot - upper : pot;
    return {middle + step * (static_cast<float>(number) - static_cast<float>(inRow + 1) / 2),
            row + (isLower ? rowHeight : 0)};
}

void HUPhinh::fly(const std::vector<Flight>& flights, base::Call<> onLanded, base::Time length) {
    std::vector<Ref<stage::Motion>> ways;
    for (auto& each : flights) {
        int number = 0;
        for (auto& [face, count] : chipsFor(each.amount, betCoin, mostOfAKind)) {
            Point from = each.chips ? each.chips(face) : each.from;
            for (int i = 0; i < count; ++i) {
                auto one = chip(face);
                one->place(from.x, from.y);
                one->visible = false;
                flying->add(one);
                ways.push_back(
                    stage::tween(one, flight, {.x = each.to.x, .y = each.to.y},
                                 {.delay = length / 2 + stagger * std::min(number++, 20),
                                  .onStart = {one.get(), [one = one.get()] { one->visible = true; }},
                                  .onEnd = {one.get(), &stage::Node::removeFromParent}}));
            }
        }
    }
    if (ways.empty()) return onLanded();
    std::erase_if(running, [](auto& each) { return !each->isPlaying(); });
    running.push_back(stage::together(std::move(ways), {.onEnd = std::move(onLanded)}));
    if (length > base::Time(0)) running.back()->stretch(length);
    running.back()->play();
}

void HUPhinh::moveInBoard(const std::vector<Flight>& stakes, const Pots& totals, base::Call<> onEnd) {
    fly(stakes,
        {this,
         [this, totals, onEnd = std::move(onEnd)] {
             show(totals);
             onEnd();
         }},
        gathering);
}

void HUPhinh::show(const Pots& totals) {
    bool areMany = totals.count() > 1;
    for (int pot = 1; pot <= static_cast<int>(pots.size()); ++pot) {
        auto& heap = *pots[static_cast<std::size_t>(pot - 1)];
        heap.show(totals.of(pot), betCoin);
        heap.setNumber(areMany ? pot : 0);
    }
    for (int pot = 1; pot <= static_cast<int>(pots.size()); ++pot) {
        Point place = placeOf(pot);
        pots[static_cast<std::size_t>(pot - 1)]->place(place.x, place.y);
    }
}

void HUPhinh::award(int pot, double amount, Point to, base::Call<> onEnd) {
    if (pot < 1 || pot > static_cast<int>(pots.size())) return onEnd();
    auto& heap = *pots[static_cast<std::size_t>(pot - 1)];
    std::vector<Flight> flights{{{heap.x, heap.y}, to, amount}};
    // When somebody leaves after the last bet, pots become one without a word.
    for (auto& other : pots) {
        double part = std::min(flights[0].amount - heap.amount(), other->amount());
        if (other.get() == &heap || !(part > 0)) continue;
        flights.push_back({{other->x, other->y}, to, part});
        flights[0].amount -= part;
        other->show(other->amount() - part, betCoin);
    }
    heap.show(std::max(0.0, heap.amount() - flights[0].amount), betCoin);
    fly(flights, std::move(onEnd));
}

void HUPhinh::clear() {
    for (auto& each : std::exchange(running, {})) each->stop();
    flying->removeAll();
    for (auto& each : pots) each->show(0, 1);
}

} // namespace betting
