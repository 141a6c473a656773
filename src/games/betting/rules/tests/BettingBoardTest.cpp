#include "games/betting/rules/BettingBoard.h"
#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace betting;

TEST(Pots, ClosedOnesKeepTheirCoinsAndStrangeOnesAreIgnored) {
    Pots pots(4);
    pots.add(3000);
    pots.take(Json::parse(R"([{"gci":0,"c":9000,"lpn":[1,2,3]}])"));
    EXPECT_EQ(pots.open(), 1);
    auto shares = pots.take(Json::parse(R"([{"gci":0,"c":12000,"lpn":[1,2,3]},{"gci":1,"c":5000,"lpn":[1,3]},
                                            {"gci":4,"c":1},{"gci":2147483647,"c":1},{"gci":-2,"c":1},{"c":1},7])"));
    ASSERT_EQ(shares.size(), 2u);
    EXPECT_EQ(shares[1].players, (std::vector{1, 3}));
    pots.add(500);
    pots.take(Json::parse(R"([{"gci":0,"c":1}])"));
    EXPECT_EQ(pots.of(1), 12000);
    EXPECT_EQ(pots.of(2), 5500);
    EXPECT_EQ(pots.count(), 2);
    EXPECT_EQ(pots.of(5), 0);
}

TEST(BettingBoard, KnowsWhoStillPlays) {
    BettingBoard board(4);
    board.updatePlayerInfo(Json::parse(R"([{"uid":11,"pn":1,"c":500},{"uid":12,"pn":2,"c":"x","pst":1},
                                           {"uid":13,"pn":3,"plv":1},{"uid":14,"pn":4,"c":0,"cfl":70}])"));
    EXPECT_EQ(board.playing(), (std::vector{1, 4}));
    EXPECT_EQ(board.getUserByPlayerNo(2)->coin, 0);
    EXPECT_EQ(board.getUserByPlayerNo(4)->coinFollow, 70);
}
