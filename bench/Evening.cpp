#include "Bench.h"
#include "Run.h"
#include <algorithm>
#include <cstdlib>
#include <filesystem>

using bench::besides, bench::Run;

namespace {

// From the start of the process to the tables of all games and back to the menu, without a server and on a
// device that has never seen the program: the best of several evenings.
struct Evening {
    double emptyWindow = 1e9, offer = 1e9, slide = 1e9; // seconds
    double unseen = 1e9;                                // share of the slide
    // MiB: at the first table, more than a program that only draws as many frames; and at the menu after all
    // games, more than before them.
    double atTable = 1e9, afterwards = 1e9;

    explicit Evening(int width, int rounds) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::string home = std::filesystem::temp_directory_path() / "club-evening",
                    size = std::to_string(width);
        auto lower = [](double& best, double value) { best = std::min(best, value); };
        for (int round = 0; round < rounds; ++round) {
            auto begin = [&](const std::string& end) {
                std::filesystem::remove_all(home);
                auto now = std::chrono::steady_clock::now().time_since_epoch().count();
                Run run(besides("start-evening") + " " + std::to_string(now) + " " + home + " " + size + end);
                lower(offer, run.number());
                return run;
            };
            for (int i = 0; i < 5; ++i) {
                lower(emptyWindow, Run(besides("start-window")).seconds);
                begin(" offer");
            }
            Run run = begin("");
            lower(slide, run.number());
            lower(unseen, run.number());
            double table = run.number(), frames = run.number(), before = run.number(), after = run.number();
            double empty =
                Run(besides("start-window") + " " + std::to_string(static_cast<int>(frames)) + " " + size)
                    .number();
            lower(atTable, (table - empty) / 1024);
            lower(afterwards, (after - before) / 1024);
        }
        std::filesystem::remove_all(home);
    }
};

const Evening& evening() {
    static const Evening best(1280, 5);
    return best;
}

// Against a program that only opens a window and shows a picture in it.
bench::Measure offer("start-offer", bench::atMost, 1.5,
                     [] { return evening().offer / evening().emptyWindow; });
// From the tap to the end of the slide, against the slide alone, of which the player sees all.
bench::Measure slide("tap-to-table", bench::atMost, 1.2, [] { return evening().slide / 0.5; });
bench::Measure unseen("tap-to-table-unseen-slide", bench::atMost, 0.1, [] { return evening().unseen; });
bench::Measure table("table-memory-mib", bench::atMost, 55, [] { return evening().atTable; });
bench::Measure large("table-memory-large-mib", bench::atMost, 90, [] { return Evening(1920, 2).atTable; });
bench::Measure games("left-games-memory-mib", bench::atMost, 5, [] { return evening().afterwards; });

} // namespace
