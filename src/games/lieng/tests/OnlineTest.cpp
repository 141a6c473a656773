#include "games/lieng/tests/LiengTable.h"
#include "kit/AtClub.h"

namespace {

// Liêng in the real table host, at the table of a club that deals and judges.
class LiengOnlineTest : public AtClub<LiengTable> {
protected:
    LiengOnlineTest() : AtClub(200) {}

    void sitDown() {
        acceptInvitation();
        press("compoTransferMoney/btnTransfer");
        until([&] { return game->stackOf(me) > 0; });
    }
    void play() override {
        if (++turns % 3 == 0) {
            press(turns % 2 ? "boxTo/MCMax" : "boxTo/MC1PlusX");
            press("boxTo/btnTo");
        } else {
            press(local.shows("boxTo/btnTheo") ? "boxTo/btnTheo" : "boxTo/btnNhuongTo");
        }
    }
    int turns = 0;
};

TEST_F(LiengOnlineTest, MatchAfterMatch) {
    sitDown();
    for (int match = 1; match <= 6; ++match) {
        playUntil([&] { return global.isPlaying() && !hand().empty(); });
        playMatch();
        EXPECT_TRUE(global.isPlaying()); // the hands open first
        playUntil([&] { return !global.isPlaying(); });
        game->seats->each([&](auto& panel) { EXPECT_GE(panel.Coin(), 0); });
        if (local.shows("compoTransferMoney")) press("compoTransferMoney/btnTransfer");
    }
}

TEST_F(LiengOnlineTest, ACutLineLeadsBackToTheSameTurn) {
    sitDown();
    playUntil([&] { return isMyTurn(); });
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

    // In the show-down he finds the table as it will be.
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(3s);
    until([&] { return game->seats->of(me) && !global.isPlaying(); });
    playUntil([&] { return global.isPlaying() && !hand().empty(); });
}

} // namespace
