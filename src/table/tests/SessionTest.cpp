#include "RecordedTable.h"
#include "club/GameServer.h"
#include "ui/tests/QuietRoot.h"
#include <nlohmann/json.hpp>

using namespace session;
using net::Json;
using net::Message;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

namespace {

const char* const texts = R"({"config": {"LoginFailedMessage": "Login Fail!", "MaintainDialog": "Bảo trì",
    "CannotConnectMessage": "Can't connect", "MakeFriendReceiveMessage": "{0} muốn kết bạn",
    "MakeFriendSentMessage": "Đã gửi", "AlreadyIsFriendMessage": "{0} đã là bạn",
    "MaintainMessage": "{0} phút nữa, {1} phút", "MessageNoticeOwnerKickOut": "Bạn bị mời ra",
    "TimeOutTextDefault": "15,15s;20,20s;30,30s", "ListEmotionList": ["cuoi.swf"],
    "ConfirmStartMatchMessage": "{0} {1}", "ConfirmStartMatchMessageWithRules": "{0} {1} {2}",
    "lbWithRule": "luật", "RuleTLMNN_NhatNhi": "Nhất nhì", "EndMatchErrorMessage": "Match Error.",
    "StandUpMessage": "Sau ván", "ViewerCannotChatMessage": "Người xem",
    "LoseAllMoney": "Hết tiền", "RequrireNapGold": "Nạp thêm"}})";

class SessionTest : public LoopTest, public ui::QuietRoot {
protected:
    SessionTest() {
        net::VeskClient::isConnectLocal = false;
        server.onMessage = [](auto&) {};
        global.attach(host);
        global.updateConfig(Json::parse(texts));
        global.updateWebConfig({{"userId", 7},
                                {"email", "an@x"},
                                {"pass", "geheim"},
                                {"gameId", 40},
                                {"serverAndPort", server.key()}});
        client.defaultSocket = server.key();
        host->on(CustomEvent::REMOVE_GAME, &client,
                 [this](base::Event& event) { menuMessage = static_cast<CustomEvent&>(event).data.message; });
    }

    void say(const std::string& code, const Json& body) {
        client.receive({1, 0, {{"c", code}, {"p", body}}});
    }
    void system(int command, const Json& body) { client.receive({0, command, body}, server.key()); }

    // What has gone out since the last look; pings aside.
    std::vector<std::string> sent(std::size_t count) {
        auto news = [&] {
            std::vector<std::string> all;
            for (std::size_t i = looked; i < server.received.size(); ++i) {
                const Message& each = server.received[i];
                if (each.controllerId == 1 && each.content["c"] != "ping") {
                    all.push_back(each.content["c"].get<std::string>() + " " + each.content["p"].dump());
                } else if (each.controllerId == 0) {
                    all.push_back(std::to_string(each.requestId) + " " + each.content.dump());
                }
            }
            return all;
        };
        until([&] { return news().size() >= count; });
        auto result = news();
        looked = server.received.size();
        return result;
    }

    void logIn() {
        client.connectSocket(server.key(), 3s, 20, 10s);
        sent(2);
        system(49, {{"st", "T1"}, {"si", ""}});
        system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    }
    void joinLobby() {
        system(4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}},
                   {"ul",
                    {{7, "7", 0, -1, {{"c", 0, 90000}, {"nn", 0, "an"}}},
                     {8, "8", 0, -1, {{"c", 0, 90000}, {"nn", 0, "<b>bé"}}}}}});
        sent(1);
    }
    void joinTable(int seat = 1, int board = 5) {
        system(4, {{"r",
                    {board,
                     "ban " + std::to_string(board),
                     "A",
                     true,
                     false,
                     false,
                     2,
                     4,
                     {{"bc", 0, 500}, {"to", 0, 20}, {"rules", 0, "1"}},
                     0,
                     10,
                     8}},
                   {"ul",
                    {{7, "7", 0, seat, {{"c", 0, 90000}, {"nn", 0, "an"}, {"bt", 0, 4}}},
                     {8, "8", 0, 2, {{"c", 0, 90000}, {"nn", 0, "bé"}}}}}});
        sent(2);
        host->taken();
    }

    const Json lobby{{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}}};
    void listBoards(std::initializer_list<int> ids) {
        Json rows = Json::array();
        for (int id : ids) rows.push_back({id, "ban " + std::to_string(id), "A", true});
        system(15, {{"rl", rows}});
    }
    void goToTheOneBoard() {
        global.gameID = 48;
        host->screen = RecordedTable::Lobby;
        menuMessage = "-";
        logIn();
    }

    // After a cut line, to the session that he had, or to a new one.
    void comeBack(bool resumed) {
        server.cut();
        until([&] { return !client.isConnected(server.key()); });
        advance(3s);
        EXPECT_TRUE(sent(1)[0].starts_with("49 "));
        system(49, {{"rs", resumed}, {"st", "T2"}});
    }

    club::GameServer server;
    stage::Ref<stage::Stage> root = base::make<stage::Stage>();
    net::VeskClient client;
    Global global;
    net::Ref<RecordedTable> host = base::make<RecordedTable>();
    table::GameLoaderController controller{*host};
    table::GlobalListeners listeners{*host, controller};
    std::size_t looked = 0;
    std::string menuMessage = "-";
};

TEST_F(SessionTest, FromTheLoginToATableAndBackToTheMenu) {
    client.connectSocket(server.key(), 3s, 20, 10s);
    auto first = sent(2);
    EXPECT_EQ(Json::parse(first[0].substr(2)),
              Json::parse(R"({"un": "7", "pw": "geheim", "zn": "ZVoro", "ld": {"uid": 7, "em": "an@x",
                  "pass": "geheim", "gid": 40, "ri": {}, "icmb": true, "mdif": "", "uvdt": "device",
                  "lang": "vi"}})"));
    system(49, {{"st", "T1"}, {"si", ""}, {"rs", false}}); // it had nothing to resume
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    say("lgi", {{"lgd", {Json::array({1, "A"}), Json::array({2, "B"})}}});
    system(4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}}});
    EXPECT_THAT(sent(1), ElementsAre("umb {}"));
    EXPECT_TRUE(host->isLobby());

    host->raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 5}));
    EXPECT_THAT(sent(1), ElementsAre(R"(jr {"pos":-1,"rid":5})"));
    system(4, {{"r",
                {5,
                 "ban 5",
                 "A",
                 true,
                 false,
                 false,
                 2,
                 4,
                 {{"bc", 0, 500}, {"to", 0, 20}, {"rules", 0, "1"}, {"btyp", 0, "1$3"}},
                 0,
                 10,
                 8}},
               {"ul", {{7, "7", 0, -1, Json::array()}}}});
    EXPECT_THAT(sent(2), ElementsAre("176 null", "glb {}"));
    EXPECT_THAT(host->taken(), ElementsAre("groups 2", "seats"));
    EXPECT_TRUE(host->isGame());
    EXPECT_EQ(global.setup.betCoin, 500);
    EXPECT_EQ(global.IdBoard, 3);
    advance(5s);
    until([&] { return server.received.back().content["c"] == "ping"; });

    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));
    EXPECT_TRUE(host->isLobby());
    controller.leaveForMenu();
    EXPECT_EQ(menuMessage, "");
    EXPECT_FALSE(client.isConnected(server.key()));
    advance(10min);
    EXPECT_THAT(host->taken(), Not(Contains("waits")));
}

TEST_F(SessionTest, TheGroupsMayComeBeforeTheAnswerToTheFirstSignIn) {
    client.connectSocket(server.key(), 3s, 20, 10s);
    sent(2);
    say("lgi", {{"lgd", {Json::array({1, "A"}), Json::array({2, "B"})}}});
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    EXPECT_THAT(host->taken(), ElementsAre("groups 2"));
}

TEST_F(SessionTest, ARefusedLoginShowsItsReasonInTheMenu) {
    client.connectSocket(server.key(), 3s, 20, 10s);
    sent(2);
    host->screen = RecordedTable::Game;
    system(1, {{"ec", 1}, {"ep", 1}});
    EXPECT_EQ(menuMessage, "-");
    host->signedIn(); // and the club has no other password for him
    EXPECT_EQ(menuMessage, "Login Fail!");
    EXPECT_THAT(host->taken(), ElementsAre("cleared"));
    EXPECT_THAT(sent(0), IsEmpty());
}

TEST_F(SessionTest, APasswordThatTheClubHasReplacedMeanwhileIsNoReasonToLeave) {
    client.connectSocket(server.key(), 3s, 20, 10s);
    sent(2);
    auto refuse = [&] { system(1, {{"ec", 1}, {"ep", 1}}); };
    auto password = [&] { return Json::parse(sent(1).at(0).substr(2))["pw"]; };
    global.myPassword = "second"; // has come since he tried the first
    refuse();
    EXPECT_EQ(password(), "second");
    refuse();
    global.myPassword = "third";
    host->signedIn();
    EXPECT_EQ(password(), "third");
    EXPECT_EQ(menuMessage, "-");
    refuse(); // once is enough
    EXPECT_EQ(menuMessage, "Login Fail!");
}

TEST_F(SessionTest, WhoLeavesWhileHeIsSignedInAnewStaysAway) {
    client.connectSocket(server.key(), 3s, 20, 10s);
    sent(2);
    system(1, {{"ec", 1}, {"ep", 1}});
    controller.leaveForMenu();
    menuMessage = "-";
    global.myPassword = "second";
    host->signedIn();
    EXPECT_EQ(menuMessage, "-");
    EXPECT_THAT(sent(0), IsEmpty());
}

TEST_F(SessionTest, ALostLineWaitsAndResumesOrGivesUp) {
    logIn();
    joinLobby();
    joinTable();
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(900ms);
    EXPECT_THAT(host->taken(), IsEmpty());
    advance(100ms);
    EXPECT_THAT(host->taken(), ElementsAre("waits"));
    advance(2s);
    EXPECT_THAT(sent(1), ElementsAre(R"(49 {"rt":"T1"})"));
    EXPECT_TRUE(host->waits); // nobody has answered yet
    system(49, {{"rs", false}, {"st", "T2"}});
    EXPECT_TRUE(sent(1)[0].starts_with("1 ")); // the server has forgotten the session
    EXPECT_TRUE(host->waits);
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    EXPECT_FALSE(host->waits);

    global.socketKey = "127.0.0.1:1";
    client.connectSocket(global.socketKey, 1s, 2, 1s);
    for (int i = 0; i < 10 && menuMessage == "-"; ++i) {
        until([&] { return true; });
        std::this_thread::yield();
        advance(1s);
    }
    EXPECT_EQ(menuMessage, "Can't connect");
}

TEST_F(SessionTest, WhoHadNoAnswerToHisSignInSignsInAgain) {
    logIn();
    joinLobby();
    comeBack(false);
    EXPECT_TRUE(sent(1)[0].starts_with("1 "));
    comeBack(true); // the new session, in which nobody is signed in
    EXPECT_TRUE(sent(1)[0].starts_with("1 "));
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    comeBack(true);
    advance(1s);
    controller.sendAutoJoin();
    EXPECT_THAT(sent(2), ElementsAre(R"(50 {"gr":"A"})", "qp {}")); // his boards may have changed
}

// A server may list nothing to somebody who is there already.
TEST_F(SessionTest, WhoComesBackToTheLobbyHasAtLeastTheBoardsThatHeKnows) {
    logIn();
    joinLobby();
    system(15, {{"rl", {{5, "ban 5", "A", true, false, false, 2, 4, Json::array(), 0, 10, 8}}}});
    host->taken();
    comeBack(true);
    advance(1s);
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));
    EXPECT_THAT(host->taken(), Contains("boards"));
    EXPECT_TRUE(global.getRoom(5));

    // There may be none. He can open one.
    system(44, {{"r", 5}});
    comeBack(true);
    advance(1s);
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));
    system(4, lobby); // nor does that list any
    advance(4s);
    EXPECT_THAT(host->taken(), Contains("boards"));
    controller.sendAutoJoin();
    EXPECT_THAT(sent(2), ElementsAre("umb {}", "qp {}"));
}

// Whoever asked for the lobby after that would lose it.
TEST_F(SessionTest, WhoAsksForATableBeforeTheBoardsHaveComeKeepsIt) {
    for (bool isBack : {false, true}) {
        logIn();
        host->isListed = isBack;
        joinLobby();
        say("iv", {{"uid", 8}, {"nn", "bé"}, {"bc", 500}, {"to", 20}, {"pos", 2}});
        if (isBack) comeBack(true);
        host->agree();
        advance(2s); // on a slow line
        controller.sendAutoJoin();
        EXPECT_THAT(sent(3), ElementsAre(testing::StartsWith("cfi "), "umb {}", "qp {}"));

        // None comes: it is full, or whoever invited him has gone.
        isBack ? say("err", {{"ec", 0}, {"msg", "Bàn đã đầy"}}) : controller.onNoTable();
        advance(1s);
        controller.onNoTable(); // once is enough
        advance(1s);
        controller.sendAutoJoin();
        EXPECT_THAT(sent(2), ElementsAre(R"(50 {"gr":"A"})", "qp {}"));
    }
}

TEST_F(SessionTest, ALineThatBrokeInTheLobbyDoesNotRestThereAgain) {
    for (bool isResumed : {true, false}) {
        logIn();
        joinLobby();
        comeBack(isResumed);
        advance(1s);
        sent(1);
        joinLobby();
        advance(5s);
        until([&] { return server.received.back().content["c"] == "ping"; });
    }
}

// Where all play at one board he asks for it himself.
TEST_F(SessionTest, EachBoardIsAskedForOnceUntilOneLetsHimIn) {
    goToTheOneBoard();
    listBoards({5, 6, 7, 8});
    system(4, lobby);
    listBoards({5, 6, 7, 8}); // told again, perhaps because one has changed
    advance(9s);              // on a slow line
    say("err", {{"ec", 0}, {"msg", "Bàn đã đầy"}});
    listBoards({5, 6, 7, 8});
    system(4, {{"ep", 7}});
    say("err", {{"ec", 0}}); // it was about the same board
    system(4, {{"ep", 7}});
    advance(3s); // without another word
    EXPECT_EQ(menuMessage, "-");
    advance(10s); // nor any
    EXPECT_EQ(menuMessage, stage::Clip::caption("no-table"));
    EXPECT_THAT(sent(4), ElementsAre(R"(jr {"pos":-1,"rid":5})", R"(jr {"pos":-1,"rid":6})",
                                     R"(jr {"pos":-1,"rid":7})", R"(jr {"pos":-1,"rid":8})"));
}

TEST_F(SessionTest, TheOneBoardMayBeOpenedForWhoeverComes) {
    goToTheOneBoard();
    listBoards({});
    system(4, lobby);
    system(6, {{"r", {5, "ban 5", "A", true}}});
    EXPECT_THAT(sent(1), ElementsAre(R"(jr {"pos":-1,"rid":5})"));
    advance(6s); // on a slow line
    EXPECT_EQ(menuMessage, "-");
    comeBack(true); // what he has asked on the dead line is lost
    advance(1s);
    EXPECT_THAT(sent(2), ElementsAre(R"(50 {"gr":"A"})", R"(jr {"pos":-1,"rid":5})"));
    say("err", {{"ec", 0}, {"msg", "Bàn đã đầy"}});
    EXPECT_EQ(menuMessage, "Bàn đã đầy");

    goToTheOneBoard();
    listBoards({});
    advance(4s);
    EXPECT_EQ(menuMessage, "-");
    advance(1s);
    EXPECT_EQ(menuMessage, stage::Clip::caption("no-table"));
}

TEST_F(SessionTest, WhoSeesATableThatHeHasLostSignsInAgain) {
    logIn();
    joinLobby();
    joinTable();
    comeBack(false);
    EXPECT_TRUE(sent(1)[0].starts_with("1 "));
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    comeBack(true); // before he has heard where he is
    EXPECT_TRUE(sent(1)[0].starts_with("1 "));
}

TEST_F(SessionTest, ATableThatHeGotWhileHisLineWasAwayOpens) {
    logIn();
    joinLobby();
    Json table{{"r", {5, "ban 5", "B", true, false, false, 2, 4, {{"bc", 0, 500}}, 0, 10, 8}},
               {"ul", {{8, "8", 0, 2, Json::array()}}}};
    system(53, table);
    EXPECT_TRUE(host->isLobby()); // he doesn't sit there
    client.tell(net::VeskServerEvent::RECONNECT, {.result = true});
    table["ul"].push_back({7, "7", 0, 1, Json::array()});
    system(53, table);
    say("recodt", Json::object());
    EXPECT_THAT(host->taken(), ElementsAre("seats", "key recodt"));
    EXPECT_EQ(global.setup.betCoin, 500);
    system(53, table); // nothing new
    EXPECT_THAT(host->taken(), IsEmpty());
    advance(1s); // and nobody asks for the lobby, which would take him away again
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    EXPECT_EQ(sent(3).back(), R"(50 {"gr":"B"})");
}

// Who has given his seat up before goes on to the lobby.
TEST_F(SessionTest, WhoseWayToTheLobbyGotLostHasHisSeatAgain) {
    logIn();
    joinLobby();
    for (int seat : {1, -1}) {
        joinTable();
        host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
        EXPECT_TRUE(host->isLobby());
        sent(1);
        comeBack(true);
        host->taken();
        say("recodt", Json::object());
        system(53, {{"r", {5, "ban 5", "A", true, false, false, 2, 4, {{"bc", 0, 500}}, 0, 10, 7}},
                    {"ul", {{7, "7", 0, seat, Json::array()}, {8, "8", 0, 2, Json::array()}}}});
        EXPECT_EQ(host->isLobby(), seat < 0);
        if (seat < 0) {
            EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));
        } else {
            EXPECT_THAT(host->taken(), ElementsAre("seats", "key recodt"));
        }
    }
}

// A server tells how the match stands before or after the seat that is gone, or not at all.
TEST_F(SessionTest, WhoLosesHisSeatWithoutALineSeesTheTableAsItIs) {
    logIn();
    joinLobby();
    Json watches{{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"bc", 0, 500}}, 0, 10, 8}},
                 {"ul", {{8, "8", 0, 2, Json::array()}, {7, "7", 0, -1, {{"c", 0, 400}}}}}};
    const char* why = "missing coins: Nạp thêm"; // he had a seat, and can't pay for the next match
    auto loseLine = [&](bool isResumed) {
        global.setPlaying(host->inMatch = true);
        comeBack(isResumed);
        if (!isResumed) {
            sent(1);
            system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
        }
        host->taken();
    };
    for (bool isResumed : {true, false}) {
        int arrival = isResumed ? 53 : 4;
        joinTable();
        loseLine(isResumed);
        system(arrival, watches);
        EXPECT_THAT(host->taken(), ElementsAre("cleared", "seats", why)) << arrival;
        EXPECT_EQ(global.MyInfo().coin(), 400);
        host->inMatch = false;
        system(arrival, watches);
        EXPECT_THAT(host->taken(), ElementsAre("seats")) << arrival; // nothing is old
        sent(4);

        joinTable();
        loseLine(isResumed);
        say("gd", Json::object());
        EXPECT_THAT(host->taken(), IsEmpty());
        host->inMatch = false;
        system(arrival, watches);
        EXPECT_THAT(host->taken(), ElementsAre("cleared", "seats", why, "watches")) << arrival;
        sent(2);
    }
    joinTable();
    loseLine(true);
    say("recodt", Json::object());
    system(53, watches);
    EXPECT_THAT(host->taken(), ElementsAre("key recodt", "seats", why));
}

TEST_F(SessionTest, WhoSatDownAsHisLineBrokeIsToldWhyHeLosesHisSeat) {
    logIn();
    joinLobby();
    joinTable(-1);
    comeBack(true);
    system(53, {{"r", {5, "ban 5", "A", true, false, false, 2, 4, {{"bc", 0, 500}}, 0, 10, 8}},
                {"ul", {{7, "7", 0, 1, {{"c", 0, 400}}}, {8, "8", 0, 2, Json::array()}}}});
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    EXPECT_THAT(host->taken(), Contains("missing coins: Nạp thêm"));
}

// Some servers only say that he has been stood up.
TEST_F(SessionTest, WhoIsOnlyToldThatHeHasNoSeatSeesTheTableAsItIs) {
    logIn();
    joinLobby();
    auto lose = [&](bool wasInMatch, const std::vector<std::string>& news) {
        joinTable();
        global.setPlaying(host->inMatch = wasInMatch);
        comeBack(true);
        host->taken();
        for (auto& code : news) {
            say(code, Json::object());
            global.setPlaying(host->inMatch = true); // as the game does
        }
        system(18, {{"r", 5}, {"u", 7}, {"p", 1}});
        EXPECT_FALSE(global.MyInfo().isPlayer());
        auto seen = host->taken();
        system(4, {{"r", {1, "lobby", "A", false, false, false, 0, 0, Json::array()}}});
        return seen;
    };
    EXPECT_THAT(lose(true, {}), ElementsAre("cleared", "seats"));
    EXPECT_THAT(lose(true, {"gd"}), ElementsAre("cleared", "seats", "watches"));
    // What he sees is true: between two matches, of a match that he watches, and of one that has begun since.
    EXPECT_THAT(lose(false, {}), ElementsAre("leaves 7", "seats"));
    EXPECT_THAT(lose(false, {"gd"}), ElementsAre("watches", "leaves 7", "seats"));
    EXPECT_THAT(lose(false, {"pm"}), ElementsAre("move {}", "leaves 7", "seats"));
    EXPECT_THAT(lose(true, {"recodt"}), ElementsAre("key recodt", "leaves 7", "seats"));
    // Where all bet on doors his bets count without a seat.
    global.gameID = 48;
    EXPECT_THAT(lose(true, {}), ElementsAre("leaves 7", "seats"));
}

// His table may be the player's by now, and for less. Then nobody else deals, also if he only looks on.
// Between two matches a server may tell of the table alone.
TEST_F(SessionTest, WhoLeftWhileTheLineWasAwayIsGoneAlsoWhenTheMatchIsToldFirst) {
    logIn();
    joinLobby();
    for (auto [dealer, hasMatch] : {std::pair{8, true}, {9, true}, {8, false}}) {
        joinTable();
        say("du", {{"uid", dealer}});
        comeBack(true);
        if (hasMatch) say("recodt", Json::object());
        host->taken();
        Json alone{{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"bc", 0, 300}}, 0, 10, 7}},
                   {"ul", {{7, "7", 0, 1, Json::array()}, {9, "9", 0, -1, Json::array()}}}};
        system(53, alone);
        EXPECT_THAT(host->taken(), ElementsAre("seats", "owner 7", "dealer 7")) << dealer << hasMatch;
        EXPECT_EQ(global.setup.betCoin, 300);
        system(53, alone);
        EXPECT_THAT(host->taken(), IsEmpty());
    }
}

TEST_F(SessionTest, TheOwnerDealsWhenWhoeverWasToDealLeftWhileTheLineWasAway) {
    logIn();
    joinLobby();
    joinTable();
    system(41, {{"r", 5}, {"u", {9, "9", 0, 3, Json::array()}}, {"ron", 8}});
    say("du", {{"uid", 9}});
    EXPECT_THAT(host->taken(), Contains("dealer 9"));
    comeBack(true);
    system(53, {{"r", {5, "ban 5", "A", true, false, false, 2, 4, Json::array(), 0, 10, 8}},
                {"ul", {{7, "7", 0, 1, Json::array()}, {8, "8", 0, 2, Json::array()}}}});
    EXPECT_THAT(host->taken(), Contains("dealer 8"));
}

TEST_F(SessionTest, WhoSatDownWhileTheLineWasAwayHasHisCardsWhicheverIsToldFirst) {
    logIn();
    joinLobby();
    joinTable();
    comeBack(true);
    global.setPlaying(true);
    say("recodt", Json::object());
    host->taken();
    system(53, {{"r", {5, "ban 5", "A", true, false, false, 2, 4, Json::array(), 0, 10, 8}},
                {"ul", {{7, "7", 0, 1, Json::array()}, {9, "9", 0, 3, Json::array()}}}});
    EXPECT_THAT(host->taken(), ElementsAre("seats", "key recodt"));
}

// A server may list its boards, or tell of one, when he is there already.
TEST_F(SessionTest, AListOfBoardsLeavesHisTableAsItIs) {
    logIn();
    joinLobby();
    joinTable();
    const Json board{5, "ban 5", "A", true, false, false, 2, 4, {{"bc", 0, 900}}, 0, 10, 8};
    system(15, {{"rl", Json::array({board})}});
    system(6, {{"r", board}});
    EXPECT_EQ(global.getRoomBetTime(), 20);
    system(12, {{"r", 5}, {"u", 7}, {"vl", {{"c", 0, 1234}}}});
    EXPECT_EQ(global.MyInfo().coin(), 1234);
    host->taken();
    system(45, {{"r", 5}, {"u", {8}}, {"ron", 8}});
    EXPECT_THAT(host->taken(), ElementsAre("leaves 8"));
    // In the lobby it is a board like all others.
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    joinLobby();
    system(15, {{"rl", {board, {1, "lobby", "A", false, false, false, 0, 0, Json::array()}}}});
    EXPECT_EQ(RoomInfo(global.getRoom(5)).betCoin(), 900);
    system(12, {{"r", 1}, {"u", 7}, {"vl", {{"c", 0, 4321}}}});
    EXPECT_EQ(global.MyInfo().coin(), 4321);
}

TEST_F(SessionTest, WhoIsNotNamedAmongThePeopleOfATableWatchesIt) {
    logIn();
    joinLobby();
    system(4, {{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"bc", 0, 500}}, 0, 10, 8}},
               {"ul", {{8, "8", 0, 2, Json::array()}}}});
    host->taken();
    say("gd", Json::object());
    EXPECT_THAT(host->taken(), ElementsAre("watches"));
    system(17, {{"r", 5}, {"u", 7}, {"p", 1}});
    EXPECT_TRUE(global.MyInfo().isPlayer());
}

// A server may leave out what goes without saying.
TEST_F(SessionTest, SeatsAndCoinsNeedNoMoreWordsThanTheirOwn) {
    logIn();
    joinLobby();
    joinTable();
    for (int user : {7, 8}) {
        system(12, {{"u", user}, {"vl", {{"c", 0, 1234}}}});
        EXPECT_EQ(UserInfo(global.getUser(user)).coin(), 1234);
    }
    system(18, {{"r", 5}, {"u", 8}});
    EXPECT_THAT(host->taken(), ElementsAre("leaves 8"));
    system(18, {{"r", 5}, {"u", 7}});
    EXPECT_FALSE(global.MyInfo().isPlayer());
}

// Some servers only say that he has left, or that there is no such table any more, and wait to be asked for
// the lobby.
TEST_F(SessionTest, WhoIsOnlyToldThatHeIsOutGoesToTheLobby) {
    logIn();
    joinLobby();
    const std::pair<int, Json> ways[]{{45, {{"r", 5}, {"u", {7}}, {"ron", 8}}},
                                      {43, {{"u", {7}}, {"ljr", {5}}, {"lro", {8}}}},
                                      {44, {{"r", 5}}}};
    for (auto& [command, news] : ways) {
        joinTable();
        system(command, news);
        advance(3s);
        EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})")) << command;
        EXPECT_TRUE(host->isLobby());
    }
    const Json me{7, "7", 0, 3, Json::array()};
    for (int way : {4, 41}) { // he only changes his seat
        joinTable();
        system(45, ways[0].second);
        way == 4 ? joinTable(3) : system(41, {{"r", 5}, {"u", me}});
        advance(1min);
        EXPECT_TRUE(host->isGame()) << way;
    }
    global.gameID = 48; // there is no lobby, but perhaps another board
    joinTable(-1);
    system(44, {{"r", 5}});
    advance(3s);
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));
    EXPECT_TRUE(host->isGame());
}

TEST_F(SessionTest, WhatADeadLineToldOfATableIsNotForTheNextOne) {
    logIn();
    for (bool isResumed : {true, false}) {
        joinLobby();
        say("gd", Json::object());
        isResumed ? comeBack(true) : client.tell(net::VeskServerEvent::CONNECTED);
        host->taken();
        system(4, {{"r", {5, "ban 5", "A", true, false, false, 0, 4, {{"bc", 0, 500}}, 0, 10, 8}},
                   {"ul", {{7, "7", 0, -1, Json::array()}}}});
        EXPECT_THAT(host->taken(), ElementsAre("seats")) << isResumed;
    }
}

// A server may still tell of it when he is in the lobby. What comes after his wish is of the new one.
TEST_F(SessionTest, ALateDealOfTheLastTableIsNotForTheNextOne) {
    logIn();
    const std::function<void()> wishes[]{
        [&] { host->raise(HeaderEvent(HeaderEvent::CHOI_NGAY)); },
        [&] { host->raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 5})); },
        [&] {
            host->raise(MenuInviteEvent(MenuInviteEvent::INVITE_DIALOG, {.setup = {500}, .creates = true}));
        }};
    for (auto& wish : wishes) {
        joinLobby();
        say("pm", {{"cmd", 0}});
        wish();
        say("gd", Json::object());
        host->taken();
        system(4, {{"r", {5, "ban 5", "A", true, false, false, 0, 4, {{"bc", 0, 500}}, 0, 10, 8}},
                   {"ul", {{7, "7", 0, -1, Json::array()}}}});
        EXPECT_THAT(host->taken(), ElementsAre("seats", "watches"));
    }
}

// The match ends between the word on how it stands and the one that he is there, or only watches now.
TEST_F(SessionTest, AMatchThatEndsAsHeComesDoesntRunOn) {
    logIn();
    joinLobby();
    host->result = "Hòa";
    auto comeAsItEnds = [&](int arrival) {
        say("gd", Json::object());
        say("em", {{"suc", true}, {"du", 8}});
        system(arrival, {{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"bc", 0, 500}}, 0, 10, 8}},
                         {"ul", {{8, "8", 0, 2, Json::array()}, {7, "7", 0, -1, Json::array()}}}});
        return host->taken();
    };
    EXPECT_THAT(comeAsItEnds(4), ElementsAre("seats", "watches", "result Hòa", "dealer 8"));
    sent(3);
    joinTable();
    global.setPlaying(host->inMatch = true);
    comeBack(true);
    host->taken();
    EXPECT_THAT(comeAsItEnds(53), ElementsAre("result Hòa", "dealer 8", "cleared", "seats"));
}

TEST_F(SessionTest, AnotherTableBeginsWithoutTheCardsOfTheLast) {
    logIn();
    joinLobby();
    joinTable(-1);
    Json other{{"r", {6, "ban 6", "A", true, false, false, 1, 4, {{"bc", 0, 500}}, 0, 10, 8}},
               {"ul", {{7, "7", 0, 1, Json::array()}}}};
    system(4, other);
    EXPECT_THAT(host->taken(), ElementsAre("cleared", "seats"));
}

TEST_F(SessionTest, TheWishToLeaveAfterTheMatchOutlastsTheLine) {
    logIn();
    joinLobby();
    for (bool isResumed : {true, false}) {
        joinTable();
        global.setPlaying(host->inMatch = true);
        host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
        host->stood(false);
        comeBack(isResumed);
        if (!isResumed) {
            sent(1);
            system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
            joinTable();
        }
        say("recodt", Json::object());
        EXPECT_TRUE(global.isStandUpAfterPlaying) << isResumed;
        global.setPlaying(host->inMatch = false);
        say("recodt", Json::object()); // the match has ended meanwhile
        EXPECT_THAT(sent(1), ElementsAre(R"(18 {"id":7})"));
        system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
        advance(6s);
        EXPECT_TRUE(host->isLobby());
        sent(1);
    }
}

TEST_F(SessionTest, WhoeverWasNamedLastDealsAndOtherwiseTheOwner) {
    logIn();
    joinLobby();
    auto dealer = [&] { return global.whoDeals(); };
    joinTable();
    EXPECT_EQ(dealer(), 8); // whose table it is
    host->result = "Hòa";
    say("du", {{"uid", 7}});
    for (auto end : {R"({"suc": true})", R"({"suc": true, "du": null})", R"({"suc": false})"}) {
        say("em", Json::parse(end));
        EXPECT_THAT(host->taken(), Contains("dealer 7")) << end;
    }
    joinTable(-1); // he sits down a moment later
    say("du", {{"uid", 7}});
    EXPECT_THAT(host->taken(), Contains("dealer 8"));
    system(17, {{"r", 5}, {"u", 7}, {"p", 1}});
    EXPECT_THAT(host->taken(), Contains("dealer 7"));
    // He goes with his table, or before it is somebody else's; or he only stands up.
    const Json exit{{"r", 5}, {"u", {8}}}, withOwner{{"r", 5}, {"u", {8}}, {"ron", 7}},
        owner{{"r", 5}, {"u", 7}}, standsUp{{"r", 5}, {"id", 8}, {"p", 2}};
    for (auto& news : std::vector<std::vector<std::pair<int, Json>>>{
             {{45, withOwner}}, {{45, exit}, {47, owner}}, {{47, owner}, {18, standsUp}}}) {
        joinTable();
        say("em", {{"suc", true}, {"du", 8}});
        EXPECT_THAT(host->taken(), Contains("dealer 8"));
        for (auto& [code, body] : news) system(code, body);
        EXPECT_THAT(host->taken(), Contains("dealer 7")) << news[0].second;
    }
}

TEST_F(SessionTest, WhoWantedToLeaveAfterAMatchLeavesAlsoWhenItFails) {
    logIn();
    joinLobby();
    joinTable();
    global.setPlaying(host->inMatch = true);
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    host->stood(false);
    say("em", {{"suc", false}, {"du", 7}});
    EXPECT_THAT(sent(1), ElementsAre(R"(18 {"id":7})"));
}

TEST_F(SessionTest, SignedInElsewhereNothingComesBack) {
    logIn();
    joinLobby();
    say("los", nullptr);
    EXPECT_THAT(host->taken(), Contains("signed in elsewhere"));
    server.cut();
    until([&] { return !client.isConnected(server.key()); });
    advance(1min);
    EXPECT_FALSE(host->waits);
    EXPECT_FALSE(client.isConnected(server.key()));
}

TEST_F(SessionTest, AMatchFromTheQuestionToItsEnd) {
    logIn();
    joinLobby();
    joinTable();
    Json known{{"bc", 500}, {"to", 20}, {"rules", "1"}, {"isolo", false}}, other = known;
    say("resg", known);
    EXPECT_THAT(sent(1), ElementsAre(R"(resg {"casm":true})")); // nothing new
    other["bc"] = 2000;
    say("resg", other);
    EXPECT_EQ(host->question, "20s 2,000 Nhất nhì");
    other["rules"] = "";
    say("resg", other);
    EXPECT_EQ(host->question, "20s 2,000");
    known.erase("rules"); // nothing is said of them: nothing is new
    say("resg", known);
    EXPECT_EQ(host->question, "");
    EXPECT_THAT(sent(1), ElementsAre(R"(resg {"casm":true})"));

    say("pm", {{"cmd", 3}});
    say("gd", Json::object());
    host->inMatch = true;
    say("gd", Json::object());
    EXPECT_THAT(host->taken(), ElementsAre(R"(move {"cmd":3})", "watches"));

    // The owner and the player leave their seats with the end of the match.
    global.setPlaying(true);
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    host->stood(false);
    global.listUserWillBeStandUp = {8};
    host->result = "an,500,;bé,-500,";
    say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
    EXPECT_THAT(sent(4),
                ElementsAre(R"(kam {"lui":[8],"scm":1})", R"(18 {"id":7})", R"(kam {"scm":2})", "gecr {}"));
    EXPECT_THAT(host->taken(), ElementsAre("toast Sau ván", "result an,500,;bé,-500,", "dealer 8"));
    EXPECT_FALSE(global.isPlaying());
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    say("pm", {{"cmd", 3}}); // the others go on
    advance(5s);
    EXPECT_TRUE(host->isGame()); // he sees how it ended
    EXPECT_THAT(host->taken(), IsEmpty());
    advance(1s);
    EXPECT_TRUE(host->isLobby());
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"A"})"));

    joinTable();
    global.setPlaying(true);
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    host->stood(true);
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    EXPECT_TRUE(host->isLobby());
    EXPECT_THAT(sent(2), ElementsAre(R"(18 {"id":7})", R"(50 {"gr":"A"})"));

    joinTable();
    say("em", {{"suc", false}, {"du", 7}});
    EXPECT_EQ(host->noticeText(), "Match Error.");
    EXPECT_THAT(host->taken(), testing::Contains("key em"));
}

// The next match was faster than his wish to leave, and he has changed his mind.
TEST_F(SessionTest, WhoPlaysOnHearsOfHisTable) {
    logIn();
    joinLobby();
    joinTable();
    global.setPlaying(true);
    host->inMatch = true;
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    host->stood(false);
    host->result = "an,500,;bé,-500,";
    say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
    global.setPlaying(true);
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    advance(6s);
    host->taken();
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    EXPECT_THAT(host->taken(), ElementsAre("leaves 7", "seats"));
}

TEST_F(SessionTest, WhoLosesHisSeatWhileHeIsAskedLeavesAllTheSame) {
    logIn();
    joinLobby();
    for (bool now : {true, false}) {
        joinTable();
        global.setPlaying(host->inMatch = true);
        host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
        system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
        host->stood(now);
        EXPECT_TRUE(host->isLobby());
        sent(1);
    }
}

TEST_F(SessionTest, WhoCantPayForTheNextMatchSeesWhatHeHasLostAndReadsWhyHisSeatIsGone) {
    logIn();
    joinLobby();
    struct {
        double left;
        bool declines; // the next match, for that he gets up
        const char* reason;
        double brought = 0; // to the table, and out of his account
    } cases[]{{0, false, "Hết tiền"},
              {1900, false, "Nạp thêm"},
              {2000, false, ""},
              {0, true, ""},
              {0, false, "", 2000}};
    for (auto& each : cases) {
        host->brought = each.brought;
        joinTable();
        global.setPlaying(true);
        say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
        system(12, {{"r", 5}, {"u", 7}, {"vl", {{"c", 0, each.left}}}});
        if (!each.declines) system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
        advance(9s); // some games let the hands open one after the other
        host->finishMatch("an,-500,");
        host->taken();
        advance(2900ms);
        EXPECT_THAT(host->taken(), IsEmpty());
        advance(100ms);
        if (each.declines) {
            controller.responseStartGame(false);
            system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
        }
        std::vector<std::string> all{"leaves 7", "seats"};
        if (*each.reason) all.push_back(std::string("missing coins: ") + each.reason);
        EXPECT_EQ(host->taken(), all) << each.left;
        EXPECT_FALSE(global.MyInfo().isPlayer());
        sent(2);
    }
    host->brought = 0;
    auto lose = [&] {
        joinTable();
        say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
    };
    // In the next match, which may begin before that, nothing holds him.
    lose();
    host->raise(DealCardEvent(DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY));
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    EXPECT_THAT(host->taken(), ElementsAre("leaves 7", "seats"));
    // Nor does he keep the seat that somebody else takes.
    for (int seat : {3, 1}) {
        lose();
        system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
        system(41, {{"r", 5}, {"u", {9, "9", 0, seat, Json::array()}}});
        std::vector<std::string> seen{"sits 9"};
        if (seat == 1) seen.insert(seen.begin(), {"leaves 7", "seats"});
        EXPECT_EQ(host->taken(), seen);
    }
    // Who doesn't wait for it goes at once.
    joinTable();
    global.setPlaying(host->inMatch = true);
    say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    EXPECT_TRUE(host->isLobby());
}

// Who doesn't answer loses his seat, and then reads why.
TEST_F(SessionTest, TheQuestionWhetherToPlayStandsUntilHeHasNoSeat) {
    logIn();
    joinLobby();
    joinTable();
    say("resg", {{"bc", 2000}, {"to", 20}, {"rules", "1"}});
    say("stn", {{"nt", 0}, {"uid", 7}, {"nn", "an"}});
    EXPECT_EQ(host->question, "20s 2,000 Nhất nhì");
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}});
    EXPECT_EQ(host->question, "");
    EXPECT_EQ(host->noticeText(), "Bạn bị mời ra");
}

TEST_F(SessionTest, WhoOnlyWatchesIsNotAskedWhetherHePlays) {
    logIn();
    joinLobby();
    joinTable(-1);
    const Json match{{"bc", 2000}, {"to", 20}, {"rules", "1"}};
    say("resg", match);
    EXPECT_EQ(host->question, "");
    system(17, {{"r", 5}, {"u", 7}, {"p", 1}});
    say("resg", match); // he has sat down for that
    EXPECT_EQ(host->question, "");
    const auto yes = R"(resg {"casm":true})"; // the club may wait for all whom it tells
    EXPECT_THAT(sent(2), ElementsAre(yes, yes));
    // Nor is he who has just lost his seat, and still sees how the match has ended.
    say("em", {{"suc", true}, {"rd", Json::array()}, {"rmi", ""}, {"du", 8}});
    system(18, {{"r", 5}, {"u", 7}, {"p", 1}});
    say("resg", {{"bc", 3000}, {"to", 20}, {"rules", "1"}});
    EXPECT_EQ(host->question, "");
    EXPECT_TRUE(global.MyInfo().isPlayer());
    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    EXPECT_THAT(sent(2), ElementsAre(yes, R"(50 {"gr":"A"})"));
}

TEST_F(SessionTest, WhoIsDealtCardsIsNoLongerAskedWhetherHePlays) {
    logIn();
    joinLobby();
    for (bool hasCards : {true, false}) {
        joinTable();
        say("resg", {{"bc", 2000}, {"to", 30}, {"rules", "1"}});
        EXPECT_NE(host->question, "");
        host->inMatch = hasCards;
        host->raise(DealCardEvent(DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY));
        EXPECT_EQ(host->question, "");
        EXPECT_EQ(global.setup.betTime, hasCards ? 30 : 20);
    }
}

TEST_F(SessionTest, SettingsThatAreNotNamedStayAsTheyAre) {
    logIn();
    joinLobby();
    joinTable();
    say("resg", {{"rid", 5}});
    EXPECT_THAT(sent(1), ElementsAre(R"(resg {"casm":true})")); // nothing is new
    EXPECT_EQ(global.setup.betCoin, 500);
    EXPECT_EQ(global.setup.betTime, 20);
    EXPECT_EQ(global.setup.rules, ""); // without a word of rules there are none
    system(47, {{"r", 5}, {"u", 7}});
    system(11, {{"r", 5}, {"vl", {{"isolo", 1, true}}}});
    say("resg", {{"rid", 5}});
    EXPECT_FALSE(global.setup.isSolo); // from now on all play
    say("ubt", {{"rid", 5}, {"bc", 2000}});
    EXPECT_EQ(global.setup.betCoin, 2000);
    EXPECT_EQ(global.setup.betTime, 20);
    EXPECT_EQ(global.setup.rules, "1");
}

TEST_F(SessionTest, WhatStillComesFromALeftTableChangesNothing) {
    logIn();
    joinLobby();
    joinTable();
    joinTable(1, 6);
    system(47, {{"r", 5}, {"u", 7}});
    system(18, {{"r", 5}, {"id", 8}, {"p", 2}, {"ron", 7}});
    system(45, {{"r", 5}, {"u", {7}}, {"ron", 8}});
    EXPECT_THAT(host->taken(), IsEmpty());
    system(45, {{"r", 6}, {"u", {8}}, {"ron", 8}});
    EXPECT_THAT(host->taken(), ElementsAre("leaves 8"));

    host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
    for (auto code : {"pm", "gd", "recodt", "resg"}) say(code, {{"cmd", 3}, {"bc", 900}});
    EXPECT_THAT(host->taken(), IsEmpty());
    EXPECT_EQ(host->noticeText(), "");
}

TEST_F(SessionTest, WhoStandsUpLastStillOwnsHisBoard) {
    logIn();
    joinLobby();
    joinTable();
    system(45, {{"r", 5}, {"u", {8}}, {"ron", 7}});
    sent(3);
    system(18, {{"r", 5}, {"id", 7}, {"p", 1}, {"ron", 7}});
    EXPECT_THAT(sent(2), ElementsAre("176 null", "glb {}"));
    host->raise(SendChatEvent(SendChatEvent::SEND_MESCHAT_PRIVATE, {.Msg = "xin chào"}));
    EXPECT_THAT(host->taken(), Contains("toast Người xem")); // who watches can't talk
}

TEST_F(SessionTest, PeopleBecomeFriendsInviteAndTalk) {
    logIn();
    joinLobby();
    say("af", {{"uid", 8}, {"rec", 7}, {"nn", "<b>bé"}});
    EXPECT_EQ(host->noticeText(), "<b>bé muốn kết bạn");
    say("af", {{"uid", 8}, {"rec", 7}, {"nn", "bé"}});
    EXPECT_THAT(sent(1), ElementsAre(R"(caf {"agr":"0","rec":8,"uid":7})")); // asked twice
    global.addFriend(345);
    listeners.callMakeFriend(34, "cu");
    listeners.callMakeFriend(345, "cu");
    EXPECT_THAT(sent(1), ElementsAre(R"(af {"rec":34})"));
    EXPECT_EQ(host->noticeText(), "cu đã là bạn");

    Json invitation{{"uid", 8}, {"nn", "a|b"},  {"bc", 500},    {"to", 15},
                    {"pos", 3}, {"rules", "1"}, {"isolo", true}};
    say("iv", {{"nn", std::string(3000000, 'a')}});
    EXPECT_THAT(host->taken(), ElementsAre("invited by " + std::string(1000, 'a'))); // nobody reads on
    say("iv", invitation);
    host->agree();
    say("iv", invitation);
    advance(10s);
    EXPECT_THAT(
        sent(3),
        ElementsAre(R"(cfi {"bc":500,"cft":true,"isolo":true,"pos":3,"rules":"1","to":15,"uid":8})", "umb {}",
                    R"(cfi {"bc":500,"cft":false,"isolo":false,"pos":3,"rules":"","to":15,"uid":8})"));
    EXPECT_THAT(host->taken(), ElementsAre("invited by a|b", "invited by a|b", "invitation gone"));

    joinTable();
    host->raise(SendChatEvent(SendChatEvent::SEND_MESCHAT_PRIVATE, {.Msg = "xin chào"}));
    host->raise(SendChatEvent(SendChatEvent::SEND_MESCHAT_PRIVATE, {.Msg = "vào WEBSITE này"}));
    host->raise(EmotionListEvent(EmotionListEvent::USE_EMOTION, {"cuoi.png"}));
    EXPECT_THAT(sent(2), ElementsAre(R"(ch {"mess":"xin chào","nn":"receiverNickname","uid":"-2"})",
                                     R"(ple {"emn":"cuoi.swf","uid":7})"));
    say("sc", {{"cc", "[hi  (:smile)  there]"}, {"suc", 1}, {"ns", "bé"}, {"uid", -2}, {"uisr", 8}});
    say("ple", {{"uid", 8}, {"v", "../../etc/passwd"}});
    say("ple", {{"uid", 8}, {"v", "cuoi.swf"}});
    EXPECT_THAT(host->taken(), ElementsAre("seat 1 cuoi.swf", "seat 2: hi there", "seat 2 cuoi.swf"));
    say("sc", {{"cc", std::string(3000000, ' ')}, {"suc", 1}, {"uid", -2}, {"uisr", 8}});
    EXPECT_THAT(host->taken(), ElementsAre("seat 2:  "));
}

TEST_F(SessionTest, ARemarkIsSaidAndNumbered) {
    logIn();
    joinLobby();
    joinTable();
    global.updateBuzz(
        {{{"title", "Chào"}, {"texts", {"\"Chào\""}}}, {{"title", "Cười"}, {"texts", {"a", "b"}}}});
    host->raise(BuzzEvent(BuzzEvent::BUZZ, {0}));
    EXPECT_THAT(sent(2), ElementsAre(R"(ch {"mess":"''Chào''","nn":"Phòng","uid":"-2"})",
                                     R"(buzz {"mess":"0$0","nn":"Phòng","uid":"-2"})"));
    std::set<std::string> said;
    for (int i = 0; i < 40; ++i) {
        host->raise(BuzzEvent(BuzzEvent::BUZZ, {1}));
        auto both = sent(2);
        said.insert(both[0].substr(12, 1) + both[1].substr(14, 3));
    }
    EXPECT_THAT(said, ElementsAre("a1$2", "b1$3"));

    system(18, {{"r", 5}, {"id", 7}, {"p", 1}}); // he watches now
    host->taken();
    host->raise(BuzzEvent(BuzzEvent::BUZZ, {0}));
    EXPECT_THAT(host->taken(), ElementsAre("toast Người xem"));
    host->raise(HeaderEvent(HeaderEvent::CHOI_NGAY));
    EXPECT_THAT(sent(1), ElementsAre("qp {}"));
}

TEST_F(SessionTest, BoardsAreCreatedSettledAndStarted) {
    logIn();
    joinLobby();
    host->raise(MenuInviteEvent(MenuInviteEvent::INVITE_DIALOG, {.setup = {1000, 15}, .creates = true}));
    EXPECT_THAT(sent(1), ElementsAre(R"(cr {"bc":1000,"cmp":9,"isolo":false,"rules":"","to":15})"));
    // What this guest owns isn't known: the server will decide.
    global.Me()->setVariable("bt", 4);
    system(41, {{"r", 1}, {"u", {9, "9", 0, -1, Json::array()}}});
    host->raise(MenuInviteEvent(MenuInviteEvent::INVITE_DIALOG, {.guests = {{9, "cu"}}, .setup = {500}}));
    EXPECT_TRUE(sent(1)[0].starts_with("iv "));
    joinTable();
    system(47, {{"r", 5}, {"u", 7}});
    sent(1);
    global.isLocked = true;
    host->raise(SettingEvent(SettingEvent::SETUP, {.setup = {500, 20, "1"}, .Password = "1234"}));
    EXPECT_THAT(sent(1), ElementsAre(R"(pwb {"pass":"1234","scm":"sp"})")); // others are to come in first
    say("du", {{"uid", 7}});
    for (int code : {21, 0}) { // a start is refused by an error of its own, or like anything else
        host->raise(SettingEvent(SettingEvent::SETUP, {.setup = {800, 30, "2"}}));
        EXPECT_THAT(sent(1), ElementsAre(R"(rsg {"bc":800,"isolo":false,"rules":"2","to":30})"));
        host->taken();
        global.setup.isSolo = true;
        say("err", {{"ec", code}, {"msg", "Chưa được"}});
        EXPECT_THAT(host->taken(), Contains("dealer 7")); // who may try again
        EXPECT_EQ(global.setup.betCoin, 500);
        EXPECT_FALSE(global.setup.isSolo);
        EXPECT_EQ(host->noticeText(), "Chưa được");
    }
    global.setup.betCoin = 900; // for the next match
    say("err", {{"ec", 0}, {"msg", "Bé đang bận"}});
    EXPECT_EQ(global.setup.betCoin, 900);
    // Nor does it when the start is under way already. But perhaps the others don't agree.
    host->raise(SettingEvent(SettingEvent::SETUP, {.setup = {800, 30, "2"}}));
    say("resg", {{"bc", 800}, {"to", 30}, {"rules", "2"}});
    sent(2);
    host->taken();
    say("err", {{"ec", 0}, {"msg", "Bé đang bận"}});
    EXPECT_EQ(global.setup.betCoin, 800);
    EXPECT_THAT(host->taken(), Contains("dealer 7"));
    say("err", {{"ec", 20}});
    EXPECT_THAT(host->taken(), Contains("wrong password"));
}

// The owner has changed the bet for the next match, and left before it.
TEST_F(SessionTest, WhoInheritsATableDealsForWhatItSays) {
    logIn();
    joinLobby();
    auto change = [&] {
        system(11, {{"r", 5}, {"vl", {{"bc", 0, 5000}}}});
        say("ubt", {{"bc", 5000}, {"to", 20}, {"rules", "1"}, {"isolo", false}});
    };
    for (bool changesFirst : {true, false}) {
        joinTable();
        if (changesFirst) change();
        system(47, {{"r", 5}, {"u", 7}});
        if (!changesFirst) change();
        sent(1);
        host->raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
        EXPECT_THAT(sent(1), ElementsAre(R"(rsg {"bc":5000,"isolo":false,"rules":"1","to":20})"));
        host->raise(HeaderEvent(HeaderEvent::GO_BACK_TO_PHONGCHO));
        sent(1);
    }
}

TEST_F(SessionTest, WhatATableIsPlayedForMayComeAfterIt) {
    logIn();
    joinLobby();
    system(4, {{"r", {5, "ban 5", "A", true, false, false, 1, 4, Json::array(), 0, 10, 7}},
               {"ul", {{7, "7", 0, 1, Json::array()}}}});
    system(11, {{"r", 5}, {"vl", {{"bc", 0, 500}, {"rules", 0, "1"}}}});
    system(11, {{"r", 5}, {"vl", {{"to", 0, 20}}}});
    sent(2);
    host->raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
    system(41, {{"r", 5}, {"u", {8, "8", 0, 2, Json::array()}}});
    host->raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
    EXPECT_THAT(sent(1), ElementsAre(R"(rsg {"bc":500,"isolo":false,"rules":"1","to":20})"));

    // But not what he wants for the next match.
    global.setPlaying(true);
    host->raise(SettingEvent(SettingEvent::SETUP, {.setup = {800, 20, "1"}}));
    sent(1);
    global.setPlaying(false);
    system(11, {{"r", 5}, {"vl", {{"MID", 0, 77}}}});
    host->raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
    EXPECT_THAT(sent(1), ElementsAre(R"(rsg {"bc":800,"isolo":false,"rules":"1","to":20})"));

    // Nor what a match on doors has said.
    global.gameID = 209;
    global.setup = {.rules = "2"};
    system(11, {{"r", 5}, {"vl", {{"MID", 0, 78}}}});
    EXPECT_EQ(global.setup.rules, "2");
}

// His moves name it.
TEST_F(SessionTest, WhoComesBackKnowsTheMatchThatRunsNow) {
    logIn();
    joinLobby();
    auto table = [](int match) -> Json {
        return {{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"MID", 3, match}}, 0, 10, 8}},
                {"ul", {{7, "7", 0, 1, Json::array()}}}};
    };
    system(4, table(77));
    EXPECT_EQ(global.matchId, 77);
    system(53, table(78));
    EXPECT_EQ(global.matchId, 78);
}

TEST_F(SessionTest, WhoDealsAtAnothersTableKeepsItsRules) {
    logIn();
    joinLobby();
    joinTable();
    say("resg", {{"bc", 500}, {"to", 20}});
    sent(1);
    host->raise(DealCardEvent(DealCardEvent::REQUEST_START, {}, false));
    EXPECT_THAT(sent(1), ElementsAre(R"(rsg {"bc":500,"isolo":false,"rules":"1","to":20})"));
}

TEST_F(SessionTest, AnUnchangedStatusDoesntGoOut) {
    logIn();
    joinLobby();
    system(4, {{"r", {5, "ban 5", "A", true, false, false, 1, 4, {{"bst", 0, "Ch%u01A1i%20vui"}}, 0, 10, 7}},
               {"ul", {{7, "7", 0, 1, Json::array()}}}});
    sent(2);
    EXPECT_EQ(host->boardStatus, "Chơi vui");
    host->raise(SettingEvent(SettingEvent::SETUP, {.setup = {500, 20, "1"}, .Status = host->boardStatus}));
    EXPECT_TRUE(sent(1)[0].starts_with("rsg "));
}

TEST_F(SessionTest, ANewBoardBeginsWithTheRulesThatWereChosenForThisGame) {
    struct Panel : table::ICompoLuat {
        std::string Rule() const override { return ""; }
        void setRule(const std::string&) override {}
        void showEnable(bool) override {}
        std::string defaultRule() const override { return "usual"; }
    };
    logIn();
    joinLobby();
    global.minBet = global.maxBet = 1000;
    global.Me()->setVariable("c", 100000);
    host->panel = base::make<Panel>();
    auto offered = [&](int game) {
        global.gameID = game;
        host->raise(HeaderEvent(HeaderEvent::TAO_BAN_RIENG));
        return host->offeredRules;
    };
    global.setup.rules = "of a board that he has seen";
    EXPECT_EQ(offered(40), "usual");
    host->raise(MenuInviteEvent(MenuInviteEvent::INVITE_DIALOG, {.setup = {1000, 15, "1"}, .creates = true}));
    EXPECT_EQ(offered(40), "1");
    EXPECT_EQ(offered(201), "usual");
}

TEST_F(SessionTest, WhoWatchesALockedBoardSitsDownWithItsPassword) {
    logIn();
    joinLobby();
    joinTable(-1);
    auto sit = [&] { host->raise(JoinBoardEvent(JoinBoardEvent::USER_SIT_TO_PLAY, {.position = 3})); };
    say("lb", {{"lb", 1}});
    sit();
    EXPECT_EQ(host->noticeText(), "Không thể tham gia bàn bị khóa!");
    system(11, {{"r", 5}, {"vl", {{"pass", 3, 1}}}});
    host->taken();
    sit();
    EXPECT_THAT(host->taken(), ElementsAre("password of 5"));
    say("lb", {{"lb", 0}});
    sit();
    EXPECT_THAT(sent(1), ElementsAre(R"(jr {"pos":3,"rid":5})"));
}

TEST_F(SessionTest, AGroupWithoutAServerOfItsOwnIsOnThisOne) {
    logIn();
    joinLobby();
    host->raise(LoadNewRoomEvent(LoadNewRoomEvent::LOAD, {.RoomName = "vip"}));
    EXPECT_THAT(sent(1), ElementsAre(R"(50 {"gr":"vip"})"));
}

TEST_F(SessionTest, AnotherServerWithSeveralGroupsIsToldWhichOne) {
    logIn();
    joinLobby();
    club::GameServer other;
    other.onMessage = [](auto&) {};
    host->raise(
        LoadNewRoomEvent(LoadNewRoomEvent::LOAD, {.RoomId = 4, .RoomName = "vip", .ServerIP = other.key()}));
    until([&] { return other.received.size() == 2; });
    system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
    for (int group : {3, 4}) // the first that it has, then his
        system(4, {{"r", {group, "lobby", "G", false, false, false, 0, 0, {{"rid", 0, group}}}}});
    until([&] { return other.received.size() == 4; });
    EXPECT_EQ(other.received[2].content, (Json{{"gr", "vip"}}));
    EXPECT_EQ(other.received[3].content["c"], "umb");
}

TEST_F(SessionTest, DuringMaintenanceNothingNewBegins) {
    logIn();
    joinLobby();
    say("mt", {{"mtt", 10}});
    EXPECT_EQ(host->noticeText(), "10 phút nữa, 5 phút");
    host->raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 5}));
    EXPECT_EQ(host->noticeText(), "Bảo trì");
    for (bool goesOn : {true, false}) {
        comeBack(false); // the server has begun anew
        sent(1);
        if (goesOn) say("mt", {{"mtt", 10}});
        system(1, {{"id", 7}, {"un", "7"}, {"zn", "ZVoro"}, {"ep", 0}});
        joinLobby();
        EXPECT_EQ(global.isCanPlay, !goesOn);
    }
    host->taken();
    host->raise(
        JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 5, .isLock = true, .isSetPass = true}));
    host->raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 6}));
    EXPECT_THAT(sent(1), ElementsAre(R"(jr {"pos":-1,"rid":6})"));
    EXPECT_THAT(host->taken(), ElementsAre("password of 5"));
}

TEST_F(SessionTest, ThingsAreBoughtAndAskedFor) {
    logIn();
    joinLobby();
    say("err", {{"ec", 5}});
    EXPECT_FALSE(host->compoNotify().visible); // it has nothing to say
    say("gpi", {{"c", 5}});
    EXPECT_THAT(sent(1), ElementsAre(R"(gpal {"uid":7})"));
    say("ba", {{"s", 1}, {"an", "Mũ <b>"}, {"pr", "250000"}});
    EXPECT_EQ(host->noticeText(), "Bạn đã mua <Mũ <b>> với giá 250,000 .");
}

TEST_F(SessionTest, RemovalsNameWhoeverTheyConcern) {
    logIn();
    joinLobby();
    joinTable();
    say("stn", {{"uid", 8}, {"nn", "bé"}}); // its kind is 0, and may be left out
    EXPECT_THAT(host->taken(), ElementsAre("toast bé bị mời ra"));
    say("stn", {{"nt", 0}, {"uid", 7}, {"nn", "an"}});
    EXPECT_EQ(host->noticeText(), "Bạn bị mời ra");
}

TEST_F(SessionTest, RequestsSayWhatTheServerUnderstands) {
    logIn();
    joinLobby();
    sent(0);
    auto& ask = controller;
    const std::vector<std::pair<std::function<void()>, std::string>> cases{
        {[&] { ask.sendSitDown(8, 3); }, R"(17 {"id":8,"p":3})"},
        {[&] {
             ask.loginForDebug("an", "x", "Z", {{"gid", 40}});
         },
         R"(1 {"ld":{"gid":40},"pw":"x","un":"an","zn":"Z"})"},
        {[&] { ask.sendCheckConnectionStrength(); }, "ckcs {}"},
        {[&] { ask.sendMoveToNewServer(8); }, R"(mns {"uid":8})"},
        {[&] { ask.kickBoard(5); }, R"(aan {"aat":"kb","rid":5})"},
        {[&] { ask.adminKickUser(8); }, R"(aan {"aat":"aku","uid":8})"},
        {[&] { ask.sendNoticeForUserKickedAfterEndMatch(8); }, R"(stn {"nt":0,"uid":8})"},
        {[&] { ask.sendGetBoardBlackList(); }, R"(bbl {"scm":"gab"})"},
        {[&] { ask.sendAddIntoBoardBlackList(8, "bé", 1); }, R"(bbl {"bs":1,"scm":"aub","uid":8,"un":"bé"})"},
        {[&] { ask.sendRemoveOutBoardBlackList(8); }, R"(bbl {"scm":"reb","uid":8})"},
        {[&] { ask.sendGetUsersInBlackList(); }, R"(ubl {"scm":"gau"})"},
        {[&] { ask.sendAddIntoBlackListUser(8); }, R"(ubl {"scm":"auu","uid":8})"},
        {[&] { ask.sendRemoveUserOutBlackList(8); }, R"(ubl {"scm":"reu","uid":8})"},
        {[&] { ask.sendGetFriendsInfo(); }, "gafd {}"},
        {[&] { ask.sendGetBangHoiUsers(); }, "gaa {}"},
        {[&] { ask.sendGetListCaoThu(); }, "gtct {}"},
        {[&] { ask.sendGetAllInfoUser(8); }, R"(gaiu {"uid":8})"},
        {[&] { ask.sendInviteJoinBang(8); }, R"(ija {"rec":8,"tor":"1","uisr":7})"},
        {[&] { ask.sendGetBangChuName(8); }, R"(gbcn {"uid":8})"},
        {[&] { ask.sendGetCoinAndExpForAssociation(); }, "geg {}"},
        {[&] { ask.sendBuzzRequest("-2", "Phòng", "3$0"); },
         R"(buzz {"mess":"3$0","nn":"Phòng","uid":"-2"})"},
        {[&] { ask.sendComplain("ồn quá"); }, R"(cmp {"mess":"ồn quá"})"},
        {[&] { ask.sendGetPersonalInfo(); }, "gpi {}"},
        {[&] { ask.sendUserUseAssets("mu.png"); }, R"(uua {"imp":"mu.png","uid":7})"},
        {[&] {
             ask.sendBuyAssets({{"iid", 4}});
         },
         R"(ba {"iid":4})"},
        {[&] { ask.sendGetItemBarAllCategory(8); }, R"(ib {"ki":"ibc","uid":8})"},
        {[&] { ask.sendGetSpecificItemBar(2); }, R"(ib {"ibci":2,"ki":"gtb"})"},
        {[&] {
             ask.sendBuyItem({{"iid", 4}});
         },
         R"(ib {"iid":4})"},
        {[&] { ask.sendGetNextItem(); }, "gni {}"},
        {[&] { ask.sendCapturePhoto(); }, "cp {}"},
        {[&] { ask.sendGetAllAvatar(); }, R"(ava {"avt":"USER_AVATAR","iu":false,"scm":"gat","uid":7})"},
        {[&] { ask.sendActiveAvatar(7, 3, "a.png"); }, R"(ava {"avid":3,"avp":"a.png","scm":"aca","uid":7})"},
        {[&] { ask.sendUploadAvatar({.path = "a.png"}); },
         R"(ava {"avp":"a.png","avt":"USER_AVATAR","dst":"","pr":"0","qti":"1","rp":"0","scm":"ula","uid":7})"},
        {[&] { ask.sendGetHistoryJackpot(); }, "jpi {}"},
        {[&] { ask.sendGetRateJackpot(); }, "jpr {}"},
        {[&] { ask.sendUpdateActiveJackpot(true); }, R"(jpat {"iat":true})"},
        {[&] { ask.sendActiveStar(true); }, R"(shlr {"iat":true,"sm":1})"}};
    std::vector<std::string> wanted;
    for (auto& [request, wire] : cases) {
        request();
        wanted.push_back(wire);
    }
    EXPECT_EQ(sent(cases.size()), wanted);
}

} // namespace
