#include "Walk.h"
#include <ctime>

// rest SETTINGS HOME: signed in at a club that greets him with its wheel, goes on to the menu, to a page on
// which nothing moves, to one with a light, to a lobby, and to a table until it is his turn. At each of these
// places nobody touches anything for some seconds: prints the processor seconds a second that the process
// takes then, and the frames a second that it draws.
class Rest : public Walk {
public:
    explicit Rest(app::Program& program) : Walk(program) {
        tapOn("LanguageSelectPopup/btnOk");
        restAt("compoDailyBonus/btnSpin");
        for (auto gift : {"compoDailyBonus", "compoVipPointUp", "CompoBigBannerPromotion"}) leave(gift);
        restAt("EventHighLight_0");
        tapOn("btnCompoFunctionInMenu");
        tapOn("compoFunctionInMenuItem_4");
        restAt("CompoCauHinh");
        goBack();
        tapOn("BtnQuest");
        restAt("compoUserMission");
        goBack();
        tapOn("game_41/game_41");
        tapOn("compoReceiveInviteJoinBoard/btnCancel");
        restAt("BtnJoinGame", 12s); // the last sound's device is closed by then
        goBack();
        tapOn("game_41/game_41");
        tapOn("compoReceiveInviteJoinBoard/btnAgree");
        restAt("yourTurn");
        when([] { return true; }, end);
    }

private:
    void tapOn(const std::string& name) {
        when([=, this] { return waited() > 2s && shown(name); }, [=, this] { tap(name); });
    }
    void leave(const std::string& page) {
        when([=, this] { return waited() > 2s && shown(page); },
             [this] { program.stage->pressKey("Escape"); });
    }
    void goBack() {
        when([] { return true; }, [this] { program.stage->pressKey("Escape"); });
    }
    void restAt(const std::string& name, Clock::duration pause = 3s) {
        when([=, this] { return waited() > pause && shown(name); },
             [this] {
                 timer.stop();
                 int frames = program.window.framesDrawn();
                 std::clock_t before = std::clock();
                 program.loop.after(span, [=, this] {
                     std::cout << double(std::clock() - before) / CLOCKS_PER_SEC / span.count() << " "
                               << (program.window.framesDrawn() - frames) / span.count() << " ";
                     timer.start();
                 });
             });
    }

    static constexpr std::chrono::seconds span{5};
};

int main(int, char** words) {
    app::Program program(atClub(words[1], words[2]));
    program.start();
    Rest rest(program);
    program.loop.run();
}
