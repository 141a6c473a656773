#include "games/xocdia/rules/GameConstants.h"
#include "kit/Kit.h"

using Doors = xocdia::GameConstants;

TEST(GameConstantsTest, KnowsWhichDoorsWin) {
    for (auto& [result, doors] : std::map<int, std::set<int>>{{0, {Doors::BON_TRANG, Doors::CHAN}},
                                                              {1, {Doors::BA_TRANG_MOT_DO, Doors::LE}},
                                                              {2, {Doors::CHAN}},
                                                              {3, {Doors::BA_DO_MOT_TRANG, Doors::LE}},
                                                              {4, {Doors::BON_DO, Doors::CHAN}},
                                                              {5, {}},
                                                              {-1, {}}}) {
        EXPECT_EQ(Doors::winners(result), doors) << result;
    }
}
