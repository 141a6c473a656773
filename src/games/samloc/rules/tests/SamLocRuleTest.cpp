#include "games/samloc/rules/SamLocRule.h"
#include "kit/CardText.h"
#include "kit/Kit.h"

using namespace samloc;
using Rule = SamLocRule;

namespace {

Cards cards(const char* text) { return cardsFromText(text, "3"); }

TEST(SamLocRuleTest, KnowsTheCombinations) {
    for (auto& [text, type] : std::vector<std::pair<const char*, int>>{{"", 0},
                                                                       {"A", Rule::COC},
                                                                       {"2", Rule::COCHAI},
                                                                       {"5 5", Rule::DOI},
                                                                       {"5 6", 0},
                                                                       {"2 2", Rule::DOIHAI},
                                                                       {"A A A", Rule::BA},
                                                                       {"2 2 2", Rule::BAHAI},
                                                                       {"7 7 7 7", Rule::TUQUY},
                                                                       {"2 2 2 2", Rule::TUQUYHAI},
                                                                       {"7 7 7 8", 0},
                                                                       {"9 9 9 9 7 7 7 7", Rule::HAITUQUY},
                                                                       {"9 9 9 9 7 7 7 8", 0},
                                                                       {"5 5 6 6 7 7", 0},
                                                                       {"A 2 3", Rule::SANH},
                                                                       {"2 3 4", Rule::SANH},
                                                                       {"4 A 3 2 5", Rule::SANH},
                                                                       {"K J Q", Rule::SANH},
                                                                       {"Q K A", Rule::SANH},
                                                                       {"A 10 K J Q", Rule::SANH},
                                                                       {"K A 2", 0},
                                                                       {"Q K A 2", 0},
                                                                       {"K A A", 0},
                                                                       {"Q K A A", 0},
                                                                       {"3 4", 0},
                                                                       {"3 4 6", 0},
                                                                       {"3 4 4 5", 0}}) {
        EXPECT_EQ(Rule::getType(cards(text)), type) << text;
    }
    EXPECT_TRUE(Rule::checkHaveSanh12(cards("A 2 3")));
    EXPECT_FALSE(Rule::checkHaveSanh12(cards("Q K A")));
}

TEST(SamLocRuleTest, KnowsWhatBeatsWhat) {
    struct {
        const char *table, *fresh;
        bool beats, beaten;
    } cases[] = {
        {"5s", "5h", false, false},
        {"5h", "6s", true, false},
        {"A", "2", true, false},
        {"2s", "2h", false, false},
        {"K K", "A A", true, false},
        {"A A", "2 2", true, false},
        {"A A A", "2 2 2", true, false},
        {"A A A A", "2 2 2 2", true, false},
        {"K K K K", "A A A A", true, false},
        {"2", "3 3 3 3", true, false},
        {"2", "3 3 3 3 4 4 4 4", true, false},
        {"A", "3 3 3 3", false, false},
        {"2 2", "3 3 3 3", false, false},
        {"2 2", "3 3 3 3 4 4 4 4", true, false},
        {"2 2 2", "3 3 3 3", false, false},
        {"5 5 5 5", "3 3 3 3 4 4 4 4", false, false},
        {"3 3 3 3 9 9 9 9", "8 8 8 8 10 10 10 10", true, false},
        {"2", "2 2 2 2", false, false},
        {"A 2 3", "2 3 4", true, false},
        {"A 2 3", "J Q K", true, false},
        {"3s 4s 5s", "3h 4h 5h", false, false},
        {"J Q K", "Q K A", true, false},
        {"10 J Q K", "J Q K A", true, false},
        {"Js Qs Ks As", "Jh Qh Kh Ah", false, false},
        {"3 4 5", "4 5 6 7", false, false},
        {"5 5 5", "6 7 8", false, false},
        {"4 6", "5 7", false, false},
    };
    for (auto& each : cases) {
        Cards table = cards(each.table), fresh = cards(each.fresh);
        EXPECT_EQ(Rule::checkToDown(table, fresh), each.beats) << each.fresh << " on " << each.table;
        EXPECT_TRUE(std::ranges::is_sorted(fresh, std::greater()));
        EXPECT_EQ(Rule::checkToDown(fresh, table), each.beaten) << each.table << " on " << each.fresh;
    }
}

TEST(SamLocRuleTest, FindsFoursAndThrees) {
    EXPECT_EQ(Rule::getTuQuy(cards("2h 7d 2s 3 2c 2d"), 2), cards("2s 2c 2d 2h"));
    EXPECT_EQ(Rule::getTuQuy(cards("7s 7c 7d 3"), 7), Cards());
    Cards hand = cards("3 9s 7s 7c 9h 7d 9c 7h");
    EXPECT_EQ(Rule::getXamCo(hand), cards("9h 9c 9s 7h 7d 7c"));
    EXPECT_TRUE(std::ranges::is_sorted(hand, std::greater()));
    EXPECT_EQ(Rule::isSamGiau_SamNgheo(cards("3 10 A 2")), 1);
    EXPECT_EQ(Rule::isSamGiau_SamNgheo(cards("3 J A 2")), 2);
}

TEST(SamLocRuleTest, FindsThePicturesOfCards) {
    for (auto& [id, picture] : std::map<int, int>{{0, 8}, {43, 51}, {44, 0}, {51, 7}, {52, 52}, {53, 52}}) {
        EXPECT_EQ(Rule::getCard(id), picture) << id;
    }
}

} // namespace
