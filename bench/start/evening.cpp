#include "app/Program.h"
#include "stage/Input.h"
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <unistd.h>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

// evening START HOME: goes a person's way from the start of the process, which was at START of the steady
// clock, through the offer to play offline and the menu to a table. Prints how long the offer took, how long
// the way from the tap on the game to the end of the slide, the memory held at the table in KiB, and the
// frames drawn until then.
class Evening : public base::Tied {
public:
    Evening(app::Program& program, Clock::time_point born) : program(program), since(born) { timer.start(); }

private:
    stage::Node* shown(const char* name) {
        auto node = program.stage->find(name);
        return node && node->isShown() ? node : nullptr;
    }
    void tap(const char* name) { shown(name)->raise(stage::PointerEvent(stage::Pointer::click, {})); }
    void tell() {
        std::cout << std::chrono::duration<double>(Clock::now() - since).count() << " " << std::flush;
    }
    void next() {
        ++step;
        frames = program.window.framesDrawn();
        since = Clock::now();
    }

    void look() {
        bool isDrawn = program.window.framesDrawn() > frames;
        auto waited = Clock::now() - since;
        if (step == 0 && shown("playOfflineOffer/btnPlayOffline")) {
            next();
        } else if (step == 1 && isDrawn) {
            since = born;
            tell();
            tap("playOfflineOffer/btnPlayOffline");
            next();
        } else if (step == 2 && shown("game_40/picture") && waited > 1s) {
            next();
            tap("game_40");
        } else if (step == 3 && shown("gameLoader") && !shown("menuGame")) {
            tell();
            next();
        } else if (step == 4 && waited > 1s) {
            std::size_t all = 0, held = 0;
            std::ifstream("/proc/self/statm") >> all >> held;
            std::cout << held * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) / 1024 << " "
                      << program.window.framesDrawn() << std::endl;
            _exit(0);
        }
    }

    app::Program& program;
    Clock::time_point since, born = since;
    int step = 0, frames = 0;
    base::Timer timer{1ms, this, &Evening::look};
};

int main(int, char** words) {
    Clock::time_point born{Clock::duration(std::atoll(words[1]))};
    app::Options options;
    options.language = "vi";
    options.home = words[2];
    app::Program program(options);
    program.start();
    Evening evening(program, born);
    program.loop.run();
}
