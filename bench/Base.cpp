#include "Bench.h"
#include "base/Timer.h"

// An appointment of the loop, made and kept, in laps for a thousand.
static bench::Measure appointments("loop-appointments", bench::atMost, 0.02, [] {
    base::Loop loop;
    return bench::laps([&] {
        for (int i = 0; i < 1000; ++i) loop.after(base::Time(i % 7), [] {});
        loop.advance(base::Time(10));
    });
});
