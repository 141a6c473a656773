#include "games/tienlen/rules/SmartSelection.h"
#include "games/tienlen/rules/TienLenBoard.h"
#include "games/tienlen/rules/tests/CardText.h"
#include "kit/Kit.h"

using namespace tienlen;
using Rule = TienLenMNRule;

namespace {

TEST(RuleTest, KnowsTheCombinations) {
    struct {
        const char* play;
        int type;
    } cases[] = {
        {"Qs Kh Ad", Rule::SANH},
        {"Ks Ah 2d", 0},
        {"As 2h 3d", 0},
        {"3s 3h 4s 4h 5s 5h", Rule::DOITHONG},
        {"Ks Kh As Ah 2s 2h", 0},
        {"5s 5c 5d 5h 4s 4h", 0},
        {"3s 4s", 0},
        {"3s 3h 4s 5s", 0},
        {"3s 4s 5s 6s 8s", 0},
        {"", 0},
        {"2s", Rule::COCHAI},
        {"As", Rule::COC},
        {"2s 2h", Rule::DOIHAI},
        {"2s 2h 2d", Rule::BAHAI},
        {"2s 2h 2d 2c", Rule::TUQUYHAI},
        {"3s 4d 5s 6s 7s 8s 9s 10s Js Qs Ks As", Rule::SANH},
    };
    for (auto& each : cases) EXPECT_EQ(Rule::getType(cardsOf(each.play)), each.type) << each.play;
    EXPECT_EQ(Rule::getCardValue(0), 3);
    EXPECT_EQ(Rule::getCardValue(47), 1);
    EXPECT_EQ(Rule::getCardValue(51), 2);
    EXPECT_EQ(Rule::getCard(0), 8);
    EXPECT_EQ(Rule::getCard(44), 0);
    EXPECT_EQ(Rule::getCard(53), 52);
}

TEST(RuleTest, KnowsWhatBeatsWhat) {
    const char* run3 = "3s 3h 4s 4h 5s 5h";
    const char* run4 = "3s 3h 4s 4h 5s 5h 6s 6h";
    const char* run5 = "3s 3h 4s 4h 5s 5h 6s 6h 7s 7h";
    struct {
        const char *current, *fresh;
        bool beats;
    } cases[] = {
        {"9d 9c", "9h 9s", true},
        {"9h 9s", "9d 9c", false},
        {"3s 4s 5s", "4h 5h 6h 7h", false},
        {"2s", "2h", true},
        {"2s", "9s 9c 9d 9h", true},
        {"2s", run3, true},
        {"2s 2c", run3, false},
        {"2s 2c", run4, true},
        {"2s 2c", "9s 9c 9d 9h", true},
        {"2s 2c 2d", run5, false},
        {"As", "2s", true},
        {"As Ac", "2s 2c", true},
        {"2s", "2s 2c 2d 2h", false},
        {"9s 9c 9d 9h", "2s 2c 2d 2h", true},
        {run3, "9s 9c 9d 9h", true},
        {run4, "9s 9c 9d 9h", false},
        {run4, run5, false},
        {run3, run5, true},
        {"9s 9c 9d 9h", run4, true},
        {"9s 9c 9d 9h", run3, false},
        {"3s", "4s 4h", false},
    };
    for (auto& each : cases) {
        EXPECT_EQ(Rule::checkToDown(cardsOf(each.current), cardsOf(each.fresh)), each.beats)
            << each.fresh << " on " << each.current;
    }
}

TEST(RuleTest, FindsRunsThroughASelectedCard) {
    Cards hand = cardsOf("3s 3c 4s 4c 5s 5c 5h 6s 6c 7s 7c");
    EXPECT_EQ(Rule::find4DoiThongWithOneCardSelectedAndAutomatic(cardsOf("5h")[0], hand),
              cardsOf("3s 3c 4s 4c 5h 5c 6s 6c"));
    // The run that holds the card has to beat the table with its highest card, whatever its lowest is.
    EXPECT_EQ(Rule::find3DoiThongHigherCurrentCardsWithOneCardSelected(cardsOf("7c")[0],
                                                                       cardsOf("4d 4h 5d 5h 6d 6h"), hand),
              cardsOf("7c 7s 6c 6s 5h 5c"));
    EXPECT_TRUE(
        Rule::find4DoiThongWithOneCardSelectedAndAutomatic(0, cardsOf("3s 3c 4s 4c 5s 5c 6s")).empty());
}

TEST(SelectionTest, CompletesWhatWasPicked) {
    struct {
        const char *table, *hand, *picked, *wanted;
        bool isInRound = true;
    } cases[] = {
        {"5s 5h", "6c 6d 6h", "6h", "6d 6h"},
        {"5s 5h", "6c 6d 6h", "6c", "6c 6d"},
        {"7s 7h", "7c 7d", "7d", ""},
        {"9s", "10s 10c", "10s", ""},
        {"3s 4d 5h", "4c 5s 6s 6h 7d", "6s", "5s 6s 7d"},
        {"2s", "9s 9c 9d 9h 3s", "9c", "9s 9c 9d 9h"},
        {"2s", "9s 9c 9d 9h 3s", "9c", "", false},
        {"2s", "3s 3c 4s 4c 5s 5c 6s 6c 9s 9c 9d 9h", "9c", ""},
        {"2s", "3s 3c 4s 4c 5s 5c 6s 6c", "4s", "3s 3c 4s 4c 5s 5c 6s 6c", false},
        {"5s 5h", "6c 6d 6h", "6c 6h", ""},
        {"", "3d 4c 5s 6s 7h 9s Jd", "5s 6s", "3d 4c 5s 6s 7h"},
        {"", "3s 5s 6s 7h 9s 9c", "5s 6s", "5s 6s 7h"},
        {"", "3d 8s 8c 8d Jd", "8s 8d", "8s 8c 8d"},
        {"", "3d 8s 8c 8d 8h", "8s 8d", "8s 8c 8d 8h"},
        {"", "5s 5c 6s 6c 7s 7c 8s 8c", "6s 7s", "5s 5c 6s 6c 7s 7c 8s 8c"},
        {"", "3d 8s Jd", "3d 8s", ""},
        {"", "Qs Kc Ad 2h", "Kc Ad", "Qs Kc Ad"},
    };
    for (auto& each : cases) {
        Cards found = *each.table
                          ? SmartSelection::selectCardAutomatically(cardsOf(each.picked), cardsOf(each.table),
                                                                    cardsOf(each.hand), each.isInRound)
                          : SmartSelection::arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(
                                cardsOf(each.picked), cardsOf(each.hand));
        EXPECT_EQ(found, cardsOf(each.wanted)) << each.picked << " of " << each.hand << " on " << each.table;
    }
}

TEST(BoardTest, AllowsOnlyWhatTheRulesAndTheRoundDo) {
    TienLenBoard board;
    board.updatePlayerInfo(
        *base::parseJson(R"([{"uid":7,"pn":1,"pos":3},{"uid":"8","pn":2,"pos":1},{"uid":9,"pn":7}])"));
    EXPECT_EQ(board.getPositionByPlayerNo(1), 3);
    EXPECT_EQ(board.getUserById(8)->playerNo, 2);
    EXPECT_EQ(board.getPositionByPlayerNo(5), -1);
    board.currentPlayer = 1;
    TienLenUser* me = board.getUserByPlayerNo(1);
    board.cardFirstPlay = 0;
    Cards pair = cardsOf("4s 4h"), threes = cardsOf("3s 3h"), run = cardsOf("3s 3h 4s 4h 5s 5h 6s 6h"),
          two = cardsOf("2s");
    EXPECT_FALSE(board.checkCardsToDown(pair, me));
    EXPECT_TRUE(board.checkCardsToDown(threes, me));
    EXPECT_EQ(threes, cardsOf("3h 3s"));
    board.cardFirstPlay = -1;
    me->isInRound = false;
    board.currentCards = cardsOf("2d");
    EXPECT_FALSE(board.checkCardsToDown(two, me));
    EXPECT_TRUE(board.checkCardsToDown(run, me));
    board.updatePlayerInfo(Json());
    EXPECT_EQ(board.totalPlayer, 3);
}

TEST(MoreInfoTest, KnowsPlayersWithLongIds) { EXPECT_EQ(MoreInfo("3000000000").userId, 3000000000); }

} // namespace
