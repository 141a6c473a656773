/*
 * Checks whom club::Bets asks next, what it gives back and how it splits pots. Players count from
 * 1, and a 0 from add() or fold() means that nobody is left to ask.
 */
#include "club/Bets.h"
#include <gtest/gtest.h>

using club::Bets;

TEST(Bets, WhoHasLessWinsOnlyWhatHeCouldAnswer) {
    Bets bets({1000, 3000, 9000, 9000});
    double put = 0;
    EXPECT_EQ(bets.begin(2), 2);
    EXPECT_EQ(bets.add(2, 500, put), 3);
    // The amount comes on top of the call: 500 + 8500 = 9000.
    EXPECT_EQ(bets.add(3, 8500, put), 4); // all in
    EXPECT_EQ(put, 9000);
    EXPECT_EQ(bets.fold(4), 1);
    EXPECT_EQ(bets.add(1, 0, put), 2);
    EXPECT_EQ(put, 1000);
    EXPECT_EQ(bets.add(2, 0, put), 0);
    EXPECT_FALSE(bets.canBet());

    auto back = bets.giveBack();
    ASSERT_EQ(back.size(), 1u);
    EXPECT_EQ(back[0].player, 3);
    EXPECT_EQ(back[0].amount, 6000);
    // Three times 1000 make the first pot, twice the remaining 2000 the second.
    auto pots = bets.pots();
    ASSERT_EQ(pots.size(), 2u);
    EXPECT_EQ(pots[0].amount, 3000);
    EXPECT_EQ(pots[0].players, (std::vector{1, 2, 3}));
    EXPECT_EQ(pots[1].amount, 4000);
    EXPECT_EQ(pots[1].players, (std::vector{2, 3}));
}

TEST(Bets, ARaiseAsksEverybodyAgainAndAFoldEndsIt) {
    Bets bets({5000, 5000, 5000});
    double put = 0;
    EXPECT_EQ(bets.begin(1), 1);
    EXPECT_EQ(bets.add(1, 0, put), 2); // a check
    EXPECT_EQ(bets.add(2, 1000, put), 3);
    EXPECT_EQ(bets.fold(3), 1);
    EXPECT_EQ(bets.toCall(1), 1000);
    EXPECT_TRUE(bets.pots(false).empty()); // who comes back now sees them as stakes
    EXPECT_EQ(bets.fold(1), 0);
    EXPECT_EQ(bets.playing(), std::vector{2});
}
