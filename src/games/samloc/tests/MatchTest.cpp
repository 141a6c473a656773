#include "games/samloc/tests/SamLocTable.h"
#include "kit/DictatedMatch.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SamLocMatchTest : public DictatedMatch<SamLocTable> {
protected:
    bool isAsked() { return game->compoBaoSam->find("question")->isShown(); }
    bool counts() { return game->compoBaoSam->find("TimerSam")->isShown(); }
    // Everybody's record, and the cards for which somebody pays.
    std::string end(const std::string& records, Json rows = {}) {
        if (rows.is_null()) {
            rows = Json::parse(
                R"([[111111, 500, 0, 1, 0, "an"], [222222, -500, 0, 1, 0, "b,c"], [333333, 0, 0, 1, 0, "d"]])");
        }
        return game->updateInterfaceWhenEndMatchAndGetResultString(rows, records);
    }
};

TEST_F(SamLocMatchTest, AfterTheDealHeMayCall) {
    deal("3s 3c 5d 9h");
    EXPECT_TRUE(isAsked() && counts());
    root->movePointer({20, 20});
    root->pressPointer({20, 20}); // beside it
    root->releasePointer({20, 20});
    EXPECT_TRUE(isAsked());
    table.press("baoSambtn");
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 11}, {"is", true}}}));
    EXPECT_FALSE(isAsked());
    EXPECT_TRUE(counts()); // the others still think
    say(R"({"cmd": 11, "pn": 1, "em": "Muộn rồi"})");
    EXPECT_TRUE(counts());
    say(R"({"cmd": 11, "pn": 1})");
    EXPECT_FALSE(counts());
    EXPECT_TRUE(shows(1, "mark"));
    next(1, true);
    plays(2, "4s", {{"ib", true}});
    EXPECT_FALSE(shows(2, "mark")); // last cards aren't told after a call
}

TEST_F(SamLocMatchTest, WhoSaysNothingIsNotHeld) {
    deal("3s 3c 5d 9h");
    int before = std::stoi(table.textOf("TimerSam/seconds"));
    loop.standStill(5s);
    advance(1s);
    EXPECT_LE(std::stoi(table.textOf("TimerSam/seconds")), before - 6);
    advance(5s);
    EXPECT_FALSE(isAsked() || counts());
    deal("3s 3c 5d 9h");
    next(2, true); // it begins: the server knows whether he comes too late
    EXPECT_TRUE(isAsked());
    EXPECT_FALSE(counts());
    advance(10s);
    EXPECT_FALSE(isAsked());
    game->playMove({{"cmd", 0}, {"upi", players()}, {"lc", ids("3s 3c 5d 9h")}});
    next(2, true); // while the cards still fly
    advance(1500ms);
    EXPECT_TRUE(isAsked());
    deal("3s 3c 5d 9h", {{"aw", true}});
    EXPECT_FALSE(isAsked());
}

TEST_F(SamLocMatchTest, NobodyIsAskedToCallOnceSomebodyHasPlayed) {
    game->playMove({{"cmd", 0}, {"upi", players()}, {"lc", ids("3s 3c 5d 9h")}});
    loop.standStill(30s);
    next(2, true);
    plays(2, "4s");
    next(1);
    advance(1s);
    EXPECT_TRUE(table.shows("yourTurn"));
    EXPECT_FALSE(isAsked());

    deal("3s 3c 5d 9h");
    EXPECT_TRUE(isAsked());
    plays(2, "4s");
    EXPECT_FALSE(isAsked());
}

TEST_F(SamLocMatchTest, WhoDeclinesCallsNothing) {
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 11, "pn": 2, "is": false})");
    EXPECT_TRUE(isAsked());
    say(R"({"cmd": 11, "pn": 2, "is": true})");
    EXPECT_FALSE(isAsked());
}

// Many servers leave out what is false. Only one can call, so two without a word have declined.
TEST_F(SamLocMatchTest, TwoWhoAnswerWithoutAWordHaveDeclined) {
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 11, "pn": 2})");
    EXPECT_FALSE(isAsked()); // it may be a call
    say(R"({"cmd": 11, "pn": 3})");
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 11, "pn": 2})");
    EXPECT_TRUE(isAsked());
    say(R"({"cmd": 11, "pn": 3, "is": true})");
    EXPECT_FALSE(isAsked());
}

TEST_F(SamLocMatchTest, WhoseTurnIsToldBeforeThePlayHasHisClockAndHasToBeatIt) {
    deal("3s 3c 5d 9h");
    next(2, true);
    next(1);
    plays(2, "4s");
    EXPECT_TRUE(game->seats->at(1)->find("clock_mc")->visible);
    EXPECT_TRUE(game->pass_btn->isShown());
}

// A deal needn't say again who plays.
TEST_F(SamLocMatchTest, ANewMatchOfTheSamePlayersBeginsAnew) {
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 11, "pn": 2})");
    next(2, true);
    plays(2, "4s");
    deal("3s 3c 5d 9h", {{"upi", nullptr}});
    EXPECT_TRUE(isAsked());
    next(2, true);
    plays(2, "4s");
    EXPECT_THAT(onTable(), ElementsAre("card_4"));
}

TEST_F(SamLocMatchTest, AMatchThatCannotBeSettledAsksNothing) {
    deal("3s 3c 5d 9h");
    next(1, true);
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_FALSE(isAsked() || table.shows("turnBar/yourTurn") || shows(1, "clock_mc"));
    deal("3s 3c 5d 9h");
    EXPECT_FALSE(table.shows("turnBar/yourTurn")); // nobody has the turn yet
}

TEST_F(SamLocMatchTest, OnlyWhatCanBePlayedHasAButton) {
    deal("3s 5d 9s 9c 9d 9h");
    next(2, true);
    plays(2, "2s");
    say(R"({"cmd": 13})"); // changes nothing
    next(1);
    EXPECT_TRUE(game->pass_btn->visible);
    pick("5d");
    EXPECT_FALSE(game->play_btn->visible);
    pick("9s"); // the other nines come by themselves
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 2}, {"c", ids("9h 9d 9c 9s")}, {"pn", 1}, {"st", "S1"}}));
    EXPECT_FALSE(game->play_btn->isEnabled());
    say(R"({"cmd": 2, "pn": 1, "em": "Không được"})");
    EXPECT_EQ(refusal(), "Không được");
    EXPECT_TRUE(game->play_btn->isEnabled() && game->pass_btn->isEnabled());
    plays(1, "9s 9c 9d 9h");
    EXPECT_EQ(handSize(), 2);
    say(R"({"cmd": 8, "cuter": 1, "cutee": 2, "cwi": 5000, "clo": -5000})");
    next(2);
    say(R"({"cmd": 3, "pn": 2, "ier": true})");
    next(1, true);
    EXPECT_FALSE(game->pass_btn->visible); // he leads
    pick("3s");
    EXPECT_TRUE(game->play_btn->visible);
}

TEST_F(SamLocMatchTest, WhoLeavesMayEndARound) {
    deal("3s 5d");
    next(2, true);
    plays(2, "4s");
    next(3);
    say(R"({"cmd": 3, "pn": 3})");
    next(4);
    EXPECT_TRUE(shows(3, "notaPlayerMask"));
    say(R"({"cmd": 4, "pn": 4, "np": 1, "ier": true, "iir": true})");
    EXPECT_FALSE(shows(3, "notaPlayerMask")); // everybody is in it again
    EXPECT_FALSE(game->pass_btn->visible);
    pick("5d");
    EXPECT_TRUE(game->play_btn->visible);
}

TEST_F(SamLocMatchTest, AJackpotWaitsForTheDeal) {
    auto coins = [&] { return shows(1, "coinEffect"); };
    game->playMove({{"cmd", 0}, {"upi", players()}, {"lc", ids("3s 3c 5d 9h")}});
    game->handleUnknownObject("UserWinJackpot", {{"uid", me}, {"c", 5000}});
    advance(100ms);
    EXPECT_FALSE(coins());
    advance(1s);
    EXPECT_TRUE(coins());
}

TEST_F(SamLocMatchTest, AStraightWithA2LiesInItsOrder) {
    deal("4s 5s 6s");
    plays(2, "3s Ah 2d");
    EXPECT_EQ(onTable(), (std::vector<std::string>{"card_47", "card_50", "card_0"}));
    plays(3, "4s", {{"ib", true}});
    EXPECT_TRUE(shows(3, "mark"));
}

TEST_F(SamLocMatchTest, TheEndShowsHandsMarksAndNotes) {
    deal("3s 3c 5d 9h");
    next(1, true);
    game->playMove({{"cmd", 7}, {"lc", {Json::array(), ids("3d 2s"), ids("4s 5s 6s"), Json::array()}}});
    EXPECT_EQ(game->openHands->count(), 0); // not yet
    std::string result =
        end("222222,b,c,1:48,0,1,0,2,2,2,0,0,0,0,2,true|111111,an,,0,0,0,1,1,0,0,0,0,0,1,false@@@");
    EXPECT_EQ(result, "an,500,<B>Thắng</B> ;"
                      "b c,-500,<B>Thoát</B> - 2 <B>lá</B> - <B>Thối Hai:</B> 1 ;"
                      "d,0,"); // of whom nothing is told
    EXPECT_EQ(game->openHands->count(), 2);
    EXPECT_TRUE(shows(2, "numCardRemain"));
    EXPECT_EQ(handSize(), 0);
    deal("3s 3c 5d 9h");
    EXPECT_EQ(game->openHands->count(), 0);
    end("");
    EXPECT_EQ(game->openHands->count(), 0); // the hands of the match before are forgotten
}

TEST_F(SamLocMatchTest, BackInARunningMatch) {
    auto back = [&](Json more) {
        Json match{{"iem", false}, {"ldc", ids("7c 7s")},     {"ppn", 2},        {"cpn", 1},
                   {"to", 12500},  {"c", ids("9h 5d 8s 8c")}, {"mt", players()}, {"st", "S2"}};
        match.update(more);
        game->handleUnknownObject("recodt", match);
    };
    back(Json::object());
    EXPECT_TRUE(global.isPlaying());
    EXPECT_EQ(game->CardOwner->Cards(), ids("5d 8s 8c 9h"));
    EXPECT_TRUE(game->pass_btn->visible);
    pick("8s 8c");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["st"], "S2");

    back({{"ppn", 1}}); // nobody has beaten his own cards
    EXPECT_FALSE(game->pass_btn->visible);
    EXPECT_THAT(onTable(), ElementsAre("card_16", "card_17"));

    global.dealerId = me;
    Json seated = players();
    for (auto& each : seated) each["pst"] = 1;
    for (Json none : {Json{{"iem", true}}, Json{{"mt", Json::array()}}, Json{{"mt", seated}}}) {
        back(Json::object());
        back(none);
        EXPECT_FALSE(global.isPlaying());
        EXPECT_THAT(onTable(), IsEmpty());
        EXPECT_EQ(handSize(), 0);
        EXPECT_TRUE(game->dealCards_btn->visible);
    }
}

TEST_F(SamLocMatchTest, WhoHasGotTheTableMeanwhileDeals) {
    auto& room = *global.joinedRoom();
    room.setOwnerId(222222);
    game->updatePosition(room.getPlayerList(), false);
    for (auto [owner, mayDeal] : {std::pair{222222, false}, {static_cast<int>(me), true}}) {
        global.dealerId = 333333; // the server has named him last
        room.setOwnerId(owner);
        game->handleUnknownObject("recodt", {{"iem", true}});
        EXPECT_EQ(game->dealCards_btn->visible, mayDeal);
        EXPECT_EQ(global.whoDeals(), mayDeal ? me : 333333);
    }
}

TEST_F(SamLocMatchTest, WhatDoesNotFitIsPassedOver) {
    deal("3s 3c 5d 9h");
    next(2, true);
    for (auto bad : {R"({"cmd": 11, "pn": 9})", R"({"cmd": 11})",
                     R"({"cmd": 2, "pn": 7, "lc": [1], "ib": true})", R"({"cmd": 7, "lc": 5})",
                     R"({"cmd": 10, "pn": -3})", R"({"cmd": 8, "cuter": 99})", R"({"cmd": 999})", R"([])"}) {
        say(bad);
    }
    for (auto bad :
         {R"({"iem": "?", "cpn": 9, "ppn": -1, "ldc": [77], "c": 5, "mt": [{"pn": 12}]})", R"([])"})
        game->handleUnknownObject("recodt", Json::parse(bad));
    end("x|,,,|@@@y", Json::parse(R"([[5], "?", []])"));
    deal("3s 3c 5d 9h");
    EXPECT_EQ(handSize(), 4);
}

TEST_F(SamLocMatchTest, ItsRulePanelReadsLists) {
    ::table::ICompoLuat& panel = *game->rulePanel();
    EXPECT_EQ(panel.Rule(), "");
    for (auto [given, read] : {std::pair{"1", "1"}, {"2,1", "1"}, {"11", ""}, {"", ""}}) {
        panel.setRule(given);
        EXPECT_EQ(panel.Rule(), read) << given;
    }
}

} // namespace
