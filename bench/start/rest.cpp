#include "app/Program.h"
#include "stage/Input.h"
#include <ctime>
#include <deque>
#include <iostream>
#include <unistd.h>

using namespace std::chrono_literals;

// rest SETTINGS HOME: signed in at a club, goes to the menu, to a page on which nothing moves, to one with a
// light, to a lobby, and to a table until it is his turn. At each of these places nobody touches anything for
// some seconds: prints the processor seconds a second that the process takes then, and the frames a second
// that it draws.
class Rest : public base::Tied {
public:
    explicit Rest(app::Program& program) : program(program) {
        tapOn("LanguageSelectPopup/btnOk");
        when("EventHighLight_0");
        measure();
        tapOn("btnCompoFunctionInMenu");
        tapOn("compoFunctionInMenuItem_4");
        measure();
        goBack();
        tapOn("BtnQuest");
        measure();
        goBack();
        tapOn("game_41");
        tapOn("compoReceiveInviteJoinBoard/btnCancel");
        measure();
        goBack();
        tapOn("game_41");
        tapOn("compoReceiveInviteJoinBoard/btnAgree");
        when("yourTurn");
        measure();
        steps.push_back([] {
            std::cout << std::endl;
            _exit(0);
            return true;
        });
        timer.start();
    }

private:
    stage::Node* shown(const std::string& name) {
        auto node = program.stage->find(name);
        return node && node->isShown() && since() > 2s ? node : nullptr;
    }
    void when(const std::string& name) {
        steps.push_back([=, this] { return shown(name); });
    }
    void tapOn(const std::string& name) {
        steps.push_back([=, this] {
            auto node = shown(name);
            if (node) tap(*node);
            return node;
        });
    }
    void tap(stage::Node& node) {
        auto box = node.ownBounds();
        stage::Point middle = node.toStage({box.x + box.width / 2, box.y + box.height / 2});
        program.stage->pressPointer(middle);
        program.stage->releasePointer(middle);
        program.stage->losePointer();
    }
    void goBack() {
        steps.push_back([this] {
            program.stage->pressKey("Escape");
            return true;
        });
    }
    void measure() {
        steps.push_back([this] { return since() > 3s; });
        steps.push_back([this] {
            timer.stop();
            int frames = program.window.framesDrawn();
            std::clock_t before = std::clock();
            program.loop.after(span, [=, this] {
                std::cout << double(std::clock() - before) / CLOCKS_PER_SEC / span.count() << " "
                          << (program.window.framesDrawn() - frames) / span.count() << " ";
                timer.start();
            });
            return true;
        });
    }
    base::Time since() const { return program.loop.now() - last; }
    void look() {
        if (!steps.front()()) return;
        steps.pop_front();
        last = program.loop.now();
    }

    static constexpr std::chrono::seconds span{5};
    app::Program& program;
    std::deque<std::function<bool()>> steps;
    base::Time last{0};
    base::Timer timer{100ms, this, &Rest::look};
};

int main(int, char** words) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    app::Options options;
    options.language = "vi";
    options.settings = words[1];
    options.home = words[2];
    app::Program program(options);
    program.start();
    Rest rest(program);
    program.loop.run();
}
