#include "Bench.h"
#include "Run.h"

namespace {

// What the program costs at a club while nobody touches it, and no graphics card helps. 140 laps a second are
// one core of a machine of 2024: so these are 45 % of it at the wheel and in the menu, 30 % where a light
// turns, 35 % in one's own turn, 2 % in a lobby, whose tables have news every few seconds, and 1 % where
// nothing moves.
constexpr struct {
    const char* name;
    double mostLaps, mostFrames; // a second
} places[] = {{"rest-wheel", 63, 60},           {"rest-menu", 63, 60},  {"rest-page", 1.4, 0},
              {"rest-page-with-light", 42, 31}, {"rest-lobby", 2.8, 2}, {"rest-turn", 49, 33}};

struct Rest {
    double laps = 0, frames = 0;
};

Rest restAt(std::size_t place) {
    static const std::vector<Rest> all = [] {
        bench::Run run("home=$(mktemp -d); " + bench::besides("club-server") +
                       " --home $home --seed 7 --greet > $home/settings & club=$!; "
                       "until [ -s $home/settings ]; do sleep 0.1; done; " +
                       bench::besides("start-rest") +
                       " $(cat $home/settings) $home; result=$?; kill $club; rm -r $home; exit $result");
        std::vector<Rest> rests;
        for (std::size_t i = 0; i < std::size(places); ++i) {
            double seconds = run.number();
            rests.push_back({bench::inLaps(seconds), run.number()});
        }
        return rests;
    }();
    return all[place];
}

const bool areMeasured = [] {
    for (std::size_t i = 0; i < std::size(places); ++i) {
        std::string name = places[i].name;
        bench::Measure(name, bench::atMost, places[i].mostLaps, [i] { return restAt(i).laps; });
        bench::Measure(name + "-frames", bench::atMost, places[i].mostFrames,
                       [i] { return restAt(i).frames; });
    }
    return true;
}();

} // namespace
