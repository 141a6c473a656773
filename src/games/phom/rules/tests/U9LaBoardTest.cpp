#include "games/phom/rules/GetterFunctionsHandler.h"
#include "games/phom/rules/HandSelection.h"
#include "games/phom/rules/MoreInfo.h"
#include "kit/Kit.h"
#include <nlohmann/json.hpp>

using namespace phom;
using Finder = GetterFunctionsHandler;

namespace {

Phom meld(int id, int eaten, Cards cards, int owner = -1) {
    return {.id = id, .cardAnId = eaten, .playerNo = owner, .listCards = std::move(cards)};
}

// Three players, of whom the first is at this device: he knows only his own hand.
class U9LaBoardTest : public testing::Test {
protected:
    U9LaBoardTest() {
        board.updatePlayerInfo(
            {{{"uid", 11}, {"pn", 1}, {"pos", 1}, {"cr", {27, 23, 19, 8, 4}}, {"csd", {40}}},
             {{"uid", 12}, {"pn", 2}, {"pos", 2}, {"cr", Cards(9, 52)}, {"csd", {41}}},
             {{"uid", 13}, {"pn", 3}, {"pos", 4}, {"cr", Cards(9, 52)}, {"csd", {42}}}});
        board.userCurrentKeepStar = 1;
    }
    U9LaUser& user(int number) { return *board.getUserByPlayerNo(number); }

    U9LaBoard board;
};

TEST_F(U9LaBoardTest, AnEatMovesDiscardsAndStarAndCanBeUndone) {
    board.DownCard(user(2), 31);
    EXPECT_EQ(board.previousCard, 31);
    EXPECT_EQ(user(2).listCardPlay.size(), 8);
    board.AnPhom(user(1), meld(5, 31, {31, 27, 23}, 2), 2, 1);
    EXPECT_EQ(user(1).listCardPlay, (Cards{19, 8, 4}));
    EXPECT_EQ(user(2).listCardsDown, (Cards{41, 40})); // the first player makes up for it
    EXPECT_TRUE(user(1).listCardsDown.empty());
    EXPECT_EQ(board.userCurrentKeepStar, 2);
    EXPECT_EQ(board.previousCard, -1);

    board.returnCardBackToCardsDown(user(1), 31, 2);
    board.returnCardBackToUserHand(user(1), {27, 23});
    EXPECT_EQ(user(1).listCardPlay, (Cards{19, 8, 4, 27, 23}));
    EXPECT_EQ(user(1).listCardsDown, Cards{40});
    EXPECT_EQ(user(2).listCardsDown, (Cards{41, 31}));
    EXPECT_EQ(board.userCurrentKeepStar, 1);
    EXPECT_EQ(board.previousCard, 31);
    // What hasn't happened can't be undone.
    board.returnCardBackToCardsDown(user(1), 31, 2);
    board.returnCardBackToUserHand(user(1), {27, 23});
    EXPECT_EQ(user(1).listCardPlay.size(), 5);
    EXPECT_EQ(user(2).listCardsDown, (Cards{41, 31}));
}

TEST_F(U9LaBoardTest, MeldsGoDownAndTakeCardsOfOthers) {
    board.AnPhom(user(3), meld(1, 41, {52, 52, 41}, 2), 2, 2);
    user(3).listPhoms[0].numGa = 1;
    board.HaPhom(user(3), {meld(2, -1, {0, 1, 2}), meld(1, 41, {41, 42, 43})});
    EXPECT_EQ(user(3).listCardPlay.size(), 4);
    EXPECT_EQ(user(3).listPhoms[0].id, 1); // eaten ones first
    EXPECT_EQ(user(3).listPhoms[0].numGa, 1);
    board.HaPhom(user(2), {});
    EXPECT_FALSE(user(2).IsHaPhom);

    board.GuiNoi(user(1), {{2, {4}}, {9, {8}}}); // nobody has a ninth
    EXPECT_EQ(user(3).listPhoms[1].listCards, (Cards{0, 1, 2, 4}));
    EXPECT_EQ(user(1).listCardPlay, (Cards{27, 23, 19, 8}));
}

TEST_F(U9LaBoardTest, KnowsWhenTheLastDiscardIsMade) {
    for (int round = 0; round < 3; ++round) {
        EXPECT_FALSE(board.isLastDiscard());
        for (int number : {1, 2, 3}) board.DownCard(user(number), 16 + round * 4 + number);
    }
    EXPECT_TRUE(board.isLastDiscard());
    EXPECT_EQ(board.GetBeforeUserOfPlayer(1), 3);
    EXPECT_EQ(board.GetBeforeUserOfPlayer(1000000), -1);
    board.resetBoard();
    EXPECT_EQ(board.GetBeforeUserOfPlayer(1), -1);
}

TEST(GetterFunctionsHandlerTest, FindsRunsAndFours) {
    struct {
        Cards hand;
        bool runs;
        Cards found, left;
    } cases[] = {{{51, 47, 43, 36, 32, 28}, true, {51, 47, 43, 36, 32, 28}, {}},
                 {{51, 47}, true, {}, {51, 47}},
                 {{24, 25, 26, 22, 18}, true, {18, 22, 26}, {24, 25}},
                 {{35, 34, 33, 32, 43, 42, 41}, false, {32, 33, 34, 35}, {43, 42, 41}}};
    for (auto& each : cases) {
        Cards hand = each.hand;
        EXPECT_EQ(Finder::getPhomForU(hand, each.runs, !each.runs, false), each.found);
        EXPECT_EQ(hand, each.left);
    }
}

TEST_F(U9LaBoardTest, FindsWhatCanBeLaidDownAndOff) {
    U9LaUser& own = user(1); // 7, 6 and 5 of hearts, 3 and 2 of spades
    EXPECT_EQ(Finder::GetListCardCanDown(own), (Cards{27, 23, 19}));
    own.listPhoms = {meld(1, 15, {15, 11, 7})}; // 4, 3 and 2 of hearts go on with them
    EXPECT_EQ(Finder::getListCardsToHa(own), (Cards{27, 23, 19, 15, 11, 7, 27, 23, 19}));

    // The 3 ends a run of spades of the second player, the 2 then goes on with it.
    board.HaPhom(user(2), {meld(7, -1, {12, 16, 20}), meld(8, -1, {9, 10, 11})});
    auto layOffs = Finder(board).getListCardsGui(1, {8, 4, 27});
    ASSERT_EQ(layOffs.size(), 1);
    EXPECT_EQ(layOffs[0].id, 7);
    EXPECT_EQ(layOffs[0].listCards, (Cards{8, 4}));
    own.listPhoms[0].isLAO = true;
    EXPECT_TRUE(Finder(board).getListCardsGui(1, {8, 4}).empty());
}

// The 8 and the 7 of hearts go on with a run, and the 7 is also the fourth of its rank.
TEST_F(U9LaBoardTest, LaysACardOffOnOneMeldOnly) {
    board.HaPhom(user(2), {meld(7, -1, {43, 39, 35}), meld(8, -1, {26, 25, 24})});
    for (auto& hand : {Cards{31, 27}, Cards{31, 27, 23}}) {
        Cards all;
        for (auto& each : Finder(board).getListCardsGui(1, hand))
            all.insert(all.end(), each.listCards.begin(), each.listCards.end());
        EXPECT_THAT(all, testing::UnorderedElementsAreArray(hand));
    }
}

TEST(HandSelectionTest, PicksWhatThePlayerMeans) {
    // 8 of hearts, with 7, 9 and 10 beside it: the highest run.
    EXPECT_EQ(HandSelection::highlightCardCanAnPhom(31, {27, 35, 39, 2}), (Cards{39, 35}));
    // 7 of diamonds, and the other 7s: the lowest suits.
    EXPECT_EQ(HandSelection::highlightCardCanAnPhom(26, {27, 25, 24}), (Cards{25, 24}));
    EXPECT_TRUE(HandSelection::highlightCardCanAnPhom(26, {27, 2, 9}).empty());
    // The 7 of spades is in a run and in a group.
    EXPECT_THAT(HandSelection::autoSelectOtherCardsInPhom(24, {32, 28, 24, 25, 27, 0}),
                testing::UnorderedElementsAre(24, 28, 32, 25, 27));
    // The fives of hearts, clubs and spades, and a run through the first.
    auto shared = U9LaUser::hasPhomLongNhau({19, 17, 16, 15, 11});
    ASSERT_TRUE(shared);
    EXPECT_EQ(*shared, std::pair(Cards{19, 17, 16}, Cards{19, 15, 11}));
    EXPECT_FALSE(U9LaUser::hasPhomLongNhau({19, 17, 16, 15}));
}

TEST(ChangePhomTest, ProposesAndChecksAnExchange) {
    // 7 of spades eaten with those of hearts and diamonds, and the last one in the hand.
    Phom sevens = meld(1, 24, {24, 27, 26}), run = meld(1, 31, {35, 31, 27});
    EXPECT_EQ(ChangePhom::candidates(sevens, {25, 3}), (Cards{27, 26, 25}));
    EXPECT_EQ(ChangePhom::candidates(run, {39, 2}), (Cards{39, 27}));
    EXPECT_TRUE(ChangePhom::candidates(run, {2, 44}).empty());

    EXPECT_EQ(ChangePhom::newPhom(sevens, {27}, {25}), (Cards{24, 26, 25}));
    EXPECT_EQ(ChangePhom::newPhom(run, {27}, {39}), (Cards{35, 31, 39}));
    EXPECT_EQ(ChangePhom::newPhom(run, {35, 27}, {30, 29}), (Cards{31, 30, 29}));
    EXPECT_FALSE(ChangePhom::newPhom(run, {35}, {39}));    // no meld
    EXPECT_FALSE(ChangePhom::newPhom(sevens, {24}, {25})); // the eaten card stays
    EXPECT_FALSE(ChangePhom::newPhom(sevens, {27, 26}, {25}));
}

TEST(MoreInfoTest, TellsHowItCameToTheResult) {
    auto key = [](const char* name) { return std::string(name); };
    struct {
        const char* record;
        const char *seated, *gone;
    } cases[] = {{"11", "", ""},
                 {"11,2,0,0,0,0,0,1", "UThong ", "UThuong · UThong "},
                 {"11,1,5,0,3,1", "UTron · UK · DongHoaThuong ", "UTron · UK · DongHoaThuong "},
                 {"11,-1,0,0,3", "PN_UDEN ", "PN_UDEN "},
                 {"11,0,20,0,0,0,0,0,1,1,0:1:0,1,2,1,0,3,4",
                  "PN_Mom · PN_Quit · AnK Round 2 · BiAnK Round 1 · PN_AnGa: 2 · BiAnGa: 1 · BiAnChot: 3 ",
                  "PN_Mom · PN_Quit · AnK Round 2 · BiAnK Round 1 · PN_AnGa: 2 · BiAnGa: 1 · BiAnChot: 3 "}};
    for (auto& each : cases) {
        MoreInfo record(each.record);
        EXPECT_EQ(record.userId, 11);
        EXPECT_EQ(record.getMoreInfo(key, true, false), each.seated);
        EXPECT_EQ(record.getMoreInfo(key, false, true), each.gone);
    }
}

} // namespace
