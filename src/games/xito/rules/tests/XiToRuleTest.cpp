#include "games/xito/rules/XiToRule.h"
#include "kit/CardText.h"
#include "kit/Kit.h"

using namespace xito;

namespace {

Cards hand(const char* text) { return cardsFromText(text, "2"); }

TEST(XiToRuleTest, KnowsWhatAHandIsWorth) {
    for (auto& [text, type] : std::vector<std::pair<const char*, int>>{{"9 9", 2},
                                                                       {"9 2", 1},
                                                                       {"A A A", 4},
                                                                       {"K K K 2", 4},
                                                                       {"9 9 5 2", 2},
                                                                       {"9 2 9 2", 3},
                                                                       {"7 7 7 7", 8},
                                                                       {"Ks Qs Js 10s", 1},
                                                                       {"K 2 K K K", 8},
                                                                       {"Q 5 Q 5 Q", 7},
                                                                       {"2 2 2 5 5", 7},
                                                                       {"2 9 K 9 2", 3},
                                                                       {"J 10 A Q K", 5},
                                                                       {"A 2 3 4 5", 1},
                                                                       {"Ah 2h 3h 4h 5h", 6},
                                                                       {"10d Jd Qd Kd Ad", 9},
                                                                       {"7 3 7 K 2", 2}}) {
        EXPECT_EQ(XiToRule::getGiaTriBai(hand(text)), type) << text;
    }
    Cards withBack = hand("J Q K A");
    withBack.push_back(cards::back);
    EXPECT_EQ(XiToRule::getGiaTriBai(withBack), 1);
}

TEST(XiToRuleTest, PicksTheCardsThatMakeTheHand) {
    struct {
        const char* hand;
        int type;
        const char* cards;
    } cases[] = {{"7s 2c 7c 7d 7h", 8, "7s 7c 7d 7h"},
                 {"9s 2c 9d Kh 9h", 4, "9s 9d 9h"},
                 {"As 2c Ad Kh 2h", 3, "2c 2h As Ad"},
                 {"As 2c Jd Jh 3h", 2, "Jd Jh"},
                 {"As 2c Jd 9h 3h", 1, "2c 3h 9h Jd As"},
                 {"As 2c Jd 9h 3h", 0, ""},
                 {"As 2c Jd 9h 3h", 11, ""},
                 {"As Ac Ad 9h", 4, ""}};
    for (auto& each : cases)
        EXPECT_EQ(XiToRule::getCompoCardlist(hand(each.hand), each.type), hand(each.cards));
    EXPECT_EQ(XiToRule::getCompoCardlist({0, XiToRule::hiddenHoleCard, 4, 8, 12}, 1), Cards());
}

TEST(XiToRuleTest, FindsThePicturesOfCards) {
    for (auto& [id, picture] :
         std::map<int, int>{{0, 4}, {47, 51}, {48, 0}, {52, 52}, {53, 52}, {54, -1}, {-1, -1}}) {
        EXPECT_EQ(XiToRule::getCard(id), picture) << id;
    }
}

} // namespace
