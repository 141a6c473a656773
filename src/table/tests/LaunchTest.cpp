#include "club/GameServer.h"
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
            advance(21s);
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

} // namespace
