#include "app/Program.h"
#include "gallery/Gallery.h"
#include <iostream>

int main(int count, char** arguments) {
    std::vector<std::string> words(arguments + 1, arguments + count);
    try {
        app::Options options = app::Options::take(words);
        app::Program program(options);
        gallery::Gallery gallery(options.language);
        program.loop.run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
