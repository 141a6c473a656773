/*
 * Plays matches at a hosted table by pressing the client's buttons, and checks that gains and
 * losses cancel out and that a player's stack outlives a lost connection. Each test takes up the
 * invitation first, then waits on conditions of the game before it acts or compares.
 */
#include "games/xito/tests/XiToTable.h"
#include "kit/AtBettingClub.h"

namespace {

class XiToOnlineTest : public AtBettingClub<XiToTable> {
protected:
    XiToOnlineTest() : AtBettingClub(42) {}

    // Three turns in a row press the same size, then comes the next: turns 0 to 2 take btnTo1p4,
    // 12 to 14 btnToAll, and 15 begins again.
    void raise() override {
        static constexpr const char* sizes[]{"btnTo1p4", "btnTo1p2", "btnToX1", "btnTox2", "btnToAll"};
        press("boxTo/btnTo");
        press(std::string("boxTo/BoxToThem/") + sizes[turns / 3 % 5]);
    }
};

TEST_F(XiToOnlineTest, MatchAfterMatch) {
    acceptInvitation();
    for (int match = 1; match <= 6; ++match) {
        playUntil([&] { return global.isPlaying() && isMyTurn(); });
        playMatch();
        double change = 0;
        // What some win others lose, so the changes add up to zero but for rounding of doubles.
        for (auto& row : result) change += row[1].get<double>();
        EXPECT_NEAR(change, 0, 1e-6);
        playUntil([&] { return !global.isPlaying(); });
        expectPayout();
    }
    expectRest();
}

TEST_F(XiToOnlineTest, ACutLineLeadsBackToTheSameTurn) {
    acceptInvitation();
    expectSameTurnAfterACut();
}

// In the middle of the match that he has left: he has before him what he brings now, and plays on with it.
TEST_F(XiToOnlineTest, WhoSitsDownAgainPlaysWithWhatHeBrings) {
    double brought = 0;
    client.on(net::VeskServerEvent::RECEIVE_EXTENSION_DATA, host, [&](base::Event& event) {
        auto& message = static_cast<net::VeskServerEvent&>(event).data.command->content;
        if (base::integer(message, "cmd", -1) == 28 && message["uid"] == me) brought = message["cdt"];
    });
    acceptInvitation();
    playUntil([&] { return isMyTurn(); });
    // Read before he leaves, since the wait below ends when of(me) gives nothing.
    int seat = game->seats->of(me)->PositionSeat;
    client.playerToSpectator(me);
    until([&] { return !game->seats->of(me); });
    // Forgets what the first sitting down reported, or the wait after the press could end at once
    // with the old amount.
    brought = 0;
    press("position_" + std::to_string(seat));
    until([&] { return brought > 0; });
    EXPECT_EQ(game->stackOf(me), brought);
    reconnect();
    EXPECT_EQ(game->stackOf(me), brought);
    playMatch();
    playUntil([&] { return !hand().empty(); });
    EXPECT_GE(game->stackOf(me), brought - global.getRoomBetCoin()); // he may have opened
}

TEST_F(XiToOnlineTest, SomebodyLooksOnPlaysAndStandsUp) { expectWatchersToSeeAll(); }

} // namespace
