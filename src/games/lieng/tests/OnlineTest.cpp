#include "games/lieng/tests/LiengTable.h"
#include "kit/AtBettingClub.h"

namespace {

class LiengOnlineTest : public AtBettingClub<LiengTable> {
protected:
    LiengOnlineTest() : AtBettingClub(200) {}

    void sitDown() {
        acceptInvitation();
        press("compoTransferMoney/btnTransfer");
        until([&] { return game->stackOf(me) > 0; });
    }
    void raise() override {
        press(turns % 2 ? "boxTo/MCMax" : "boxTo/MC1PlusX");
        press("boxTo/btnTo");
    }
};

TEST_F(LiengOnlineTest, MatchAfterMatch) {
    sitDown();
    for (int match = 1; match <= 6; ++match) {
        playUntil([&] { return global.isPlaying() && !hand().empty(); });
        playMatch();
        EXPECT_TRUE(global.isPlaying()); // the hands open first
        playUntil([&] { return !global.isPlaying(); });
        expectPayout();
        if (local.shows("compoTransferMoney")) press("compoTransferMoney/btnTransfer");
    }
    expectRest();
}

TEST_F(LiengOnlineTest, ACutLineLeadsBackToTheSameTurn) {
    sitDown();
    expectSameTurnAfterACut();

    // In the show-down he finds the table as it will be.
    reconnect();
    EXPECT_TRUE(game->seats->of(me) && !global.isPlaying());
    playUntil([&] { return global.isPlaying() && !hand().empty(); });
}

TEST_F(LiengOnlineTest, SomebodyLooksOnPlaysAndStandsUp) { expectWatchersToSeeAll(); }

} // namespace
