#include "club/GameServer.h"
#include "club/Hall.h"
#include "club/Table.h"
#include "kit/Kit.h"
#include "kit/TableHost.h"
#include "plain/PlainGame.h"

using session::CustomEvent;

namespace {

// Tài xỉu has no lobby: its table shows that somebody waits for the game server, and has the way back.
TEST_F(LoopTest, ATableWithoutALobbyIsThereBeforeItsServerAnswers) {
    club::GameServer silent;
    silent.onMessage = [](auto&) {};
    TableHost<plain::PlainGame> table(48, "");
    std::vector<std::string> messages;
    table.host->on(CustomEvent::REMOVE_GAME, &table.client, [&](base::Event& event) {
        messages.push_back(static_cast<CustomEvent&>(event).data.message);
    });
    for (bool waits : {false, true}) {
        table.launch();
        EXPECT_TRUE(table.shows("btnMenu") && table.shows("spinner"));
        table.signIn(silent.key());
        until([&] { return silent.isConnected(); }); // at once
        EXPECT_FALSE(table.host->isGame());
        if (waits) {
            table.host->lobbyScreen().clear(); // as after a cut line
            EXPECT_FALSE(table.host->lobbyScreen().find("spinner"));
            advance(31s);
        } else {
            table.press("btnMenu");
            table.press("roiban_btn");
        }
        until([&] { return !silent.isConnected(); });
    }
    advance(1min);
    std::string noAnswer = table.global.configured("CannotConnectMessage");
    EXPECT_EQ(messages, (std::vector<std::string>{"", noAnswer}));
}

class BoardTest : public LoopTest {
protected:
    // At the club's only board, or wherever it sends him.
    void signIn(const club::Game& game) {
        club.emplace(game);
        club->admit({table.member, "An", 250000, "geheim"});
        table.host->on(CustomEvent::REMOVE_GAME, &table.client,
                       [&](base::Event& event) { reason = static_cast<CustomEvent&>(event).data.message; });
        table.launch();
        table.signIn(club->key());
    }

    TableHost<plain::PlainGame> table{48, ""};
    std::optional<club::Hall> club;
    std::optional<std::string> reason; // that he reads in the menu
};

TEST_F(BoardTest, ALineIsTriedAsLongAsInALobby) {
    signIn(club::gameOf(48));
    table.signIn("127.0.0.1:1");
    auto wait = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) {
            until([] { return true; });
            advance(1s);
        }
    };
    wait(50);
    EXPECT_FALSE(reason);
    EXPECT_TRUE(table.shows("CompoNotify/btnQuit") && table.shows("spinner"));
    for (int i = 0; i < 30 && !reason; ++i) wait(1);
    EXPECT_EQ(reason, table.global.configured("CannotConnectMessage"));
}

TEST_F(BoardTest, WhoIsntLetInReadsWhyInTheMenu) {
    club::Game locked = club::gameOf(48), closing = locked;
    locked.makeTable = [make = locked.makeTable](auto&&... at) {
        auto board = make(at...);
        board->isLocked = true;
        return board;
    };
    closing.greeting["mt"] = {{"mtt", 10}, {"ttm", 30}};
    for (auto& [game, why] : {std::pair{locked, "Bàn đã khóa"}, {closing, "<b>30</b> phút"}}) {
        reason.reset();
        signIn(game);
        until([&] { return reason.has_value(); });
        EXPECT_THAT(*reason, testing::HasSubstr(why));
        EXPECT_FALSE(table.host->isGame());
    }
}

TEST_F(BoardTest, TheTableStaysUntilTheMenuIsThere) {
    signIn(club::gameOf(48));
    until([&] { return table.host->isGame(); });
    table.press("btnMenu");
    table.press("roiban_btn");
    EXPECT_EQ(reason, "");
    EXPECT_TRUE(table.shows("btnMenu"));
}

} // namespace
