#include "app/Program.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "ui/DynamicAssetsManager.h"
#include <cstdio>
#include <cstdlib>
#include <deque>
#include <fstream>
#include <iostream>
#include <unistd.h>

using namespace std::chrono_literals;
using Clock = std::chrono::steady_clock;

// evening START HOME WIDTH [offer]: goes a person's way from the start of the process, which was at START of
// the steady clock, through the offer to play offline and the menu to the table of each game and back. Prints
//   - how long the offer took, and how long the way from the first tap on a game to the end of the slide;
//   - how much of that slide was over when the table was first seen;
//   - the memory held at that table in KiB, and the frames drawn until then;
//   - the memory held at the menu before the first game, and after the last one.
// With the last word it ends at the offer.
class Evening : public base::Tied {
public:
    Evening(app::Program& program, Clock::time_point born, bool isShort) : program(program) {
        program.stage->draw = [this, draw = program.stage->draw] {
            draw();
            watchSlide();
        };
        const char* offer = "playOfflineOffer/btnPlayOffline";
        when([=, this] { return shown(offer); }, [this] { frames = this->program.window.framesDrawn(); });
        when([this] { return this->program.window.framesDrawn() > frames; },
             [=, this] {
                 tell(Clock::now() - born);
                 if (isShort) end();
                 tap(offer);
             });
        when([this] { return shown("game_40/picture") && waited() > 2s; },
             [this] {
                 atMenu = memory();
                 tap("game_40");
             });
        when([this] { return isAtTable(); },
             [this] {
                 tell(took);
                 std::cout << unseen << " ";
             });
        when([this] { return waited() > 2s; },
             [this] {
                 std::cout << memory() << " " << this->program.window.framesDrawn() << " ";
                 leave();
             });
        for (auto id : {"41", "42", "34", "201", "209", "48", "200"}) visit(id);
        visit("40");
        when([this] { return isAtMenu() && waited() > 2s; },
             [this] {
                 std::cout << atMenu << " " << memory();
                 end();
             });
        timer.start();
    }

private:
    static void end() {
        std::cout << std::endl;
        _exit(0);
    }
    void when(std::function<bool()> condition, std::function<void()> action) {
        steps.emplace_back(std::move(condition), std::move(action));
    }
    // A game that has no table yet shows its art.
    void visit(const std::string& id) {
        when([this] { return isAtMenu(); },
             [=, this] {
                 if (shown("game_" + id)) return tap("game_" + id);
                 ui::DynamicAssetsManager::current().loadResourceByGameID(id);
             });
        when([=, this] { return isAtTable() || (!shown("game_" + id) && waited() > 100ms); },
             [=, this] {
                 if (isAtTable()) return;
                 for (auto& [name, atlas] : ui::DynamicAssetsManager::atlases(id))
                     program.stage->addNew<stage::Picture>("art", atlas->texture());
             });
        when([this] { return waited() > 300ms; },
             [this] {
                 while (auto art = program.stage->child("art")) art->removeFromParent();
                 if (isAtTable()) leave();
             });
    }

    void look() {
        if (!steps.front().first()) return;
        auto action = std::move(steps.front().second);
        steps.pop_front();
        took = Clock::now() - std::exchange(since, Clock::now());
        action();
    }
    void watchSlide() {
        auto table = shown("gameLoader");
        if (unseen < 0 && table && table->x < stage::screenWidth) unseen = 1 - table->x / stage::screenWidth;
    }
    stage::Node* shown(const std::string& name) {
        auto node = program.stage->find(name);
        return node && node->isShown() ? node : nullptr;
    }
    bool isAtTable() { return shown("gameLoader") && !shown("menuGame"); }
    bool isAtMenu() { return shown("menuGame") && !shown("gameLoader"); }
    void tap(const std::string& name) { shown(name)->raise(stage::PointerEvent(stage::Pointer::click, {})); }
    void leave() { program.stage->pressKey("Escape"); }
    void tell(Clock::duration time) { std::cout << std::chrono::duration<double>(time).count() << " "; }
    Clock::duration waited() const { return Clock::now() - since; }
    static std::size_t memory() {
        std::size_t all = 0, held = 0;
        std::ifstream("/proc/self/statm") >> all >> held;
        return held * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) / 1024;
    }

    app::Program& program;
    std::deque<std::pair<std::function<bool()>, std::function<void()>>> steps;
    Clock::time_point since = Clock::now();
    Clock::duration took{}; // the last step
    int frames = 0;
    float unseen = -1;
    std::size_t atMenu = 0;
    base::Timer timer{1ms, this, &Evening::look};
};

int main(int count, char** words) {
    Clock::time_point born{Clock::duration(std::atoll(words[1]))};
    app::Options options;
    options.language = "vi";
    options.home = words[2];
    options.width = std::atoi(words[3]);
    options.height = options.width * 9 / 16;
    app::Program program(options);
    program.start();
    Evening evening(program, born, count > 4);
    program.loop.run();
}
