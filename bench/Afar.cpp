#include "Bench.h"
#include "Run.h"
#include <algorithm>

namespace {

// Seconds of the ways into a club that is some milliseconds away, there and back; each the best of several.
struct Ways {
    double choice = 1e9, start = 1e9, lobby = 1e9, table = 1e9;

    explicit Ways(int roundTrip) {
        for (int round = 0; round < 3; ++round) {
            std::string go = bench::besides("start-afar") + " $(date +%s%N) $(cat $home/settings) $home";
            bench::Run run("home=$(mktemp -d); " + bench::besides("club-server") +
                           " --home $home --seed 7 --slow " + std::to_string(roundTrip) +
                           " > $home/settings & club=$!; "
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

// How often a way waits for the line, there and back: how much longer it takes to a club that is far away
// than to one next door.
double waits(double Ways::*way) {
    constexpr int afar = 100;
    static const Ways near(0), far(afar);
    return (far.*way - near.*way) * 1000 / afar;
}

bench::Measure choice("afar-language-to-menu", bench::atMost, 10.5, [] { return waits(&Ways::choice); });
bench::Measure start("afar-start-to-menu", bench::atMost, 2.3, [] { return waits(&Ways::start); });
bench::Measure lobby("afar-tap-to-lobby", bench::atMost, 2.5, [] { return waits(&Ways::lobby); });
bench::Measure table("afar-lobby-to-table", bench::atMost, 1.4, [] { return waits(&Ways::table); });

} // namespace
