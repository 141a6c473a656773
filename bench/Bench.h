#pragma once
#include <ctime>
#include <functional>
#include <string>

// A measure of speed: a value that must stay at or below its bound, or at or above it. Values are ratios
// against what the machine can do in the same run, so that they hold on every machine: where a time has
// nothing of its own kind to stand against, measure it in `laps()`.
//
//     static bench::Measure dealing("tienlen-deal", bench::atMost, 0.05, [] { return bench::laps(deal); });
namespace bench {

enum Kind { atMost, atLeast };

class Measure {
public:
    Measure(std::string name, Kind kind, double bound, std::function<double()> value);
};

// Seconds that this thread, or the whole process, has worked.
double processorTime(clockid_t clock = CLOCK_THREAD_CPUTIME_ID);
// Processor seconds of one call, the best of several rounds of at least 20 ms each.
double seconds(const std::function<void()>& work);
// The same, in laps of a fixed loop that takes about 10 ms on a machine of 2024: 0.1 laps are about a
// millisecond.
double laps(const std::function<void()>& work);
double inLaps(double seconds);
// Keeps the compiler from leaving out a result.
void keep(const void* result);

} // namespace bench
