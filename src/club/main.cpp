#include "app/Program.h"
#include <cstdlib>
#include <iostream>

namespace {

// ./run prints these lines too, before the program is built.
constexpr const char* usage = R"(
run [--size WxH] [--home DIR] [--settings FILE] [--lang vi|en|km] [--seed N]

Starts the program. Its window is as large as --size says; F11 fills the screen, and again gives the window back.
With a home everything that the program keeps is in that folder. The settings say where its servers are, see
README.md. The language is that of the first start. With a seed bots deal the same cards each time.
)";

// Where no display answers, the window would open where nobody sees it.
void wantDisplay() {
#if defined(__linux__) && !defined(__ANDROID__)
    const char* named = std::getenv("SDL_VIDEODRIVER");
    if (!named || !*named) setenv("SDL_VIDEODRIVER", "x11,wayland", 1);
#endif
}

} // namespace

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    if (std::ranges::count(words, "--help") > 0) {
        std::cout << usage + 1;
        return 0;
    }
    try {
        app::Options options = app::Options::take(words);
        if (!words.empty()) {
            std::cerr << "unknown: " << words[0] << "\n" << usage;
            return 2;
        }
        wantDisplay();
        app::Program program(options);
        program.start();
        program.loop.run();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
