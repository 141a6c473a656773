// The program up to its first frame.
#include "app/Program.h"
#include "gallery/Gallery.h"
#include <unistd.h>

int main() {
    app::Options options;
    options.language = "vi";
    app::Program program(options);
    gallery::Gallery gallery(options.language);
    program.stage->draw = [draw = program.stage->draw] {
        draw();
        _exit(0);
    };
    program.loop.run();
}
