#pragma once
#include "Bench.h"
#include "Screen.h"
#include "base/Loop.h"
#include "stage/Stage.h"

namespace bench {

// Seconds that the slowest frame of a whole match takes, with all that happens before it: messages, bots,
// motions, texts. `Table` is a TableHost; `begin` leads its player to the table, `act` does what happens
// before a frame, until it answers false.
template <class Table> double worstFrame(const std::function<void(Table&)>& begin,
                                         const std::function<bool(Table&, int frame)>& act) {
    using namespace std::chrono_literals;
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    base::Loop loop;
    loop.random.seed(3);
    auto root = stage::make<stage::Stage>();
    Screen screen(64, 36); // drawing few pixels spares time that doesn't count
    double driverTime = 0;
    root->draw = [&] {
        if (!screen.scene->draw(*root, 1280, 720)) return;
        double start = processorTime();
        screen.present();
        driverTime += processorTime() - start;
    };
    Table table(*root);
    begin(table);
    for (int i = 0; i < 120; ++i) loop.advance(16667us); // the table comes up
    screen.bring({"common", "table", "people", "host", "tienlen", "phom", "cards"});
    double worst = 0;
    for (int i = 0;; ++i) {
        double start = processorTime() - driverTime;
        if (!act(table, i)) break;
        loop.advance(16667us);
        worst = std::max(worst, processorTime() - driverTime - start);
    }
    root->draw = {};
    return worst;
}

// The best of several matches, since the machine has other things to do as well. A frame has 4 ms.
template <class Table> std::function<double()> worstOfMatch(std::function<void(Table&)> begin,
                                                            std::function<bool(Table&, int)> act) {
    return [=] {
        double best = worstFrame<Table>(begin, act);
        for (int i = 0; i < 2; ++i) best = std::min(best, worstFrame<Table>(begin, act));
        return inLaps(best);
    };
}

} // namespace bench
