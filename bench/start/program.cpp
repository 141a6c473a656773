// The program up to its first frame.
#include "app/Program.h"
#include "gallery/Gallery.h"
#include "stage/Tick.h"
#include <unistd.h>

int main() {
    app::Options options;
    options.language = "vi";
    app::Program program(options);
    gallery::Gallery gallery(options.language);
    stage::Tick shown([&] {
        if (program.window.framesDrawn() > 0) _exit(0);
    });
    shown.start();
    program.loop.run();
}
