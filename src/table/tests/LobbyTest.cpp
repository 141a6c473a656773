#include "club/GameServer.h"
#include "club/PlainClub.h"
#include "kit/Kit.h"
#include "kit/TableHost.h"
#include "plain/PlainGame.h"
#include "table/lobby/ListBoardNew.h"

using namespace session;
using testing::Contains;
using testing::ElementsAre;
using testing::Not;

namespace {

struct Board {
    int id;
    double bet;
    int players;
    int locked = 0, password = 0;
};

class LobbyTest : public LoopTest, public TableHost<plain::PlainGame> {
protected:
    LobbyTest() : TableHost(40, "") {
        club.admit({member, "An", 250000, "geheim"});
        host->on(CustomEvent::REMOVE_GAME, &client,
                 [this](base::Event& event) { menuMessage = static_cast<CustomEvent&>(event).data.message; });
        launch();
    }
    void waitForInvitation() {
        TableHost::signIn(club.key());
        advance(500ms);
        until([&] { return shows("compoReceiveInviteJoinBoard"); });
    }
    void signIn() {
        waitForInvitation();
        press("compoReceiveInviteJoinBoard/btnCancel");
        advance(1s);
    }

    static Json row(const Board& board) {
        Json people = Json::array();
        for (int i = 0; i < board.players; ++i)
            people.push_back({{"uid", 50 + i}, {"nn", "Nguyễn Thị Hồng"}, {"pos", i + 1}});
        return {board.id,
                "Default_" + std::to_string(board.id),
                "b",
                true,
                false,
                false,
                board.players,
                4,
                {{"bc", 0, board.bet},
                 {"arn", 5, people.dump()},
                 {"oid", 3, 50},
                 {"lb", 3, board.locked},
                 {"pass", 3, board.password}}};
    }
    void list(const std::vector<Board>& boards) {
        Json rows = Json::array();
        for (auto& each : boards) rows.push_back(row(each));
        client.receive({0, 15, {{"rl", rows}}});
        advance(50ms);
    }
    void say(const std::string& code, const Json& body) {
        client.receive({1, 0, {{"c", code}, {"p", body}}});
        advance(50ms);
    }
    // The boards from the top down.
    std::vector<std::string> listed() const {
        std::vector<stage::Ref<stage::Node>> rows;
        for (auto& each : host->find<stage::Sprite>("listBoard/boards")->children()) rows.push_back(each);
        std::ranges::sort(rows, {}, [](auto& each) { return each->y; });
        std::vector<std::string> names;
        for (auto& each : rows) names.push_back(each->name);
        return names;
    }
    void tapGroup(const std::string& title) {
        for (auto& tab : host->find<stage::Sprite>("lr")->children()) {
            if (static_cast<stage::Sprite*>(tab.get())->find<stage::Text>("label")->text() != title) continue;
            tab->raise(stage::PointerEvent(stage::Pointer::click, {}));
            return;
        }
        FAIL() << "no group " << title;
    }
    std::string ownGroup() const {
        for (auto& tab : host->find<stage::Sprite>("lr")->children()) {
            auto title = static_cast<table::ListRoomRoomTitle*>(tab.get());
            if (title->isSelected()) return title->group.roomName;
        }
        return "";
    }
    bool isLoaded() const { return textOf("gameName/txt") == "Tiến lên"; }

    club::PlainClub club;
    std::string menuMessage = "-";
};

TEST_F(LobbyTest, BoardsStandInTheOrderThatThePlayerChooses) {
    signIn();
    // More than 32 bits hold, and two that only their number tells apart.
    list({{8, 0, 0}, {7, 9000, 0}, {6, 5e9, 1}, {5, 2000, 2}, {4, 2000, 2}, {3, 2000, 4}});
    EXPECT_THAT(listed(), ElementsAre("6", "3", "4", "5", "7", "8"));
    press("btnSortNumUser"); // its first tap brings the emptiest
    EXPECT_THAT(listed(), ElementsAre("6", "4", "5", "3", "7", "8"));
    press("btnSortCuoc");
    EXPECT_THAT(listed(), ElementsAre("4", "5", "3", "6", "8", "7"));
    client.receive({0, 44, {{"r", 5}}});
    client.receive({0, 6, {{"r", row({9, 1000, 1})}}});
    EXPECT_THAT(listed(), ElementsAre("9", "4", "3", "6", "8", "7"));

    // What a new one is played for may come after it.
    Json all = row({10, 3000, 1}), bare = all;
    bare[8] = Json::array();
    client.receive({0, 6, {{"r", bare}}});
    client.receive({0, 11, {{"r", 10}, {"vl", all[8]}}});
    say("urd", {{"rid", 10}});
    EXPECT_EQ(textOf("boards/10/lbBetCoin"), "3,000");
    EXPECT_EQ(listed()[3], "10");
}

TEST_F(LobbyTest, ADragScrollsAndJoinsNothing) {
    signIn();
    std::vector<Board> boards;
    for (int i = 20; i < 40; ++i) boards.push_back({i, 1000, 1});
    list(boards);
    auto rows = host->find("listBoard/boards");
    float before = rows->y;
    root->pressPointer({1170, 500});
    for (float y = 500; y > 200; y -= 20) {
        root->movePointer({1170, y});
        advance(17ms);
    }
    root->releasePointer({1170, 200});
    advance(2s);
    EXPECT_LT(rows->y, before - 200);
    before = rows->y;
    list(boards); // told again, perhaps because one has changed
    EXPECT_EQ(rows->y, before);
    EXPECT_THAT(club.heard, Not(Contains("jr")));
}

TEST_F(LobbyTest, ARowFollowsItsBoardAndSaysHowToComeIn) {
    signIn();
    list({{25, 2000, 1}, {26, 1000, 4}, {27, 900, 1, 1}, {28, 800, 1, 1, 1}});
    EXPECT_TRUE(shows("boards/25/BtnJoinGame"));
    EXPECT_TRUE(shows("boards/26/BtnWatchGame"));
    EXPECT_TRUE(shows("boards/27/BtnJoinLocked"));
    EXPECT_TRUE(shows("boards/28/BtnJoinPassword"));
    EXPECT_EQ(textOf("boards/25/lbOwner"), "Nguyễn Thị H...");
    press("boards/27/BtnJoinLocked");
    EXPECT_EQ(textOf("CompoNotify/txt_Notify"), "Không thể tham gia bàn bị khóa!");
    press("boards/28/BtnJoinPassword");
    EXPECT_EQ(textOf("CompoInputPassword/lbRoomName"), "Bình Dân");

    press("boards/25/BtnJoinGame"); // its answer is waited for, and the news go on
    say("lb", {{"rid", 25}, {"lb", 1}});
    say("cbps", {{"rid", 25}, {"rd", 1}});
    say("ubt", {{"rid", 26}, {"bc", 3000}, {"to", 20}, {"rules", ""}});
    EXPECT_TRUE(shows("boards/25/BtnJoinPassword"));
    EXPECT_EQ(textOf("boards/26/lbBetCoin"), "3,000");
    EXPECT_EQ(listed()[0], "26");
    until([&] { return std::ranges::count(club.heard, "jr") == 1; });
}

TEST_F(LobbyTest, ARowShowsWhoIsThereWhicheverMessageComesFirst) {
    signIn();
    list({{25, 2000, 1}});
    say("urd", {{"rid", 25}});
    client.receive({0, 11, {{"r", 25}, {"vl", {row({25, 2000, 4})[8][1]}}}});
    advance(50ms);
    EXPECT_TRUE(shows("boards/25/BtnWatchGame"));
}

TEST_F(LobbyTest, ABoardHasAtMostTheSeatsThatItNamesAndThoseOfItsGame) {
    signIn();
    auto seats = [&](int most, bool isSolo = false) {
        if (most > 0) say("ump", {{"map", most}, {"mip", 2}});
        Json board = row({25, 2000, 1}); // names 4
        board[8].push_back({"isolo", 1, isSolo});
        client.receive({0, 15, {{"rl", {board}}}});
        advance(50ms);
        return textOf("boards/25/lbNumUser");
    };
    EXPECT_EQ(seats(9), "1/4");
    EXPECT_EQ(seats(3), "1/3");
    EXPECT_EQ(seats(3, true), "1/2");
    global.gameID = 41; // whose club says so only at a table
    EXPECT_EQ(seats(0), "1/4");
    EXPECT_EQ(seats(2), "1/2");
    global.gameID = 40;
    EXPECT_EQ(seats(0), "1/3"); // as it was told
}

TEST_F(LobbyTest, ThePlayerIsShownBeforeTheServerKnowsHim) {
    global.profile = {member, "An", "", 250000};
    host->lobbyScreen().showMyInfo();
    EXPECT_EQ(textOf("txtName"), "An");
    EXPECT_EQ(textOf("txtMyCoin"), "250,000");
    signIn();
    global.minBet = 300000;
    press("cn");
    EXPECT_EQ(textOf("txt_Notify"), global.configured("RequrireNapGold"));

    host->globalComponents().compoNotify().Hide();
    global.Me()->setVariable("c", 0);
    host->raise(session::HeaderEvent(session::HeaderEvent::TAO_BAN_RIENG));
    EXPECT_EQ(textOf("txt_Notify"), global.configured("RequrireNapGold"));
    EXPECT_FALSE(shows("CompoBETDialog"));
}

TEST_F(LobbyTest, WhoCantEnterAGroupStaysInHisOwn) {
    signIn();
    EXPECT_EQ(ownGroup(), "b");
    EXPECT_EQ(global.minBet, 1000);
    EXPECT_EQ(textOf("lr/lrt/bets"), "1,000 – 100,000");
    tapGroup("VIP");
    EXPECT_EQ(textOf("CompoNotify/txt_Notify"),
              "Tài khoản bạn không đủ để vào phòng VIP. Điều kiện vào phòng VIP phải có 5,000,000 Chip");
    EXPECT_EQ(ownGroup(), "b");

    tapGroup("Đại Gia"); // on another server
    EXPECT_EQ(ownGroup(), "a");
    EXPECT_FALSE(isLoaded());
    until([&] { return isLoaded(); });
    EXPECT_NE(global.socketKey, club.key());
    EXPECT_EQ(global.minBet, 10000);

    tapGroup("Bình Dân");
    say("err", {{"ec", 0}, {"msg", "Phòng đã đóng"}});
    EXPECT_EQ(ownGroup(), "a");
    until([&] { return isLoaded(); });
    EXPECT_EQ(ownGroup(), "a");
}

TEST_F(LobbyTest, WhoIsRefusedWithoutAWordReadsThatHeIsntLetIn) {
    signIn();
    until([&] { return isLoaded(); });
    host->lobbyScreen().showLoading();
    client.receive({0, 4, {{"ep", 7}}});
    advance(3s);
    EXPECT_FALSE(shows("listBoard/loading"));
    EXPECT_EQ(textOf("CompoNotify/txt_Notify"), stage::Clip::caption("not-let-in"));
}

TEST_F(LobbyTest, WhoGetsNoTableBeforeTheBoardsHaveComeStillNeedsThem) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    TableHost::signIn(server.key());
    until([&] { return server.received.size() == 2; });
    client.receive({0, 1, {{"id", member}, {"un", "1001"}, {"zn", "ZVoro"}, {"ep", 0}}}, server.key());
    client.receive({0, 4, {{"r", {1, "b", "b", false, false, false, 1, 500}}}});
    for (bool isHeard : {true, false}) {
        say("iv", {{"uid", 8}, {"nn", "Bé"}, {"bc", 500}, {"to", 20}, {"pos", 2}});
        press("compoReceiveInviteJoinBoard/btnAgree");
        if (isHeard) say("umb", Json::object());
        advance(1s);
        EXPECT_EQ(host->find("listBoard/empty")->alpha, 0); // he waits for a table
        advance(isHeard ? 4s : 21s);
        until([&] { return server.received.back().requestId == 50; });
    }
}

TEST_F(LobbyTest, WhoseGroupDoesntAnswerComesBackToHisOwn) {
    signIn();
    host->raise(LoadNewRoomEvent(LoadNewRoomEvent::LOAD, {.RoomName = "a", .ServerIP = "127.0.0.1:1"}));
    EXPECT_FALSE(isLoaded());
    for (int i = 0; i < 25 && !isLoaded(); ++i) {
        advance(1s);
        until([] { return true; });
    }
    until([&] { return isLoaded(); });
    EXPECT_EQ(global.socketKey, club.key());
    EXPECT_EQ(ownGroup(), "b");
    EXPECT_EQ(menuMessage, "-");
}

// Something takes the line, and says nothing.
TEST_F(LobbyTest, WhoHearsNothingAfterHisSignInIsBackInTheMenu) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    TableHost::signIn(server.key());
    until([&] { return server.received.size() == 2; });
    advance(20s);
    EXPECT_EQ(menuMessage, global.configured("CannotConnectMessage"));
}

TEST_F(LobbyTest, ALineThatComesBackBringsTheBoards) {
    signIn();
    until([&] { return isLoaded(); });
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(1s);
    EXPECT_TRUE(shows("CompoNotify/btnQuit"));
    advance(2s);
    until([&] { return !shows("CompoNotify"); });
    advance(1s);
    until([&] { return isLoaded(); });
    EXPECT_EQ(ownGroup(), "b");
}

TEST_F(LobbyTest, ALineIsTriedAsLongInEachGroup) {
    signIn();
    tapGroup("Đại Gia"); // on another server
    until([&] { return isLoaded(); });
    club.cut();
    until([&] { return !client.isConnected(global.socketKey); });
    EXPECT_EQ(client.getReconnectTimeCountDown(global.socketKey), 60s);
}

TEST_F(LobbyTest, BoardsMayComeBeforeTheLobby) {
    signIn();
    until([&] { return isLoaded(); });
    client.receive({0, 4, {{"r", row({5, 500, 0})}, {"ul", {{member, "1001", 0, 1, Json::array()}}}}});
    ASSERT_TRUE(host->isGame());
    list({{7, 500, 0}, {8, 1000, 1}});
    client.receive({0, 4, {{"r", {1, "b", "b", false, false, false, 1, 500}}}});
    EXPECT_TRUE(host->isLobby() && isLoaded());
    EXPECT_EQ(ownGroup(), "b"); // its number is the group's
    EXPECT_FALSE(shows("listBoard/loading"));
    EXPECT_EQ(listed().size(), 2u);
}

TEST_F(LobbyTest, WhoIsSentToTheLobbyWithoutItsBoardsAsksForThem) {
    signIn();
    until([&] { return isLoaded(); });
    auto sendAway = [&] {
        client.receive({0, 4, {{"r", row({5, 500, 0})}, {"ul", {{member, "1001", 0, 1, Json::array()}}}}});
        ASSERT_TRUE(host->isGame());
        client.receive({0, 4, {{"r", {1, "b", "b", false, false, false, 1, 500}}}});
        advance(1s);
    };
    sendAway();
    until([&] { return isLoaded(); });
    global.gameID = 48;
    club.heard.clear();
    sendAway();
    until([&] { return std::ranges::count(club.heard, "jr") == 1; }); // the next board
}

TEST_F(LobbyTest, WhoseSessionIsGoneIsToldInTheLobby) {
    signIn();
    client.tell(net::VeskServerEvent::RECONNECT, {.result = false});
    until([&] { return textOf("CompoNotify/txt_Notify").starts_with("Kết nối của bạn đã mất quá lâu"); });
    EXPECT_TRUE(host->isLobby());
}

TEST_F(LobbyTest, QuickPlaySaysThatItSearchesUntilThereIsATable) {
    signIn();
    until([&] { return isLoaded(); });
    press("cn");
    EXPECT_EQ(textOf("txt_Notify"), global.configured("AutoJoinMessage"));
    until([&] { return host->isGame(); });
    advance(500ms);
    EXPECT_FALSE(shows("CompoNotify"));
}

TEST_F(LobbyTest, WhoAcceptsAnInvitationSeesThatHeIsOnHisWay) {
    waitForInvitation();
    until([&] { return isLoaded(); });
    EXPECT_FALSE(shows("listBoard/loading"));
    press("compoReceiveInviteJoinBoard/btnAgree");
    EXPECT_TRUE(shows("listBoard/loading"));
    say("err", {{"ec", 0}, {"msg", "Bàn đã đủ người"}});
    EXPECT_FALSE(shows("listBoard/loading"));
}

TEST_F(LobbyTest, NothingOfALostMatchIsLeftAtTheNextTable) {
    signIn();
    global.setPlaying(true);
    client.receive({0, 4, {{"r", row({5, 500, 0})}, {"ul", {{member, "1001", 0, 1, Json::array()}}}}});
    EXPECT_TRUE(host->isGame());
    EXPECT_FALSE(global.isPlaying()); // or its owner could never deal
}

// Some servers tell of a lock only when it changes.
TEST_F(LobbyTest, WhoComesToATableSeesWhetherItIsLocked) {
    signIn();
    constexpr int other = 8;
    auto come = [&](int table, int isLocked, int owner, int command = 4) {
        Json room{table,
                  std::to_string(table),
                  "b",
                  true,
                  false,
                  false,
                  2,
                  4,
                  {{"lb", 2, isLocked}, {"bc", 3, 1000}},
                  0,
                  10,
                  owner};
        Json users{{member, "1001", 0, 1, Json::array()}, {other, "8", 0, 2, Json::array()}};
        client.receive({0, command, {{"r", room}, {"ul", users}}});
        return host->find<stage::Clip>("OKhoa_mc");
    };
    auto lock = come(105, 1, other);
    EXPECT_TRUE(lock->isShown() && lock->currentFrame() == 2);
    EXPECT_FALSE(come(106, 0, other)->isShown());
    client.receive({0, 47, {{"r", 106}, {"u", member}}}); // from now on he may lock it
    EXPECT_TRUE(lock->isShown() && lock->currentFrame() == 1);
    come(106, 1, member, 53); // it has been locked while his line was away
    EXPECT_EQ(lock->currentFrame(), 2);
}

TEST_F(LobbyTest, AGameWithOneBoardForAllGoesStraightToIt) {
    signIn();
    for (int game : {48, 209}) {
        client.receive({0, 4, {{"r", {1, "b", "b", false, false, false, 1, 500, Json::array()}}}});
        global.gameID = game;
        club.heard.clear();
        list({{5, 0, 0}, {6, 0, 0}});
        until([&] { return std::ranges::count(club.heard, "jr") == 1; });
        client.receive({0, 4, {{"r", row({5, 500, 0})}, {"ul", {{member, "1001", 0, -1, Json::array()}}}}});
        list({{6, 0, 0}, {5, 0, 0}}); // he is there
        client.sendRequest({"last"});
        until([&] { return club.heard.back() == "last"; });
        EXPECT_EQ(std::ranges::count(club.heard, "jr"), 1);
    }
}

} // namespace
