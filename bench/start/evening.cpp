#include "Walk.h"
#include "stage/Picture.h"
#include "ui/DynamicAssetsManager.h"
#include <fstream>

// evening START HOME WIDTH [offer]: goes a person's way from the start of the process, which was at START of
// the steady clock, through the offer to play offline and the menu to the table of each game and back. Prints
//   - how long the offer took, and how long the way from the first tap on a game to the end of the slide;
//   - how much of that slide was over when the table was first seen;
//   - the memory held at that table in KiB, and the frames drawn until then;
//   - the memory held at the menu before the first game, and after the last one.
// With the last word it ends at the offer.
class Evening : public Walk {
public:
    Evening(app::Program& program, Clock::time_point born, bool isShort) : Walk(program) {
        program.stage->draw = [=, this, draw = program.stage->draw] {
            int before = this->program.window.framesDrawn();
            draw();
            bool isNew = this->program.window.framesDrawn() > before;
            if (isNew && !isOffered && shown(offer)) {
                isOffered = true;
                tell(Clock::now() - born);
                if (isShort) end();
            }
            watchSlide();
        };
        when([this] { return isOffered; }, [this] { tap(offer); });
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
    }

private:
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

    void watchSlide() {
        auto table = shown("gameLoader");
        if (unseen < 0 && table && table->x < stage::screenWidth) unseen = 1 - table->x / stage::screenWidth;
    }
    bool isAtTable() { return shown("gameLoader") && !shown("menuGame"); }
    bool isAtMenu() { return shown("menuGame") && !shown("gameLoader"); }
    void leave() { program.stage->pressKey("Escape"); }
    static std::size_t memory() {
        std::size_t all = 0, held = 0;
        std::ifstream("/proc/self/statm") >> all >> held;
        return held * static_cast<std::size_t>(sysconf(_SC_PAGESIZE)) / 1024;
    }

    static constexpr const char* offer = "playOfflineOffer/btnPlayOffline";
    bool isOffered = false;
    float unseen = -1;
    std::size_t atMenu = 0;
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
