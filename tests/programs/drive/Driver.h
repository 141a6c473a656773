#pragma once
#include "app/Program.h"
#include "base/Timer.h"
#include "club/Phone.h"
#include "stage/Tick.h"
#include <fstream>

namespace drive {

// Does what a script says, a step a line, as a person would in front of the window. `problem` tells what went
// wrong. Without a script the steps come from the standard input while the program runs; there a failed one
// only says so.
class Driver : public base::Tied {
public:
    Driver(app::Program& program, std::vector<std::string> lines, bool isLive = false);
    std::string problem;
    club::Phone* phone = nullptr; // that the program runs on

private:
    enum Result { done, waiting };
    bool hasStep();
    void act();
    Result step(const std::vector<std::string>& words, const std::string& rest);
    Result tap(stage::Node* target);
    bool isStill(const stage::Rect& place);
    void compare();
    stage::Node* shown(const std::string& name);
    [[noreturn]] void fail(const std::string& reason);

    void send(std::uint32_t type, stage::Point place);
    base::Time inStep() const { return program.loop.now() - stepBegan; }

    app::Program& program;
    std::vector<std::string> lines;
    const bool isLive;
    std::size_t line = 0;
    base::Time stepBegan{0};
    static constexpr stage::Point nowhere{-1e6f, 0};
    stage::Point lastMiddle = nowhere; // of what is to be tapped: it has to stand still
    int frames = 0, lastFrame = 0;
    stage::Tick tick{[this] { ++frames; }};
    int drawn = 0; // frames of the window
    int phase = 0; // of a step that takes several moments
    base::Timer timer{base::Time(16667), this, &Driver::act};
};

} // namespace drive
