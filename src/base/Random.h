#pragma once
#include <cstdint>
#include <random>
#include <utility>

namespace base {

// Evenly spread random numbers, the same on every machine for the same seed. The program's own source is
// Loop::random, so that a match or a test can be played again from its seed.
class Random {
public:
    explicit Random(std::uint64_t seed = std::random_device{}()) : engine(seed) {}

    void seed(std::uint64_t value) { engine.seed(value); }

    // 0 to count - 1.
    int below(int count) {
        auto range = static_cast<std::uint64_t>(count);
        auto limit = engine.max() - engine.max() % range;
        std::uint64_t drawn = engine();
        while (drawn >= limit) drawn = engine();
        return static_cast<int>(drawn % range);
    }
    // Both ends included.
    int between(int least, int most) { return least + below(most - least + 1); }
    // From 0 up to, but never 1.
    double unit() { return static_cast<double>(engine() >> 11) * 0x1.0p-53; }

    template <class List> void shuffle(List& list) {
        for (auto left = static_cast<int>(list.size()); left > 1; --left) {
            std::swap(list[left - 1], list[below(left)]);
        }
    }

private:
    std::mt19937_64 engine;
};

} // namespace base
