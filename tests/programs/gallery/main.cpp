/*
 * Turns the command line into options, builds the program and then the gallery, and runs the loop;
 * an exception from any of these goes to stderr with exit code 1.
 */
#include "app/Program.h"
#include "gallery/Gallery.h"
#include <algorithm>
#include <iostream>

namespace {

constexpr const char* usage = R"(gallery [--size WxH] [--home DIR] [--lang vi|en|km] [--seed N]

Shows everything that the stage and the toolkit can draw, in sections of a screen each. Page Down, Page Up and Home
go from section to section.
)";

} // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0) {
        std::cout << usage;
        return 0;
    }
    try {
        app::Options options = app::Options::take(words);
        // Whatever is left in the words after the options are taken counts as unknown.
        if (!words.empty()) {
            std::cerr << "unknown: " << words[0] << "\n" << usage;
            return 2;
        }
        app::Program program(options);
        gallery::Gallery gallery(options.language);
        program.loop.run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
