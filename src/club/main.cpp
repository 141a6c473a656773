#include "app/Program.h"
#include <iostream>

// club [--size WxH] [--home DIR] [--settings FILE] [--lang vi|en|km] [--seed N]
int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        app::Options options = app::Options::take(words);
        if (!words.empty()) throw std::runtime_error("unknown: " + words[0]);
        app::Program program(options);
        program.start();
        program.loop.run();
        return 0;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
