// The program up to its first frame.
#include "app/Program.h"
#include <filesystem>
#include <unistd.h>

int main() {
    app::Options options;
    options.language = "vi";
    options.home = std::filesystem::temp_directory_path() / "club-start";
    app::Program program(options);
    program.start();
    program.stage->draw = [draw = program.stage->draw] {
        draw();
        _exit(0);
    };
    program.loop.run();
}
