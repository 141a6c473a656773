#include "Bench.h"
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <stdexcept>

namespace {

// What a program of the bench prints.
std::istringstream run(const std::string& program, const std::string& words) {
    std::string path = std::filesystem::read_symlink("/proc/self/exe").parent_path() / program, text;
    FILE* output = popen((path + " " + words).c_str(), "r");
    for (int each = 0; output && (each = std::fgetc(output)) != EOF;) text += static_cast<char>(each);
    if (!output || pclose(output) != 0) throw std::runtime_error(path + " failed");
    return std::istringstream(text);
}

// From the start of the process to a table, without a server and on a device that has never seen the program.
struct Evening {
    double offer = 1e9, slide = 1e9; // seconds, the best of several evenings
    double memory = 1e9;             // MiB more than a program that only draws as many empty frames
};

const Evening& evening() {
    static const Evening best = [] {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        std::string home = std::filesystem::temp_directory_path() / "club-evening";
        Evening result;
        for (int round = 0; round < 3; ++round) {
            std::filesystem::remove_all(home);
            auto now = std::chrono::steady_clock::now().time_since_epoch().count();
            double offer = 0, slide = 0, memory = 0, frames = 0, empty = 0;
            run("start-evening", std::to_string(now) + " " + home) >> offer >> slide >> memory >> frames;
            run("start-window", std::to_string(static_cast<int>(frames))) >> empty;
            result.offer = std::min(result.offer, offer);
            result.slide = std::min(result.slide, slide);
            result.memory = std::min(result.memory, (memory - empty) / 1024);
        }
        std::filesystem::remove_all(home);
        return result;
    }();
    return best;
}

bench::Measure offer("start-offer-seconds", bench::atMost, 1.5, [] { return evening().offer; });
bench::Measure slide("tap-to-table-seconds", bench::atMost, 0.7, [] { return evening().slide; });
bench::Measure memory("table-memory-mib", bench::atMost, 60, [] { return evening().memory; });

} // namespace
