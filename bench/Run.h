#pragma once
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <sstream>
#include <stdexcept>
#include <string>

namespace bench {

// The path of another program that is built beside this one.
inline std::string besides(const std::string& program) {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / program;
}

// What a command of the shell prints, and how long it runs.
struct Run {
    explicit Run(const std::string& command) {
        std::string text;
        auto start = std::chrono::steady_clock::now();
        FILE* output = popen(command.c_str(), "r");
        for (int each = 0; output && (each = std::fgetc(output)) != EOF;) text += static_cast<char>(each);
        if (!output || pclose(output) != 0) throw std::runtime_error(command + " failed");
        seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        said.str(text);
    }
    double number() {
        double value = 0;
        said >> value;
        return value;
    }
    double seconds = 0;
    std::istringstream said;
};

} // namespace bench
