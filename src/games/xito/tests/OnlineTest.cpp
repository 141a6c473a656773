#include "games/xito/tests/XiToTable.h"
#include "kit/AtBettingClub.h"

namespace {

class XiToOnlineTest : public AtBettingClub<XiToTable> {
protected:
    XiToOnlineTest() : AtBettingClub(42) {}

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

TEST_F(XiToOnlineTest, SomebodyLooksOnPlaysAndStandsUp) { expectWatchersToSeeAll(); }

} // namespace
