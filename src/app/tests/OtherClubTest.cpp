#include "Start.h"
#include "club/GameServer.h"
#include "stage/Photo.h"
#include <nlohmann/json.hpp>

namespace {

// A club that has games, icons and art of its own, and nothing of what was added here.
class OtherClubTest : public StartTest {
protected:
    OtherClubTest() {
        for (int game : {34, 40, 41, 42, 48, 200, 201, 209}) {
            (*games)[std::to_string(game)] = {{"gamePath", "G" + std::to_string(game) + ".bin"},
                                              {"configPath", "texts-4.txt"}};
        }
        // It still answers while what belongs to this test alone is gone.
        portal.serveStrangers("config", [games = games](const club::Portal::Call&) {
            return club::Portal::row({{"HotLine", "1"}, {"GameAndConfigPath", games->dump()}});
        });
        portal.serve("roomgame", [server = told.key()](const club::Portal::Call&) {
            return club::Portal::row({{"serverid", server}});
        });
    }
    // Into Tài xỉu, where the club says that it is played, and back to the menu.
    void visitTaiXiu() {
        root->webserviceInfo().set("ServerPort_48", "127.0.0.1:1");
        root->loadGame(48);
        until([&] {
            if (!loop.isPending()) advance(100ms); // the club is asked anew after a while
            return told.isConnected();
        });
        advance(1s);
        press("gameLoader/btnMenu");
        press("roiban_btn");
        until([&] { return !told.isConnected(); });
        advance(1s);
        until([&] { return shows("menuGame"); });
    }

    const std::shared_ptr<net::Json> games = std::make_shared<net::Json>();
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

TEST_F(OtherClubTest, AGameThatItDoesntHaveIsOnlyPlayedOffline) {
    games->erase("34");
    enter();
    settle();
    EXPECT_TRUE(shows("game_40"));
    EXPECT_FALSE(shows("game_34"));
    screen->find<menu::MenuGame>("menuGame")->showCategory(menu::ListGameCategory::GAME_OFFLINE);
    EXPECT_TRUE(shows("game_10034"));
    root->loadGame(10034);
    until([&] { return shows("gameLoader"); });
}

TEST_F(OtherClubTest, WhereTaiXiuIsPlayedIsAskedOnce) {
    enter();
    visitTaiXiu();
    root->reLoadLanguage("en");
    untilInMenu("menuGame");
    visitTaiXiu();
    EXPECT_EQ(std::ranges::count(portal.calls(), "roomgame"), 1);
}

TEST_F(OtherClubTest, WhereNobodyPlaysTaiXiuAnyMoreTheClubIsAskedAnew) {
    enter();
    club::GameServer silent; // something else takes the line there by now
    silent.onMessage = [](auto&) {};
    for (auto& before : {std::string("127.0.0.1:1"), silent.key()}) {
        root->urlGamePath().servers[48] = before; // as it was when he last played
        visitTaiXiu();
    }
}

// A club may spread its players over several servers, and name another one each time.
TEST_F(OtherClubTest, WhoseGameServerAnswersStaysThere) {
    club::GameServer near;
    near.onMessage = [&](auto&) { near.send({0, 49, {{"st", "T1"}}}); };
    enter();
    root->webserviceInfo().set("ServerPort_40", near.key());
    root->loadGame(40);
    until([&] { return near.received.size() == 2; });
    for (int second = 0; second < 10; ++second) {
        advance(1s);
        settle();
    }
    EXPECT_TRUE(near.isConnected());
    EXPECT_EQ(std::ranges::count(portal.calls(), "roomgame"), 0);
}

// A hotspot's page came in its place.
TEST_F(OtherClubTest, ArtThatGotLostAtTheStartIsThereWhenThePlayerComesBackFromATable) {
    const std::string lost = "/art/vi/1.0/atlasGeneral.png";
    portal.web.put(lost, {"<html>Sign in"});
    storeSignIn("matkhau");
    startAtPortal();
    until([&] {
        if (!loop.isPending()) advance(100ms);
        return shows("menuGame") && !root->account().loginToken().empty();
    });
    std::string kept = home + "/cache/vi/1.0/atlasGeneral.png";
    EXPECT_FALSE(device::fileExists(kept));
    stage::Ref<stage::Node> menu = screen->find("menuGame");
    portal.web.put(lost, {club::servedFile("atlas/vi/0/atlasGeneral.png")});
    until([&] {
        if (!loop.isPending()) advance(1s);
        return device::fileExists(kept);
    });
    settle();
    EXPECT_EQ(screen->find("menuGame"), menu.get()); // nothing changes before his eyes
    visitTaiXiu();
    EXPECT_NE(screen->find("menuGame"), menu.get());
}

TEST_F(OtherClubTest, GamesWithoutAPictureShowAllTheSame) {
    auto icon = [this](int game, int kind, const char* path) {
        return net::Json{
            {"gameId", game}, {"kindGame", kind}, {"imagePath", *path ? portal.web.address(path) : ""}};
    };
    constexpr int other = 1001, gone = 1002,
                  unknown = 1999; // pages of the web; the club doesn't have the last
    net::Json icons{icon(40, 2, "/nothing.png"),
                    icon(41, 2, ""),
                    icon(other, menu::ListGameCategory::GAME_KY_NANG, "/art/vi/phom.png"),
                    icon(gone, 2, "/nothing.png"),
                    icon(unknown, 2, "/art/vi/phom.png"),
                    icon(42, 2, "/large.jpg")};
    portal.web.put("/large.jpg", {stage::photo::jpeg(stage::Pixels(2000, 1800), 90)});
    portal.web.put(
        "/glconfig/vi/glconfig.txt",
        {net::Json{{"resources", {{"gameCategory", icons}}}, {"config", {{"lbTable", "B"}}}}.dump()});
    enter();
    settle();
    EXPECT_TRUE(shows("game_40/picture") && shows("game_41/picture") && shows("game_1001/picture"));
    auto large = [&] { return screen->find<stage::Picture>("game_42/picture")->image()->area.width; };
    EXPECT_EQ(large(), 500); // enough
    device::writeFile(ui::DynamicAssetsManager::iconPath("vi", portal.web.address("/large.jpg")), "");
    portal.web.put("/large.jpg", {.status = 404});
    enter();
    settle();
    EXPECT_EQ(large(), 500); // it was decoded once
    EXPECT_EQ(text("game_1002/txtName"), "Game web");
    EXPECT_FALSE(shows("game_1999"));
    EXPECT_EQ(root->text("lbTable") + root->text("lbInviteFriends"), "BMời bạn bè"); // theirs, and ours

    auto menu = screen->find<menu::MenuGame>("menuGame");
    for (int category : {menu::ListGameCategory::GAME_KY_NANG, menu::ListGameCategory::GAME_MINI}) {
        menu->showCategory(category);
        EXPECT_TRUE(shows("game_1001/picture"));
        EXPECT_FALSE(shows("game_40"));
    }
}

} // namespace
