/*
 * Collects the measures, runs those asked for one after another and reports each against its
 * bound. A Measure at namespace scope files its entry while static objects are built, so main
 * finds the list filled. Times are processor times; dividing them by the time of a fixed loop
 * gives a figure that can be compared between machines.
 */
#include "Bench.h"
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <limits>
#include <vector>

namespace bench {

namespace {

struct Entry {
    std::string name;
    Kind kind;
    double bound;
    std::function<double()> value;
};

std::vector<Entry>& entries() {
    // Built at the first call, so a Measure in another source file can register before the static
    // objects of this one exist.
    static std::vector<Entry> all;
    return all;
}

// Walks a small table with additions and look-ups, as ordinary code does.
void lap() {
    std::uint32_t table[256];
    for (std::uint32_t i = 0; i < 256; ++i) table[i] = i * 2654435761u;
    std::uint32_t place = 1;
    // Each step needs the place that the one before it found, so the steps cannot be done side by
    // side.
    for (int i = 0; i < 4'000'000; ++i)
        place = table[place & 255] + (place >> 3) + static_cast<std::uint32_t>(i);
    keep(&place);
}

} // namespace

Measure::Measure(std::string name, Kind kind, double bound, std::function<double()> value) {
    entries().push_back({std::move(name), kind, bound, std::move(value)});
}

void keep(const void* result) { asm volatile("" : : "r"(result) : "memory"); }

double processorTime(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double seconds(const std::function<void()>& work) {
    constexpr double shortest = 0.02;
    constexpr int rounds = 7;
    // The first call is not timed, so work that is done only once, such as filling caches, does
    // not count.
    work();
    double best = std::numeric_limits<double>::max();
    for (int calls = 1, round = 0; round < rounds;) {
        double start = processorTime(CLOCK_PROCESS_CPUTIME_ID);
        for (int i = 0; i < calls; ++i) work();
        double taken = processorTime(CLOCK_PROCESS_CPUTIME_ID) - start;
        // A run that is too short is repeated with more calls and is no round. With work of 1.5
        // ms, one call is below 2 ms, so 10 follow; their 15 ms are below 20, so 20 follow; these
        // take 30 ms and count as 1.5 ms each.
        if (taken < shortest) {
            calls *= taken < shortest / 10 ? 10 : 2;
            continue;
        }
        best = std::min(best, taken / calls);
        ++round;
    }
    return best;
}

double laps(const std::function<void()>& work) { return inLaps(seconds(work)); }
// The lap is timed anew at each conversion. The parameter hides the function of the same name,
// hence the qualified call.
double inLaps(double seconds) { return seconds / bench::seconds(lap); }

} // namespace bench

// bench [NAME]: runs the measures whose names contain NAME, or all.
int main(int count, char** words) {
    bool good = true;
    for (auto& each : bench::entries()) {
        if (count > 1 && each.name.find(words[1]) == std::string::npos) continue;
        double value = each.value();
        // A value that is not a number fails either comparison and so counts as broken.
        bool holds = each.kind == bench::atMost ? value <= each.bound : value >= each.bound;
        good = good && holds;
        std::printf("%-32s %12.4g  %s %g%s\n", each.name.c_str(), value,
                    each.kind == bench::atMost ? "at most" : "at least", each.bound, holds ? "" : "  BROKEN");
        std::fflush(stdout);
    }
    return good ? 0 : 1;
}
