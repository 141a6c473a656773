#include "Bench.h"
#include "Run.h"
#include <algorithm>

namespace {

// Seconds of the ways into a club that is 100 ms away, there and back; each the best of several.
struct Afar {
    double choice = 1e9, start = 1e9, lobby = 1e9, table = 1e9;

    Afar() {
        for (int round = 0; round < 3; ++round) {
            std::string go = bench::besides("start-afar") + " $(date +%s%N) $(cat $home/settings) $home";
            bench::Run run("home=$(mktemp -d); " + bench::besides("club-server") +
                           " --home $home --seed 7 --slow 100 > $home/settings & club=$!; "
                           "until [ -s $home/settings ]; do sleep 0.1; done; " +
                           go + " && " + go + " && " + go + " && " + go +
                           "; result=$?; kill $club; rm -r $home; exit $result");
            choice = std::min(choice, run.number());
            for (int i = 0; i < 3; ++i) {
                for (double* best : {&start, &lobby, &table}) *best = std::min(*best, run.number());
            }
        }
    }
};

const Afar& afar() {
    static const Afar best;
    return best;
}

// In seconds: on any machine the line takes most of them.
bench::Measure choice("afar-language-to-menu", bench::atMost, 1.4, [] { return afar().choice; });
bench::Measure start("afar-start-to-menu", bench::atMost, 0.4, [] { return afar().start; });
bench::Measure lobby("afar-tap-to-lobby", bench::atMost, 0.45, [] { return afar().lobby; });
bench::Measure table("afar-lobby-to-table", bench::atMost, 0.2, [] { return afar().table; });

} // namespace
