#include "Start.h"
#include "club/GameServer.h"
#include <nlohmann/json.hpp>

namespace {

// A club that has games, icons and art of its own, and nothing of what was added here.
class OtherClubTest : public StartTest {
protected:
    OtherClubTest() {
        for (int game : {34, 40, 41, 42, 48, 200, 201, 209}) {
            games[std::to_string(game)] = {{"gamePath", "G" + std::to_string(game) + ".bin"},
                                           {"configPath", "texts-4.txt"}};
        }
        portal.serveStrangers("config", [this](const club::Portal::Call&) {
            return club::Portal::row({{"HotLine", "1"}, {"GameAndConfigPath", games.dump()}});
        });
        portal.serve("roomgame", [this](const club::Portal::Call&) {
            return club::Portal::row({{"serverid", told.key()}});
        });
    }
    // Into Tài xỉu, where the club says that it is played, and back to the menu.
    void visitTaiXiu() {
        root->webserviceInfo().set("ServerPort_48", "127.0.0.1:1");
        root->loadGame(48);
        until([&] { return told.isConnected(); });
        advance(1s);
        press("gameLoader/btnMenu");
        press("roiban_btn");
        until([&] { return !told.isConnected(); });
        advance(1s);
        until([&] { return shows("menuGame"); });
    }

    net::Json games;
    club::GameServer told; // where it sends people
};

TEST_F(OtherClubTest, GamesOpenWhateverTheirFilesAreCalledThere) {
    enter();
    for (int game : {34, 40, 41, 42, 200, 201, 209}) {
        SCOPED_TRACE(game);
        root->loadGame(game);
        until([&] { return shows("gameLoader"); });
        advance(1s);
        root->slideToMenu();
        advance(1s);
        ASSERT_FALSE(shows("gameLoader"));
    }
}

TEST_F(OtherClubTest, WhereTaiXiuIsPlayedIsAskedOnce) {
    enter();
    visitTaiXiu();
    root->reLoadLanguage("en");
    advance(3s);
    until([&] { return shows("menuGame"); });
    visitTaiXiu();
    EXPECT_EQ(std::ranges::count(portal.calls(), "roomgame"), 1);
}

} // namespace
