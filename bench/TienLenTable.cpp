#include "Bench.h"
#include "Screen.h"
#include "games/tienlen/tests/TienLenTable.h"

namespace {

using namespace std::chrono_literals;
using bench::processorTime;

// Seconds that the slowest frame of a whole match takes, with all that happens before it: messages, bots,
// motions, texts.
double worstFrame() {
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    base::Loop loop;
    loop.random.seed(3);
    auto root = stage::make<stage::Stage>();
    bench::Screen screen(64, 36); // drawing few pixels spares time that doesn't count
    double driverTime = 0;
    root->draw = [&] {
        if (!screen.scene->draw(*root, 1280, 720)) return;
        double start = processorTime();
        screen.present();
        driverTime += processorTime() - start;
    };
    TienLenTable table(*root);
    table.enter();
    for (int i = 0; i < 120; ++i) loop.advance(16667us); // the table comes up
    auto& deal = *table.game->dealCards_btn;
    double worst = 0;
    for (int i = 0; i < 60 || !deal.visible; ++i) {
        double start = processorTime() - driverTime;
        if (i == 0) TienLenTable::click(&deal);
        if (i % 20 == 19) table.play();
        loop.advance(16667us);
        worst = std::max(worst, processorTime() - driverTime - start);
    }
    root->draw = {};
    return worst;
}

// It has 4 ms. The best of several matches, since the machine has other things to do as well.
bench::Measure tableFrame("tienlen-worst-frame", bench::atMost, 0.4, [] {
    double best = worstFrame();
    for (int i = 0; i < 2; ++i) best = std::min(best, worstFrame());
    return bench::inLaps(best);
});

} // namespace
