#include "Walk.h"

// afar START SETTINGS HOME: goes into a club that is far away. Started with a home that has no language yet,
// it prints how long the way from its choice to the menu took; else those from the start of the process,
// which was at START nanoseconds of the clock on the wall, to the menu, from the tap on a game to the boards
// of its lobby, and on to a table.
class Afar : public Walk {
public:
    Afar(app::Program& program, std::chrono::system_clock::time_point born) : Walk(program) {
        when([this] { return shown(language) || shown("menuGame"); },
             [=, this] {
                 if (shown(language)) return choose();
                 tell(std::chrono::system_clock::now() - born);
                 play();
             });
    }

private:
    void choose() {
        tap(language);
        when([this] { return shown("menuGame"); },
             [this] {
                 tell(took);
                 end();
             });
    }
    void play() {
        when([this] { return shown(game) && waited() > 2s; }, [this] { tap(game); });
        when([this] { return shown(board); },
             [this] {
                 tell(took);
                 tap(board);
             });
        when([this] { return shown("btnMenu") && !shown(board); },
             [this] {
                 tell(took);
                 end();
             });
    }

    static constexpr const char *language = "LanguageSelectPopup/btnOk", *game = "game_40/game_40",
                                *board = "BtnJoinGame";
};

int main(int, char** words) {
    std::chrono::system_clock::time_point born{std::chrono::nanoseconds(std::atoll(words[1]))};
    app::Program program(atClub(words[2], words[3]));
    program.start();
    Afar afar(program, born);
    program.loop.run();
}
