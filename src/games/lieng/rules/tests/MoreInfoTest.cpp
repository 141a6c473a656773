#include "games/lieng/rules/MoreInfo.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace lieng;

namespace {

TEST(MoreInfoTest, ReadsAPlayersResult) {
    MoreInfo info({"3000000000", "2", "1500.5", "4", "0^47^51^99", "7"});
    EXPECT_EQ(info.userId, 3000000000);
    EXPECT_EQ(info.playerNo, 2);
    EXPECT_EQ(info.coin, 1500.5);
    EXPECT_EQ(info.listCard, (Cards{0, 47, 51}));
    EXPECT_EQ(info.point, 7);

    base::Json texts{{"Point", "Score"}, {"Lieng", "Straight"}, {"Thoat", "Left"}};
    EXPECT_EQ(info.getMyMoreInfo(texts), "Straight");
    for (auto& [type, text] :
         std::map<int, std::string>{{0, ""}, {1, "Score"}, {3, "Straight"}, {7, "Left"}, {8, ""}}) {
        info.typeCard = type;
        EXPECT_EQ(info.getMyMoreInfo(texts), text);
    }
    EXPECT_EQ(MoreInfo({"12", "x"}).playerNo, 0);
}

TEST(MoreInfoTest, KnowsTheCards) {
    struct {
        int id, value, suit, picture;
    } cases[] = {{0, 2, 1, 4},   {47, 13, 4, 51}, {48, 1, 1, 0},  {51, 1, 4, 3},
                 {52, 0, 0, 52}, {53, 0, 0, 53},  {54, 0, 0, -1}, {-1, 0, 0, -1}};
    for (auto& each : cases) {
        EXPECT_EQ(LiengRules::getCardValue(each.id), each.value) << each.id;
        EXPECT_EQ(LiengRules::getCardStyle(each.id), each.suit) << each.id;
        EXPECT_EQ(LiengRules::getCard(each.id), each.picture) << each.id;
    }
}

} // namespace
