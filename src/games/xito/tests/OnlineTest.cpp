#include "games/xito/tests/XiToTable.h"
#include "kit/AtClub.h"

namespace {

// Xì tố in the real table host, at the table of a club that deals and judges.
class XiToOnlineTest : public AtClub<XiToTable> {
protected:
    XiToOnlineTest() : AtClub(42) {}

    // He calls, and now and then raises by one of the sizes.
    void play() override {
        static constexpr const char* sizes[]{"btnTo1p4", "btnTo1p2", "btnToX1", "btnTox2", "btnToAll"};
        if (++turns % 3 == 0) {
            press("boxTo/btnTo");
            press(std::string("boxTo/BoxToThem/") + sizes[turns / 3 % 5]);
        } else {
            press(local.shows("boxTo/btnTheo") ? "boxTo/btnTheo" : "boxTo/btnNhuongTo");
        }
    }
    int turns = 0;
};

TEST_F(XiToOnlineTest, MatchAfterMatch) {
    acceptInvitation();
    for (int match = 1; match <= 6; ++match) {
        playUntil([&] { return global.isPlaying() && isMyTurn(); });
        playMatch();
        double change = 0;
        for (auto& row : result) change += row[1].get<double>();
        EXPECT_NEAR(change, 0, 1e-6);
        pass(4s);
        EXPECT_FALSE(global.isPlaying());
        game->seats->each([&](auto& panel) { EXPECT_GE(panel.Coin(), 0); });
    }
}

TEST_F(XiToOnlineTest, ACutLineLeadsBackToTheSameTurn) {
    acceptInvitation();
    playUntil([&] { return isMyTurn() && hand().size() > 2; });
    auto before = hand();
    double stack = game->stackOf(me);
    comeBack();
    EXPECT_EQ(hand(), before);
    EXPECT_TRUE(isMyTurn());
    EXPECT_EQ(game->stackOf(me), stack);
    startAgain();
    EXPECT_EQ(hand(), before);
    EXPECT_TRUE(isMyTurn());
    playMatch();
}

} // namespace
