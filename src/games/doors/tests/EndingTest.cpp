/*
 * Checks Ending::read on texts built here: rows whose names hold the separators themselves,
 * amounts with exponents, and pieces that are no rows. In the first test a row ends in one of
 * three ways, with bets, with a sale or with nothing after its numbers, and the last counts as
 * having dealt.
 */
#include "games/doors/Ending.h"
#include "base/Random.h"
#include "base/Text.h"
#include <gtest/gtest.h>

using doors::Bet, doors::Ending;

namespace {

// Names of people hold whatever they like, also what separates everything else here.
TEST(EndingTest, ReadsEachRowWhateverPeopleAreCalled) {
    base::Random random(7);
    for (int round = 0; round < 2000; ++round) {
        std::string text;
        for (int user = 1001; user <= 1003; ++user) {
            std::string name;
            // Up to eight signs, out of ten that include the separators, digits, a minus and an E,
            // so a name can look like a number or like the start of a row.
            for (int i = random.below(9); i > 0; --i) name += "|,#:@- E17"[random.below(10)];
            text += (text.empty() ? "" : "|") + std::to_string(user) + "," + name +
                    (user == 1001   ? ",-500,0,48:-700@1:200"
                     : user == 1002 ? ",300,20,5:100:200:30.5"
                                    : ",200,0"); // has dealt, and sold nothing
        }
        auto ending = Ending::read(text + "#49,52#4,3,5#77");
        ASSERT_TRUE(ending) << text;
        ASSERT_EQ(ending->rows.size(), 3) << text;
        EXPECT_EQ(ending->of(1001)->bets, (std::vector<Bet>{{48, -700}, {1, 200}})) << text;
        EXPECT_EQ(ending->of(1002)->sale, (std::vector<double>{5, 100, 200, 30.5})) << text;
        EXPECT_EQ(ending->of(1002)->more, 20) << text;
        EXPECT_TRUE(ending->of(1003)->hasDealt) << text;
        EXPECT_EQ(ending->of(1003)->win, 200) << text;
        EXPECT_EQ(ending->hits + "/" + ending->result, "49,52/4,3,5");
        EXPECT_EQ(ending->match, 77);
    }
}

TEST(EndingTest, ReadsLargeAmountsHoweverTheyAreWritten) {
    auto ending =
        Ending::read("1.001E3,An,-1.25E7,0,48:-1.0E7@1:-2500000|1002,Bi,1.25E+7,0,5:1.0E7:2e7:0#49#1#77");
    ASSERT_TRUE(ending && ending->of(1001) && ending->of(1002));
    EXPECT_EQ(ending->of(1001)->win, -12500000);
    EXPECT_EQ(ending->of(1001)->bets, (std::vector<Bet>{{48, -1e7}, {1, -2.5e6}}));
    EXPECT_EQ(ending->of(1002)->sale, (std::vector<double>{5, 1e7, 2e7, 0}));
}

TEST(EndingTest, PassesOverWhatIsNoRow) {
    for (auto text : {"", "#", "1001,An,5,0", "1001,An,5,0#1#2"}) EXPECT_FALSE(Ending::read(text)) << text;
    // Of five pieces only 1001 is a row. The comma at its end leaves bets that are empty, which
    // isn't the same as having dealt, where that part is missing.
    auto ending = Ending::read("|x|0,,0,0|1001,An,5,0,|1002,Bi##3#77");
    ASSERT_TRUE(ending);
    ASSERT_EQ(ending->rows.size(), 1);
    EXPECT_EQ(ending->rows[0].win, 5);
    EXPECT_TRUE(ending->rows[0].bets.empty());
    EXPECT_FALSE(ending->rows[0].hasDealt);
}

} // namespace
