#pragma once
#include "app/Program.h"
#include "stage/Input.h"
#include <cstdlib>
#include <deque>
#include <iostream>
#include <unistd.h>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

// The program without a display, at the club that a settings file names.
inline app::Options atClub(const char* settings, const char* home) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    app::Options options;
    options.language = "vi";
    options.settings = settings;
    options.home = home;
    return options;
}

// A person's way through the program: waits for one thing after the other, and does something each time.
class Walk : public base::Tied {
public:
    explicit Walk(app::Program& program) : program(program) {
        timer.start();
        patience.start();
    }

protected:
    static void end() {
        std::cout << std::endl;
        _exit(0);
    }
    void when(std::function<bool()> condition, std::function<void()> action) {
        steps.emplace_back(std::move(condition), std::move(action));
    }
    stage::Node* shown(const std::string& name) {
        auto node = program.stage->find(name);
        return node && node->isShown() ? node : nullptr;
    }
    void tap(const std::string& name) { shown(name)->raise(stage::PointerEvent(stage::Pointer::click, {})); }
    static void tell(Clock::duration time) {
        std::cout << std::chrono::duration<double>(time).count() << " " << std::flush;
    }
    Clock::duration waited() const { return Clock::now() - since; }

    app::Program& program;
    Clock::duration took{};                    // the last step
    base::Timer timer{1ms, this, &Walk::look}; // while it stands still, so does the person

private:
    void look() {
        if (steps.empty() || !steps.front().first()) return;
        auto action = std::move(steps.front().second);
        steps.pop_front();
        took = Clock::now() - std::exchange(since, Clock::now());
        action();
    }

    std::deque<std::pair<std::function<bool()>, std::function<void()>>> steps;
    Clock::time_point since = Clock::now();
    base::Timer patience{2min, [] { _exit(1); }, 1}; // the way is blocked
};
