#include "games/xito/CompoTransferMaxTay.h"
#include "games/xito/tests/XiToTable.h"
#include "kit/DictatedMatch.h"
#include "stage/Clip.h"

namespace {

class XiToMatchTest : public DictatedMatch<XiToTable> {
protected:
    // Two cards each.
    void dealCards(int first = 2, Json stacks = {20000, 20000, 20000}) {
        Json records = players(3), hands = {{0, 4}, {8, 52}, {12, 52}};
        for (std::size_t i = 0; i < 3; ++i) records[i]["c"] = stacks[i];
        game->playMove(
            {{"cmd", 0}, {"upi", records}, {"lc", hands}, {"pgf", 2}, {"rfp", first}, {"st", "S1"}});
    }
    // And the opening bet of player 2, which everybody has followed.
    void begin(Json stacks = {20000, 20000, 20000}) {
        dealCards(2, std::move(stacks));
        advance(4s);
        say(R"({"cmd": 3, "pn": 2, "rac": 500, "np": 3, "nac": 91, "cfl": 500})");
        say(R"({"cmd": 1, "pn": 3, "ucc": 500, "np": 1, "nac": 91, "ccn": 500})");
        EXPECT_FALSE(isAsked()); // he follows without a question
        say(R"({"cmd": 1, "pn": 1, "ucc": 500, "np": 0, "nac": 53, "ccn": 0})");
        say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 1500, "lpn": [1, 2, 3]}]})");
        advance(1500ms);
    }
    // The player himself is the second.
    void dealAsSecond() {
        Json records = players(3);
        for (auto& each : records) each["c"] = 20000;
        std::swap(records[0]["pn"], records[1]["pn"]);
        game->playMove({{"cmd", 0},
                        {"upi", records},
                        {"lc", {{8, 52}, {0, 4}, {12, 52}}},
                        {"pgf", 1},
                        {"rfp", 1},
                        {"st", "S1"}});
        advance(4s);
        say(R"({"cmd": 3, "pn": 1, "rac": 500, "np": 0, "nac": 53, "cfl": 0})");
    }
    void card(int first, Json cards = {16, 20, 24}) {
        game->playMove({{"cmd", 26}, {"lc", cards}, {"rfp", first}, {"pgf", first}, {"jouhc", false}});
        advance(4s);
    }
    void end(const std::string& records) {
        auto rows = Json::parse(
            R"([[111111, -3000, 0, 0, 0, "an"], [222222, 5000, 0, 0, 0, "b"], [333333, -2000, 0, 0, 0, "c"]])");
        game->updateInterfaceWhenEndMatchAndGetResultString(rows, records);
    }
    // After a cut line, to his turn with these cards.
    void comeBack(const Json& hand, int action = betting::NextAction::FOLLOW_OR_NOT, double toCall = 0) {
        Json records = players(3), seen = hand;
        seen[1] = cards::back;
        for (auto& each : records) each.update({{"c", 9000}, {"cfl", 0}, {"pst", 0}, {"dc", seen}});
        game->handleUnknownObject(
            "recodt", {{"iem", false},
                       {"md", {{"dc", hand}, {"cp", 1}, {"nac", action}, {"cfl", toCall}, {"ia", true}}},
                       {"dau", {{"mt", records}, {"st", "S1"}, {"gdt", Json::array()}}}});
    }
    bool isAsked() { return game->boxTo->isIn(); }
    // Before each player, and in the two pots.
    void expectCoins(std::vector<double> stacks, std::vector<double> pots) {
        advance(1500ms);
        for (int number : {1, 2, 3})
            EXPECT_EQ(game->seats->of(111111 * number)->Coin(), stacks[number - 1]) << number;
        for (int pot : {1, 2}) EXPECT_EQ(game->huPhinh->of(pot), pots[pot - 1]) << pot;
    }
};

// Player 2 has little, so that there are two pots. The last raise is answered by nobody.
TEST_F(XiToMatchTest, CoinsAreWhatTheMessagesSay) {
    begin({20000, 3000, 20000});
    expectCoins({19500, 2500, 19500}, {1500, 0});
    card(1);
    say(R"({"cmd": 3, "pn": 1, "rac": 4000, "np": 2, "nac": 91, "cfl": 2500})");
    say(R"({"cmd": 1, "pn": 2, "ucc": 2500, "np": 3, "nac": 91, "ccn": 4000})");
    say(R"({"cmd": 1, "pn": 3, "ucc": 4000, "np": 0, "nac": 53, "ccn": 0})");
    expectCoins({15500, 0, 15500}, {1500, 0}); // the rest lies before them
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 9000, "lpn": [1, 2, 3]}, {"gci": 1, "c": 3000, "lpn": [1, 3]}]})");
    expectCoins({15500, 0, 15500}, {9000, 3000});
    card(3);
    say(R"({"cmd": 3, "pn": 3, "rac": 2000, "np": 1, "nac": 91, "cfl": 2000})");
    say(R"({"cmd": 28, "uid": 111111, "cdt": 300, "crt": 15800})");
    say(R"({"cmd": 5, "pn": 1, "np": 0, "nac": 53, "ucc": 0})");
    expectCoins({15800, 0, 13500}, {9000, 3000});
    say(R"({"cmd": 24, "pn": 3, "c": 2000})");
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 9000, "lpn": [2, 3]}, {"gci": 1, "c": 3000, "lpn": [3]}]})");
    expectCoins({15800, 0, 15500}, {9000, 3000});
    end("111111,1,15800,0|222222,2,9000,2|333333,3,18500,1#222222#{}");
    expectCoins({15800, 9000, 18500}, {0, 0});
}

// After a bad line a bet comes at once with the cards that it follows.
TEST_F(XiToMatchTest, AQuickBetStaysBeforeItsPlayer) {
    begin();
    game->playMove({{"cmd", 26}, {"lc", {16, 20, 24}}, {"rfp", 2}, {"pgf", 2}, {"jouhc", false}});
    say(R"({"cmd": 3, "pn": 2, "rac": 1000, "np": 3, "nac": 91, "cfl": 1000})");
    advance(4s);
    EXPECT_EQ(game->seatOf(2)->stake->amount(), 1000);
    EXPECT_EQ(game->huPhinh->of(1), 1500);
}

TEST_F(XiToMatchTest, CardsThatAreToldTwiceAreDealtOnce) {
    begin();
    auto held = [&] { return game->seatOf(1)->row->Cards().size(); };
    for (Json cards : {Json{16, 20, 24}, Json{17, 21, 25}, Json{18, 22, 26}}) {
        auto before = held();
        for (int i = 0; i < 2; ++i) card(1, cards);
        EXPECT_EQ(held(), before + 1);
        EXPECT_TRUE(isAsked());
    }
    comeBack({0, 4, 16});
    card(1);
    EXPECT_EQ(held(), 3u);
}

// The club may tell it alone, or in its place among the others'.
TEST_F(XiToMatchTest, AHiddenFifthCardShowsToItsOwnerOnly) {
    global.joinedRoom()->setVariable("rules", "2");
    for (auto& told : {Json{18}, Json{52, 18, 52}, Json{22, 18, 26}}) {
        dealAsSecond();
        for (Json cards : {Json{16, 20, 24}, Json{17, 21, 25}, told}) card(1, cards);
        for (int player : {1, 2, 3})
            EXPECT_EQ(game->seatOf(player)->row->Cards().back(), player == 2 ? 18 : 52) << told << player;
    }
}

// Also when he has answered in between.
TEST_F(XiToMatchTest, MovesThatAreToldTwiceCountOnce) {
    auto twice = [&](const char* message) {
        for (int i = 0; i < 2; ++i) say(message);
    };
    dealCards();
    advance(4s);
    twice(R"({"cmd": 3, "pn": 2, "rac": 500, "np": 3, "nac": 91, "cfl": 500})");
    twice(R"({"cmd": 5, "pn": 3, "np": 1, "nac": 91, "ucc": 500})");
    twice(R"({"cmd": 1, "pn": 1, "ucc": 500, "np": 0, "nac": 53, "ccn": 0})");
    card(2, {16, 20});
    expectCoins({19500, 19500, 20000}, {1005, 0});
    const char* raise = R"({"cmd": 3, "pn": 2, "rac": 1000, "np": 1, "nac": 91, "cfl": 1000})";
    say(raise);
    table.press("boxTo/btnTheo");
    say(raise);
    EXPECT_FALSE(isAsked());
    expectCoins({19500, 18500, 20000}, {1005, 0});
    EXPECT_EQ(game->seatOf(2)->stake->amount(), 1000);
}

// What he brings leaves his account.
TEST_F(XiToMatchTest, WhatLiesAtTheTableNeedNotCountToWhatHeOwns) {
    for (int id : {1, 2}) global.getUser(111111 * id)->setVariable("c", 30);
    for (int match = 0; match < 2; ++match) {
        begin();
        card(1);
        end("111111,1,19500,0|222222,2,21000,10|333333,3,19500,0#222222#{}");
        advance(4s);
        for (int id : {1, 2}) game->updateCompoUserInfoPlay(111111 * id);
        EXPECT_EQ(game->seats->of(me)->Coin(), 19500);
        EXPECT_EQ(game->seats->of(222222)->Coin(), 21000);
        EXPECT_TRUE(shows(1, "clock_mc")); // until the next match, for which he can pay
        EXPECT_EQ(global.getMaxBet(), 19530);
    }
    EXPECT_TRUE(sent(0).empty()); // he need not bring more
}

// To all, and then to him.
TEST_F(XiToMatchTest, WhatATellingLeavesOutTheNextOneAdds) {
    begin();
    card(2);
    say(R"({"cmd": 3, "pn": 2, "rac": 1000})");
    EXPECT_FALSE(isAsked());
    say(R"({"cmd": 3, "pn": 2, "rac": 1000, "np": 1, "nac": 91, "cfl": 1000})");
    EXPECT_TRUE(isAsked());
    expectCoins({19500, 18500, 19500}, {1500, 0});
}

TEST_F(XiToMatchTest, ADealWithoutCardsForThePlayerChangesNothing) {
    Json message{{"cmd", 0}, {"upi", players(2)}, {"rfp", 2}, {"pgf", 1}, {"st", "S1"}};
    for (auto& hands : {Json(), Json::array(), Json::parse("[[], [7, 8]]")}) {
        message["lc"] = hands;
        game->playMove(message);
        EXPECT_FALSE(global.isPlaying()) << hands;
    }
    message["lc"] = Json::parse("[[7, 8], [9, 10]]");
    game->playMove(message);
    EXPECT_TRUE(global.isPlaying());
}

TEST_F(XiToMatchTest, WhoIsDealtInWhileHeSitsDownPlays) {
    global.Me()->setPlayerId(-1);
    game->userLeaveGame(me, 1);
    begin();
    card(1);
    EXPECT_EQ(game->seatOf(1)->row->Cards(), (std::vector{4, 0, 16}));
    EXPECT_EQ(game->stackOf(me), 19500);
    EXPECT_TRUE(isAsked());
}

TEST_F(XiToMatchTest, ACallThatIsToldInTwoStepsIsAskedOnce) {
    begin();
    card(2);
    say(R"({"cmd": 3, "pn": 2, "rac": 1000, "np": 1, "nac": 91, "cfl": 1000})");
    ASSERT_TRUE(isAsked());
    table.press("boxTo/btnTheo");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 9}, {"pn", 1}, {"rac", 1000}}));
    say(R"({"cmd": 1, "pn": 1, "ucc": 1000, "np": 1, "nac": 90, "ccn": 0})");
    EXPECT_FALSE(isAsked());
    say(R"({"cmd": 4, "pn": 1, "np": 3, "nac": 91, "cfl": 1000})");
    say(R"({"cmd": 1, "pn": 3, "ucc": 1000, "np": 3, "nac": 90, "ccn": 0})");
    say(R"({"cmd": 4, "pn": 3, "np": 1, "nac": 90, "cfl": 0})");
    EXPECT_EQ(game->seatOf(3)->statusText(), "Theo");
    EXPECT_TRUE(isAsked()); // somebody else has had the turn
}

// The club waits for him to follow the opening bet, and then to say whether he raises.
TEST_F(XiToMatchTest, WhomTheClubWaitsForIsAskedAfterAll) {
    auto expectQuestion = [&] {
        advance(2s);
        EXPECT_FALSE(isAsked());
        advance(1s);
        passOver();
        until([&] { return isAsked(); });
    };
    dealCards();
    advance(4s);
    say(R"({"cmd": 3, "pn": 2, "rac": 500, "np": 1, "nac": 91, "cfl": 500})");
    expectQuestion();
    table.press("boxTo/btnTheo");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 9}, {"pn", 1}, {"rac", 500}}));
    say(R"({"cmd": 1, "pn": 1, "ucc": 500, "np": 1, "nac": 90, "ccn": 0})");
    expectQuestion();
    table.press("boxTo/btnNhuongTo");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 4}}));
}

// The buttons still go when the answer has come.
TEST_F(XiToMatchTest, ASecondTapOnACallIsNoMove) {
    begin();
    card(2);
    say(R"({"cmd": 3, "pn": 2, "rac": 1000, "np": 3, "nac": 91, "cfl": 1000})");
    say(R"({"cmd": 1, "pn": 3, "ucc": 1000, "np": 1, "nac": 91, "ccn": 1000})");
    table.press("boxTo/btnTheo");
    say(R"({"cmd": 1, "pn": 1, "ucc": 1000, "np": 0, "nac": 53, "ccn": 0})");
    table.press("boxTo/btnTheo");
    EXPECT_EQ(sent(1).size(), 1u);
    card(1, {17, 21, 25});
    EXPECT_TRUE(isAsked());
}

TEST_F(XiToMatchTest, ARefusedMoveCanBeMadeOtherwise) {
    begin();
    card(1);
    ASSERT_TRUE(isAsked());
    for (auto refusal : {R"({"cmd": -1, "em": "Không được"})", R"({"cmd": 4, "em": "Không được"})"}) {
        table.press("boxTo/btnNhuongTo");
        EXPECT_FALSE(isAsked());
        say(refusal);
        passOver();
        until([&] { return isAsked(); });
        advance(500ms);
    }
    table.press("boxTo/btnTo");
    table.press("boxTo/BoxToThem/btnTo1p2");
    EXPECT_EQ(sent(3)[2]["rac"], 50); // the board is played for 100
}

// The club may still deal.
TEST_F(XiToMatchTest, AnOpeningBetThatIsNotTakenGoesOutOnceMoreAndThenHeIsAsked) {
    for (auto refusal : {R"({"cmd": -1, "em": "Không được"})", R"({"cmd": 99})"}) {
        dealCards(1);
        advance(4s);
        for (int time : {1, 2}) {
            EXPECT_EQ(sent(1)[0]["cmd"], 3) << time;
            EXPECT_FALSE(isAsked());
            say(refusal); // or no word
            advance(3s);
            passOver();
        }
        until([&] { return isAsked(); });
        advance(100ms);
        // It runs since the first one hasn't been taken.
        EXPECT_NEAR(std::stoi(table.textOf("turnBar/yourTurn/seconds")), global.setup.betTime - 3, 1);
        EXPECT_TRUE(sent(0).empty());
    }
}

TEST_F(XiToMatchTest, AnOpeningBetOfWhichTheClubTellsLateIsMadeOnce) {
    dealCards(1);
    advance(7s);
    passOver();
    EXPECT_EQ(sent(2).size(), 2u);
    for (int i = 0; i < 2; ++i) say(R"({"cmd": 3, "pn": 1, "rac": 100, "np": 2, "nac": 91, "cfl": 100})");
    say(R"({"cmd": -1, "em": "Không được"})");
    advance(4s);
    EXPECT_FALSE(isAsked());
    EXPECT_TRUE(sent(0).empty());
    expectCoins({19900, 20000, 20000}, {0, 0});
}

// Until the club has folded for them, one of them may still have the hand.
TEST_F(XiToMatchTest, WhomAllHaveLeftStillOpens) {
    dealCards(1);
    for (int other : {2, 3}) game->userLeaveGame(111111 * other, other);
    advance(4s);
    EXPECT_EQ(sent(1)[0]["cmd"], 3);
}

TEST_F(XiToMatchTest, TheHiddenCardIsShownOnce) {
    begin();
    EXPECT_FALSE(table.shows("latTay_btn"));
    card(2);
    table.press("latTay_btn");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 29}}));
    card(2);
    EXPECT_FALSE(table.shows("latTay_btn"));
    comeBack({0, 4, 16, 16});
    EXPECT_FALSE(table.shows("latTay_btn"));
    comeBack({8, 4, 16}); // to another match
    EXPECT_TRUE(table.shows("latTay_btn"));
}

TEST_F(XiToMatchTest, EachPotGoesToWhoHasMoreThanBefore) {
    begin();
    card(2);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 6000, "lpn": [1, 2, 3]}, {"gci": 1, "c": 2000, "lpn": [1, 3]}]})");
    advance(2s);
    EXPECT_EQ(game->huPhinh->of(2), 2000);
    end("111111,1,17000,10|222222,2,25000,10|333333,3,21500,10#222222#{}");
    advance(900ms);
    EXPECT_EQ(game->huPhinh->of(1) + game->huPhinh->of(2), 0);
    EXPECT_EQ(game->stackOf(333333), 21500);
    advance(2s);
    EXPECT_FALSE(global.isPlaying());
    game->handleUnknownObject("isolo", {}); // other settings, and the same people
    EXPECT_EQ(game->stackOf(333333), 21500);
}

TEST_F(XiToMatchTest, CardsThatStillFlyLieWhenTheResultComes) {
    begin();
    game->playMove({{"cmd", 26}, {"lc", {5, 20, 24}}, {"rfp", 2}, {"pgf", 2}, {"jouhc", true}});
    end("111111,1,17000,10|222222,2,25000,10|333333,3,18000,10#222222#{}");
    for (int player : {1, 2, 3}) {
        for (std::size_t i : {0, 1, 2}) EXPECT_TRUE(game->seatOf(player)->row->at(i)->visible);
    }
    EXPECT_EQ(game->statusGiaTriBaiCuaUserChinh->find<stage::Text>("pair")->style().weight, 800);
}

TEST_F(XiToMatchTest, WhoLeavesAfterTheResultHasNotFolded) {
    begin();
    for (int card : {16, 20, 24}) this->card(2, {card, card + 1, card + 2});
    end(R"(111111,1,17000,1|222222,2,25000,1|333333,3,18000,1#222222#{"lpn": [2, 3], "lc": [33, 38]})");
    game->userLeaveGame(222222, 2);
    say(R"({"cmd": 50, "pn": 2, "np": 3, "nac": 90, "cfl": 0})");
    advance(2s);
    EXPECT_FALSE(game->seatOf(2)->hasFolded());
    EXPECT_TRUE(game->seatOf(2)->find("Result_effect")->isShown());
    EXPECT_EQ(game->huPhinh->of(1), 0);
    EXPECT_EQ(game->stackOf(222222), 0); // should he sit down again
}

// Two results, and another bet for the table.
TEST_F(XiToMatchTest, NothingOfAMatchReachesTheNext) {
    begin();
    end("111111,1,17000,10|222222,2,25000,10|333333,3,18000,10#222222#{}");
    end("111111,1,17000,10|222222,2,25000,10|333333,3,18000,10#222222#{}");
    advance(1s);
    game->handleUnknownObject("isolo", {});
    begin();
    card(1);
    EXPECT_TRUE(global.isPlaying() && isAsked());
    EXPECT_EQ(game->seatOf(1)->row->Cards().size(), 3u);
}

TEST_F(XiToMatchTest, WhoSitsDownAgainHasNothingOfWhatHeLeftWith) {
    Json records = players(3);
    for (auto& each : records) each.update({{"c", 64000}, {"cfl", 0}, {"pst", 0}, {"dc", {8, 52}}});
    records[0].update({{"pst", 1}, {"plv", 1}});
    game->processGameDataForViewer({{"mt", records}, {"st", "S1"}, {"gdt", Json::array()}});
    say(R"({"cmd": 24, "pn": 1, "c": 500})");
    EXPECT_EQ(game->stackOf(me), 0);
    EXPECT_EQ(game->stackOf(222222), 64000);
    say(R"({"cmd": 28, "uid": 111111, "cdt": 5000, "crt": 5000})");
    EXPECT_EQ(game->stackOf(me), 5000);
}

TEST_F(XiToMatchTest, WhoSitsDownBringsHisCoinsOnceTheyAreKnown) {
    game->userLeaveGame(me, 1);
    global.Me()->setVariable("c", nullptr);
    game->updatePosition({global.Me(), global.getUser(222222)}, false);
    global.Me()->setVariable("c", 5000);
    game->updateCompoUserInfoPlay(me);
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 28}, {"uid", me}, {"dtc", 5000}}));
}

// So long as the cards fly nobody may have anything to do.
TEST_F(XiToMatchTest, WhoeverHasTheTurnOfSomebodyWhoLeftDuringTheDealOpens) {
    for (int action : {90, 92}) {
        dealCards(3);
        game->playMove({{"cmd", 50}, {"pn", 3}, {"np", 1}, {"nac", action}, {"cfl", 0}, {"ier", false}});
        advance(4s);
        EXPECT_FALSE(isAsked());
        EXPECT_EQ(sent(1)[0]["cmd"], 3);
    }
}

TEST_F(XiToMatchTest, OnlyWhoHasTheTurnHandsItOn) {
    begin();
    card(1);
    say(R"({"cmd": 50, "pn": 3, "np": 2, "nac": 90, "cfl": 0, "ier": false})");
    EXPECT_TRUE(isAsked() && table.shows("turnBar/yourTurn"));
    table.press("boxTo/btnNhuongTo");
    EXPECT_TRUE(table.shows("turnBar/yourTurn"));
}

// The club folds for him when his turn comes. Until then he gets cards, and the last one who is left plays
// on.
TEST_F(XiToMatchTest, WhoHasLeftHisSeatMayStillBeInTheHand) {
    auto row = [&](int player) { return game->seatOf(player)->row->Cards(); };
    dealAsSecond();
    game->userLeaveGame(222222, 2); // the first
    card(2, {16, 20, 24});
    EXPECT_EQ(row(1), (std::vector{52, 8}));
    EXPECT_EQ(row(2), (std::vector{4, 0, 20}));
    EXPECT_EQ(row(3), (std::vector{52, 12, 24}));
    EXPECT_TRUE(isAsked());
    say(R"({"cmd": 4, "pn": 2, "np": 1, "nac": 90, "cfl": 0})");
    say(R"({"cmd": 5, "pn": 1, "np": 3, "nac": 90, "ucc": 0})");
    game->userLeaveGame(333333, 3);
    card(2, {21, 25});
    EXPECT_EQ(row(2), (std::vector{4, 0, 20, 21}));
    EXPECT_TRUE(isAsked());
}

TEST_F(XiToMatchTest, WhoHasNotFoldedYetKeepsTheHandOpen) {
    begin();
    card(1);
    game->userLeaveGame(222222, 2);
    say(R"({"cmd": 50, "pn": 3, "np": 1, "nac": 90, "cfl": 0})");
    EXPECT_TRUE(isAsked() && table.shows("turnBar/yourTurn"));
    table.press("boxTo/btnNhuongTo");
    say(R"({"cmd": 4, "pn": 1, "np": 2, "nac": 90, "cfl": 0})");
    say(R"({"cmd": 50, "pn": 2, "np": 0, "nac": 53, "cfl": 0, "ier": true})");
    EXPECT_FALSE(isAsked() || table.shows("turnBar/yourTurn"));
}

TEST_F(XiToMatchTest, WhoHasLeftHisSeatHimselfSeesTheOthersCards) {
    dealAsSecond();
    global.Me()->setPlayerId(-1);
    game->userLeaveGame(me, 1);
    for (Json cards : {Json{16, 20, 24}, Json{17, 25}}) { // until his turn is over
        card(1, cards);
        if (cards.size() > 2) say(R"({"cmd": 5, "pn": 2, "np": 3, "nac": 90, "ucc": 0})");
    }
    EXPECT_EQ(game->seatOf(1)->row->Cards(), (std::vector{52, 8, 16, 17}));
    EXPECT_EQ(game->seatOf(3)->row->Cards(), (std::vector{52, 12, 24, 25}));
}

// The club hasn't waited for his cards to lie, and all have followed by then.
TEST_F(XiToMatchTest, WhatTheClubHasBetForHimIsNotBetAgain) {
    dealCards(1);
    say(R"({"cmd": 3, "pn": 1, "rac": 100, "np": 2, "nac": 91, "cfl": 100})");
    say(R"({"cmd": 1, "pn": 2, "ucc": 100, "np": 3, "nac": 91, "ccn": 100})");
    say(R"({"cmd": 1, "pn": 3, "ucc": 100, "np": 0, "nac": 53, "ccn": 0})");
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 300, "lpn": [1, 2, 3]}]})");
    advance(4s);
    game->bringCoins();
    EXPECT_EQ(sent(1)[0]["cmd"], 28);
}

// He has followed the opening bet by himself, and the club lets him raise.
TEST_F(XiToMatchTest, WhoFollowsTheOpeningBetDoesNotBetAgain) {
    dealCards();
    advance(4s);
    say(R"({"cmd": 3, "pn": 2, "rac": 500, "np": 1, "nac": 91, "cfl": 500})");
    say(R"({"cmd": 1, "pn": 1, "ucc": 500, "np": 1, "nac": 90, "ccn": 0})");
    EXPECT_TRUE(isAsked());
    table.press("boxTo/btnNhuongTo");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 4}}));
}

TEST_F(XiToMatchTest, WhomAllHaveLeftIsAskedNothingMore) {
    begin();
    card(1);
    say(R"({"cmd": 50, "pn": 3, "np": 1, "nac": 90, "cfl": 0, "ier": false})");
    EXPECT_TRUE(isAsked());
    say(R"({"cmd": 50, "pn": 2, "np": 0, "nac": 53, "cfl": 0, "ier": true})");
    EXPECT_FALSE(isAsked());
    EXPECT_FALSE(table.shows("turnBar/yourTurn"));
}

TEST_F(XiToMatchTest, TheResultEndsHisTurn) {
    begin();
    card(1);
    EXPECT_TRUE(table.shows("turnBar/yourTurn"));
    end("111111,1,21000,10|222222,2,19500,11|333333,3,19500,11#111111#{}");
    EXPECT_FALSE(isAsked() || table.shows("turnBar/yourTurn"));
}

TEST_F(XiToMatchTest, WhoComesBackBeforeHeHasOpenedOpens) {
    comeBack({0, 4}, betting::NextAction::TO_OR_NOT);
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(sent(1)[0]["cmd"], 3);
}

TEST_F(XiToMatchTest, WhoComesBackToTheSameTurnHasWhatIsLeftOfIt) {
    begin();
    card(1);
    auto seconds = [&] { return table.textOf("turnBar/yourTurn/seconds"); };
    int before = std::stoi(seconds());
    advance(6s);
    comeBack({0, 4, 16});
    advance(100ms);
    EXPECT_NEAR(std::stoi(seconds()), before - 6, 1);
    for (int i = 0; i < 2; ++i) { // another one, of which nobody knows when it began
        comeBack({0, 4, 16}, betting::NextAction::FOLLOW_OR_NOT, 700);
        advance(100ms);
        EXPECT_TRUE(isAsked());
        EXPECT_EQ(seconds(), "");
    }
    begin();
    game->playMove({{"cmd", 26}, {"lc", {16, 20, 24}}, {"rfp", 1}, {"pgf", 1}});
    comeBack({0, 4, 16}); // the card still flew
    advance(100ms);
    EXPECT_EQ(seconds(), "");
}

TEST_F(XiToMatchTest, AMatchThatCannotBeSettledLeavesNobodyATurn) {
    begin();
    card(1);
    EXPECT_TRUE(isAsked() && table.shows("turnBar/yourTurn") && table.shows("latTay_btn"));
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_FALSE(isAsked() || table.shows("turnBar/yourTurn") || shows(1, "clock_mc"));
    EXPECT_FALSE(table.shows("latTay_btn"));
}

TEST_F(XiToMatchTest, WhoComesBackFindsHisTurnOrTheResult) {
    Json records = players(3);
    for (auto& each : records) each.update({{"c", 9000}, {"cfl", 0}, {"pst", 0}, {"dc", {8, 52, 16}}});
    records[2].update({{"pst", 1}, {"dc", {8, 52}}}); // folded with two cards
    game->handleUnknownObject(
        "recodt", {{"iem", false},
                   {"md", {{"dc", {0, 4, 20}}, {"cp", 1}, {"nac", 91}, {"cfl", 700}, {"ia", true}}},
                   {"dau", {{"mt", records}, {"st", "S1"}, {"gdt", Json::array()}}}});
    EXPECT_TRUE(isAsked());
    EXPECT_EQ(game->seatOf(1)->row->Cards(), (std::vector{4, 0, 20}));
    EXPECT_TRUE(game->seatOf(3)->hasFolded());
    game->handleUnknownObject("recodt", {{"iem", true}});
    EXPECT_TRUE(global.isPlaying() && !isAsked());
    end("111111,1,17000,10|222222,2,25000,10|333333,3,18000,0#222222#{}");
    advance(3s);
    EXPECT_EQ(game->stackOf(me), 17000);
    EXPECT_FALSE(global.isPlaying());
    // Of a match that he has missed he doesn't know what it left him. Between two matches a club may also say
    // that one ends, or leave out that none does.
    global.dealerId = me;
    for (Json told : {Json{{"iem", false}}, Json::object(), Json{{"iem", true}}}) {
        begin();
        game->handleUnknownObject("recodt", told);
        if (!base::flag(told, "iem")) {
            EXPECT_EQ(sent(1)[0]["cmd"], 28);
        }
        advance(11s);
        EXPECT_FALSE(global.isPlaying()) << told;
        EXPECT_TRUE(table.shows("dealCards_btn")) << told;
    }
}

// The club may list who sits there, each as somebody who doesn't play.
TEST_F(XiToMatchTest, WhoComesBackBetweenTwoMatchesCanDeal) {
    global.dealerId = me;
    Json records = players(3);
    for (auto& each : records) each.update({{"c", 7000}, {"pst", 1}});
    Json seated{{"mt", records}, {"gdt", Json::array()}};
    for (bool watches : {false, true}) {
        begin();
        watches
            ? game->processGameDataForViewer(seated)
            : game->handleUnknownObject("recodt", {{"iem", false}, {"md", Json::object()}, {"dau", seated}});
        EXPECT_FALSE(global.isPlaying() || game->seatOf(2)) << watches;
        EXPECT_EQ(game->stackOf(222222), 7000);
        EXPECT_EQ(table.shows("dealCards_btn"), !watches); // after the first match nobody has to
    }
}

// He sits at the upper left, or at the upper right if the board is his.
TEST_F(XiToMatchTest, OnABoardForTwoTheOtherOneSitsAbove) {
    auto& room = *global.joinedRoom();
    room.setVariable("isolo", true);
    for (auto [owner, place] : {std::pair{me, 4}, {net::Id{222222}, 3}}) {
        room.setOwnerId(owner);
        game->updatePosition({global.Me(), global.getUser(222222)}, false);
        EXPECT_EQ(game->seats->at(2)->IndexStartFromMe, place);
    }
    game->userLeaveGame(222222, 2);
    EXPECT_TRUE(table.shows("position_4"));
    EXPECT_LT(game->seats->find("position_4")->x, 640);
}

TEST_F(XiToMatchTest, WhoMayDealStillMayWhenCompanyComes) {
    auto& room = *global.joinedRoom();
    std::vector<stage::Ref<net::User>> others;
    for (net::Id id : {222222, 333333, 444444}) others.emplace_back(room.getUserById(id));
    auto shows = [&](net::Id dealer) {
        game->setDisplayDealerButton(dealer);
        return table.shows("dealCards_btn");
    };
    game->totalPlayedMatch = 1;
    EXPECT_FALSE(shows(me)); // the club goes on
    for (auto& each : others) room.removeUser(each);
    EXPECT_TRUE(shows(me));
    room.addUser(others[0]);
    EXPECT_TRUE(shows(me));
    EXPECT_FALSE(shows(222222));
}

// On buttons and in balloons.
TEST_F(XiToMatchTest, EachMoveHasOneWord) {
    for (std::string language : {"vi", "en", "km"}) {
        stage::Clip::setLanguage(language);
        for (const char* file : {"xito.txt", "lieng.txt"}) {
            auto texts = XiToTable::read("game/" + language + "/" + file);
            for (auto [key, caption] : {std::pair{"Theo", "call"}, {"NhuongTo", "check"}, {"BoBai", "fold"}})
                EXPECT_EQ(base::text(texts, key), stage::Clip::caption(caption)) << language << file;
        }
    }
    stage::Clip::setLanguage("vi");
}

TEST_F(XiToMatchTest, QuickAmountsKeepToWhatIsLeft) {
    auto dialog = stage::make<xito::CompoTransferMaxTay>();
    dialog->name = "quick";
    table.host->add(dialog);
    std::vector<double> brought;
    std::string notice;
    dialog->notify = [&](const std::string& text) { notice = text; };
    dialog->on(session::TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER, dialog.get(),
               [&](base::Event& event) {
                   brought.push_back(static_cast<session::TransferMoneyEvent&>(event).data.Money);
               });
    dialog->minBet = 100;
    dialog->coinRemain = 1250;
    auto take = [&](const char* button) {
        dialog->Show(me, 100);
        table.press(std::string("quick/") + button);
    };
    take("Agree_btn"); // nothing typed
    EXPECT_TRUE(notice.find("ít nhất") != notice.npos) << notice;
    take("x10_btn");
    take("x5_btn"); // more than there is
    EXPECT_NE(table.textOf("quick/txt_Error"), "");
    take("xx_btn");
    notice.clear();
    take("x1_btn");
    EXPECT_NE(notice, "");
    EXPECT_EQ(brought, (std::vector<double>{1000, 250}));
}

} // namespace
