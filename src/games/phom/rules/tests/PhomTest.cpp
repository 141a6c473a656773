#include "games/phom/rules/U9LaRule.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace phom;
using Rule = U9LaRule;

namespace {

Phom eaten(int card, Cards cards) {
    Phom phom;
    phom.cardAnId = card;
    phom.listCards = std::move(cards);
    return phom;
}

std::vector<Cards> cardsOf(const std::vector<Phom>& melds) {
    std::vector<Cards> all;
    for (auto& phom : melds) all.push_back(phom.listCards);
    return all;
}
using Melds = std::vector<Cards>;

TEST(PhomTest, IsReadFromMessages) {
    Json object{{"id", 5}, {"eac", "7"}, {"pn", 2},   {"lc", {7, "11", 52, 99, 15}},
                {"il", 1}, {"ac", {3}},  {"numGa", 4}};
    Phom phom = Phom::fromJSON(object);
    EXPECT_EQ(phom.id, 5);
    EXPECT_EQ(phom.cardAnId, 7);
    EXPECT_EQ(phom.playerNo, 2);
    EXPECT_EQ(phom.listCards, (Cards{7, 11, 52, 15}));
    EXPECT_TRUE(phom.isLAO);
    EXPECT_EQ(phom.appendCards, Cards{3});
    EXPECT_EQ(phom.numGa, 0);
    EXPECT_EQ(Phom::fromJSON({{"eac", 60}}).cardAnId, -1);
    EXPECT_EQ(Phom::fromJSON(nullptr).cardAnId, -1);
    // Many servers leave out what is 0: here, that the ace of spades was eaten.
    EXPECT_EQ(Phom::fromJSON({{"lc", {0, 1, 2}}}).cardAnId, 0);
    EXPECT_EQ(Phom::fromJSON({{"lc", {0, 1, 2}}, {"eac", -1}}).cardAnId, -1);
    EXPECT_EQ(Phom::fromJSON({{"lc", {4, 5, 6}}}).cardAnId, -1);
    EXPECT_EQ(Phom::listFromJSON({object, object}).size(), 2);
    EXPECT_TRUE(Phom::listFromJSON(nullptr).empty());

    Json layOff{{"ph", 3}, {"lc", {7, 11}}};
    PhomGuiNoi entry = PhomGuiNoi::listFromJSON(Json::array({layOff})).at(0);
    EXPECT_EQ(entry.getJSONObject(), layOff);
    entry.updateListCards({7});
    EXPECT_EQ(entry.listCards, (Cards{11, 7}));
}

TEST(PhomTest, MovesTheEatenCard) {
    for (auto& [given, third] : std::vector<std::pair<Cards, Cards>>{{{7, 11, 15}, {11, 15, 7}},
                                                                     {{11, 7, 15, 19}, {11, 15, 7, 19}},
                                                                     {{7, 11}, {11, 7}},
                                                                     {{11, 15, 19}, {11, 15, 19}}}) {
        Phom phom = eaten(7, given);
        phom.changeCardAnToThirdPosition();
        EXPECT_EQ(phom.listCards, third);
        phom.changeCardAnToFirstPosition();
        EXPECT_EQ(phom.listCards[0], given == third ? 11 : 7);
    }
}

TEST(PhomTest, TellsMelds) {
    struct {
        Cards cards;
        int type;
        bool isPhom;
    } cases[] = {{{8, 4, 0}, Rule::_DAY, true}, {{0, 4, 8}, 0, true},
                 {{0, 48, 44}, 0, false},       {{51, 50, 49, 48}, Rule::_BA, true},
                 {{51, 47}, 0, false},          {{16, 51, 50, 49}, 0, true},
                 {{31, 27, 22}, 0, false},      {{52, 52, 52}, 0, false}};
    for (auto& each : cases) {
        EXPECT_EQ(Rule::getType(each.cards), each.type) << testing::PrintToString(each.cards);
        EXPECT_EQ(Rule::IsPhom(each.cards), each.isPhom) << testing::PrintToString(each.cards);
    }
    EXPECT_EQ(Rule::GetCard(51), 13);
    EXPECT_EQ(Rule::getStyle(51), 4);
    EXPECT_EQ(Rule::GetColor(2), 1);
    EXPECT_EQ(Rule::GetColor(1), 2);
    EXPECT_EQ(Rule::getCard(-1), 52);
    EXPECT_EQ(Rule::getCard(53), 53);
}

TEST(PhomTest, FindsMelds) {
    EXPECT_EQ(cardsOf(Rule::GetBas({48, 51, 50, 49})), (Melds{{51, 50, 49}, {50, 49, 48}}));
    EXPECT_EQ(cardsOf(Rule::GetTuQuys({48, 51, 50, 49})), (Melds{{51, 50, 49, 48}}));
    EXPECT_EQ(cardsOf(Rule::GetDAYs({51, 47, 43, 30, 26, 22})), (Melds{{51, 47, 43}, {30, 26, 22}}));
    EXPECT_EQ(cardsOf(Rule::GetDAYs2({51, 47, 43, 39})), (Melds{{51, 47, 43}, {47, 43, 39}}));
    EXPECT_EQ(cardsOf(Rule::GetDAYs({31, 28, 27, 24, 23})), Melds());
    EXPECT_EQ(Rule::GetDAY({40, 37, 36, 32}, 0), Cards{40});
    EXPECT_EQ(Rule::GetDAY({40, 36, 32}, 0), (Cards{40, 36, 32}));
    EXPECT_EQ(Rule::GetQuantityPhom({51, 47, 43, 42, 41}), 2);
}

TEST(PhomTest, SplitsAHandBest) {
    for (auto& [hand, melds] : std::vector<std::pair<Cards, Melds>>{
             {{24, 25, 26, 27, 31, 35},
              {{35, 31, 27}, {26, 25, 24}}}, // two melds, where the four would be one
             {{19, 23, 27, 31, 28, 29}, {{31, 29, 28}, {27, 23, 19}}}, // the run gives its 8 away
             {{44, 45, 46, 42, 38}, {{46, 45, 44}}},                   // more points
             {{6, 10, 14, 8, 9}, {{14, 10, 6}}},                       // as many: the run
             {{0, 17, 34}, {}}}) {
        EXPECT_EQ(cardsOf(Rule::GetListPhom(hand)), melds) << testing::PrintToString(hand);
    }
}

TEST(PhomTest, KnowsWhetherAnEatenMeldCanChange) {
    // 7s, 5 to 7 of hearts, 5 to 7 of hearts with the 6 eaten.
    Phom sevens = eaten(26, {26, 24, 25}), run = eaten(27, {27, 19, 23}), middle = eaten(23, {23, 19, 27});
    struct {
        Phom phom;
        Cards hand;
        bool can, canWithFalseEats;
    } cases[] = {{sevens, {27}, true, true},      // a four
                 {sevens, {34, 30}, true, true},  // a run in its suit
                 {sevens, {34, 3}, false, false}, // nothing
                 {run, {31}, true, true},         {run, {15}, false, false},
                 {run, {24, 25}, true, true}, // three 7s
                 {run, {24, 2}, false, false},    {middle, {15}, true, true}};
    for (auto& each : cases) {
        auto name = testing::PrintToString(each.phom.listCards) + " and " + testing::PrintToString(each.hand);
        EXPECT_EQ(Rule::CanChangePhom(each.phom, each.hand), each.can) << name;
        EXPECT_EQ(Rule::CanChangePhom(each.phom, each.hand, true), each.canWithFalseEats) << name;
    }

    U9LaHand player{{31}, {eaten(-1, {27, 19, 23}), run}};
    EXPECT_TRUE(Rule::checkCanChangePhom(&player));
    player.IsHaPhom = true;
    EXPECT_FALSE(Rule::checkCanChangePhom(&player));
    player = {{31}, {eaten(-1, {27, 19, 23})}};
    EXPECT_FALSE(Rule::checkCanChangePhom(&player));
    EXPECT_FALSE(Rule::checkCanChangePhom(nullptr));
}

TEST(PhomTest, WorksOnLists) {
    Cards cards{3, 7, 11};
    EXPECT_EQ(Rule::AddArrToArr(cards, {7, 20}), (Cards{3, 11, 7, 20}));
    EXPECT_EQ(cards, (Cards{3, 11}));
    EXPECT_EQ(Rule::DeleteCardSimilar({5, 9, 5}), (Cards{9, 5}));
    EXPECT_EQ(Rule::sortStyle({0, 4, 3, 2, 1, 51}), (Cards{51, 3, 2, 1, 4, 0}));
    EXPECT_EQ(Rule::GetCardNotInPhom("3,4", "11", {1, 3, 11, 5}), (Cards{1, 5}));
    EXPECT_EQ(Rule::CountArr({1, 2, 3, 4}, {4, 3, 2, 1, 4}), 4);
    cards = {1, 2, 3};
    Rule::MoveCardToFirst(cards, 3);
    EXPECT_EQ(cards, (Cards{3, 2, 1}));
    Rule::MoveCardToLast(cards, 2);
    EXPECT_EQ(cards, (Cards{3, 1, 2}));
}

} // namespace
