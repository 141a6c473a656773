#include "games/samloc/rules/SamLocBoard.h"
#include "games/samloc/rules/SmartSelection.h"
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

TEST(SmartSelectionTest, FindsWhatTwoCardsMean) {
    const char* nines = "9s 9c 9d 9h";
    for (auto& [table, picked, hand, wanted] : std::vector<std::array<std::string, 4>>{
             {"2s", "9s 5d", "5d 9s 9c 9d 9h Kh", nines},
             {"2s 2c", "9s 5d", "5d 9s 9c 9d 9h Ks Kc Kd Kh", "9s 9c 9d 9h Ks Kc Kd Kh"},
             {"2s 2c", "9s 5d", "5d 9s 9c 9d 9h", ""},
             {"7s 7c 7d 7h", "9s 9d", "5s 9s 9c 9d 9h", nines},
             {"7s 7c 7d 7h", "5s 5d", "5s 5c 5d 5h 9s", ""},
             {"4s 5s 6s", "7s 8d", "5d 6d 7s 7h 8d 9d", "8d 7s 6d"},
             {"Qs Ks As", "7s 8d", "5d 6d 7s 7h 8d 9d", ""},
             {"3s 4s 5s", "Ad 2d", "3d 4d Ad 2d", ""},
             {"5s 5c 5d", "9s 9d", "9s 9c 9d Kh", "9d 9c 9s"},
             {"Ks Kc Kd", "As Ad", "As Ad Ah", "Ah Ad As"},
             {"5s 5c 5d", "9s 9d", "9s 9c 9d 9h", ""},
             {"5s", "9s 9d", "9s 9c 9d 9h", ""}}) {
        Cards found = SmartSelection::selectCardAutomatically(
            cardsFromText(picked, "3"), cardsFromText(table, "3"), cardsFromText(hand, "3"), true);
        EXPECT_EQ(found, cardsFromText(wanted, "3")) << picked << " on " << table;
    }
    EXPECT_TRUE(
        SmartSelection::selectCardAutomatically(cards("9s 5d"), cards("2s"), cards("5d 9s 9c 9d 9h"), false)
            .empty());
}

TEST(MatchEndTest, TellsHowACallHasEnded) {
    auto record = [](int player, int rank, const char* more = "0") {
        return std::to_string(player) + ",a,b,c,1:2,0,0,0," + std::to_string(player) + "," +
               std::to_string(rank) + ",3," + more + ",0,0,0,1,true";
    };
    MatchEnd won(record(1, 2, "-2") + "|" + record(2, 1) + "@@@50:x", 2);
    EXPECT_TRUE(won.samSuccess && won.haveDenBao && !won.haveUserChanSam);
    EXPECT_EQ(won.listCardDen, Cards{50});
    auto first = won.getMoreInfoByUserID(1);
    ASSERT_TRUE(first); // though his name holds commas
    EXPECT_EQ(first->listCard, (Cards{1, 2}));
    EXPECT_EQ(first->biDen, -2);
    EXPECT_TRUE(first->isLeave);
    EXPECT_TRUE(MatchEnd(record(1, 2) + "|" + record(2, 1), 1).haveUserChanSam);
    EXPECT_FALSE(MatchEnd(record(1, 2) + "|" + record(2, 1) + "|" + record(3, 1), 1).haveUserChanSam);
    EXPECT_FALSE(MatchEnd(record(1, 2) + "|" + record(2, 1), -1).haveUserChanSam);
}

} // namespace
