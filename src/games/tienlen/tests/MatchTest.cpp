#include "games/tienlen/tests/TienLenTable.h"
#include "kit/DictatedMatch.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using tienlen::FinishType;

namespace {

class MatchTest : public DictatedMatch<TienLenTable> {};

TEST_F(MatchTest, APlayGoesOutHighestFirstAndLeavesTheHandWhenItIsConfirmed) {
    deal("3s 3c 5d 9h");
    EXPECT_FALSE(game->play_btn->visible); // nothing is selected
    pick("3s 3c");
    click(game->play_btn);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 2}, {"c", ids("3c 3s")}, {"pn", 1}, {"st", "S1"}}}));
    EXPECT_FALSE(game->play_btn->isEnabled()); // one press is enough
    EXPECT_EQ(handSize(), 4);
    plays(1, "3c 3s");
    next(2);
    EXPECT_EQ(handSize(), 2);
    EXPECT_THAT(onTable(), ElementsAre("card_0", "card_1"));
    EXPECT_TRUE(shows(2, "clock_mc"));
}

TEST_F(MatchTest, ARefusedPlayIsBackOnceAndCanBeMendedAtOnce) {
    deal("3s 3c 5d 9h");
    pick("5d");
    click(game->play_btn);
    plays(1, "5d", {{"em", "Không được"}, {"ec", "7"}});
    EXPECT_EQ(handSize(), 4);
    EXPECT_EQ(refusal(), "Không được");
    EXPECT_THAT(onTable(), IsEmpty());
    click(game->play_btn);
    EXPECT_EQ(sent(2).size(), 2u);
    plays(1, "5d");
    plays(1, "5d", {{"em", "Không được"}}); // of the second press
    EXPECT_EQ(handSize(), 3);
    game->playMove({{"cmd", 3}, {"pn", 1}});
    EXPECT_EQ(refusal(), "");
    // The server's own view of the hand replaces it.
    game->playMove({{"cmd", 203}, {"lc", ids("9h 3s")}});
    EXPECT_THAT(game->CardOwner->Cards(), ElementsAre(0, ids("9h")[0]));
}

TEST_F(MatchTest, WhosePassIsRefusedStillHasHisTurn) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "4s");
    next(1);
    click(game->pass_btn);
    say(R"({"cmd": 3, "pn": 1, "em": "Chưa được"})");
    EXPECT_EQ(refusal(), "Chưa được");
    pick("5d");
    click(game->play_btn);
    EXPECT_EQ(sent(2)[1]["c"], ids("5d"));
}

// Some servers refuse a move without a word, or by an error like any other.
TEST_F(MatchTest, AMoveOfWhichNothingBecomesCanBeMadeAgain) {
    deal("3s 3c 5d 9h");
    pick("5d");
    for (bool isError : {false, true}) {
        click(game->play_btn);
        if (isError) server.send({1, 0, {{"c", "err"}, {"p", {{"ec", 0}, {"msg", "Không được"}}}}});
        if (!isError) advance(10s); // on a bad line it may still have to arrive
        EXPECT_FALSE(game->play_btn->isEnabled());
        passOver();
        until([&] { return game->play_btn->isEnabled(); });
    }
    EXPECT_EQ(sent(2).size(), 2u);
    click(game->play_btn);
    advance(3s);
    plays(1, "5d"); // it came after all
    passOver();
    advance(1s);
    EXPECT_FALSE(game->play_btn->isShown());
}

TEST_F(MatchTest, OnASlowLineAnAnswerAboutTheLastMoveSaysNothingOfThisOne) {
    deal("3s 3c 5d 9h");
    auto play = [&](const char* card) {
        pick(card);
        click(game->play_btn);
        advance(3s); // it is asked what has become of it
    };
    play("3s");
    plays(1, "3s");
    next(1, true);
    play("5d");
    passOver();
    advance(1s);
    EXPECT_FALSE(game->play_btn->isEnabled());
    passOver();
    until([&] { return game->play_btn->isEnabled(); });
}

TEST_F(MatchTest, NothingButItsAnswerEndsTheWaitForAMove) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "4s");
    next(1);
    pick("5d");
    click(game->play_btn);
    for (auto other :
         {R"({"cmd": 4, "pn": 3, "np": 4, "ier": false, "iir": true})",
          R"({"cmd": 10, "pn": 1, "ier": false, "iir": true})", R"({"cmd": 3, "pn": 2, "ier": false})",
          R"({"cmd": 101, "pn": 9})", R"({"cmd": 8, "cuter": 2, "cutee": 3, "cwi": 5, "clo": -5})"}) {
        say(other);
        EXPECT_TRUE(game->pass_btn->isShown() && !game->pass_btn->isEnabled()) << other;
    }
    plays(1, "5d");
    EXPECT_FALSE(game->pass_btn->isShown()); // whoever is next
    say(R"({"cmd": 3, "pn": 2, "ier": true})");
    next(1, true);
    pick("9h");
    EXPECT_TRUE(game->play_btn->isEnabled());
}

// A deal needn't say again who plays.
TEST_F(MatchTest, WhoPassedLastMayBeginTheNextMatchOfTheSamePlayers) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "7s");
    next(1);
    click(game->pass_btn);
    deal("3s 3c 5d 9h", {{"upi", nullptr}});
    pick("3s");
    click(game->play_btn);
    EXPECT_EQ(sent(2)[1]["c"], ids("3s"));
}

TEST_F(MatchTest, TheFirstPlayOfAFirstMatchHoldsItsCard) {
    deal("3s 3c 5d 9h", {{"stm", 0}, {"cfp", 0}});
    pick("9h");
    click(game->play_btn);
    EXPECT_EQ(refusal(), "Lượt đầu phải có lá bài được đánh dấu");
    EXPECT_TRUE(game->CardOwner->getCardMC(0)->find("CardMustDown_mc"));
    advance(600ms);
    pick("3s");
    EXPECT_EQ(refusal(), "");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"], ids("3s"));
}

TEST_F(MatchTest, NobodyOwesACardThatHeLacksNorOnceOthersHaveBegun) {
    deal("4s 3c 5d 9h", {{"stm", 0}, {"cfp", 0}});
    pick("9h");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"], ids("9h"));

    deal("3s 3c 5d 9h", {{"stm", 0}, {"cfp", 0}});
    say(R"({"cmd": 3, "pn": 1, "ier": true})"); // his time was over
    next(2, true);
    plays(2, "4s");
    next(1);
    pick("9h");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"], ids("9h"));
}

TEST_F(MatchTest, WhatAPlayerFeelsShowsBesideHisCards) {
    auto shown = [&](const char* where) { return table.host->find(where)->isShown(); };
    deal("3s 3c 5d 9h");
    table.host->gameScreen().playEmotion(1, "5.swf");
    EXPECT_FALSE(shown("btnEmo"));
    advance(8s);
    EXPECT_EQ(table.host->find<stage::Sprite>("emotion")->count(), 0);
}

TEST_F(MatchTest, ARoundFromThePassToTheInheritedLead) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    EXPECT_FALSE(game->pass_btn->visible);
    plays(2, "7s");
    next(1);
    click(game->pass_btn);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 3}, {"pn", 1}, {"st", "S1"}}}));
    say(R"({"cmd": 3, "pn": 1, "np": 3, "ier": false})");
    sounds.clear();
    next(3);
    plays(3, "9s");
    EXPECT_THAT(sounds, IsEmpty()); // who has passed is left in peace
    EXPECT_THAT(onTable(), ElementsAre("card_16", "card_24"));
    say(R"({"cmd": 19999, "lg": [{"cmd": 3, "pn": 4, "ier": false}, {"cmd": 3, "pn": 2, "ier": true}]})");
    EXPECT_TRUE(shows(4, "effectNotInRound"));
    say(R"({"cmd": 10, "pn": 3, "ier": true, "iir": true, "ihno": 3, "li": [1, 2, 3, 4]})");
    EXPECT_FALSE(shows(4, "effectNotInRound"));
    EXPECT_TRUE(shows(3, "effectHuongSoai"));
    advance(1s);
    EXPECT_THAT(onTable(), IsEmpty());
    plays(3, "3d");
    EXPECT_THAT(sounds, ElementsAre("place"));
    EXPECT_FALSE(shows(3, "effectHuongSoai"));
}

TEST_F(MatchTest, WhoHoldsFourPairsInARowMayTakeTheTurn) {
    deal("3s 3c 4s 4c 5s 5c 6s 6c", {{"pgf", 2}});
    plays(2, "2s");
    say(R"({"cmd": 3, "pn": 1, "ier": false})");
    say(R"({"cmd": 100, "pn": 2, "iab": true})"); // somebody else's affair
    EXPECT_FALSE(game->layLuot_btn->visible);
    say(R"({"cmd": 100, "pn": 1, "iab": true})");
    click(game->layLuot_btn);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 101}}}));
    say(R"({"cmd": 101, "pn": 1})");
    EXPECT_FALSE(game->layLuot_btn->visible);
    int frame = game->hieuUngLayLuot_mc->currentFrame();
    advance(50ms);
    EXPECT_EQ(game->hieuUngLayLuot_mc->currentFrame(), frame); // it rests
    EXPECT_TRUE(game->pass_btn->visible);
    say(R"({"cmd": 10, "pn": 1, "ier": true, "iir": false})"); // which doesn't let him lead what he likes
    pick("3s");                                                // the rest comes by itself
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"].size(), 8u);
}

TEST_F(MatchTest, WhoLeadsANewRoundPlaysWhatHeLikesThoughHeHadPassed) {
    for (const char* turn : {R"({"cmd": 10, "pn": 1, "ier": true, "iir": false})", R"({"cmd": 10, "pn": 1})",
                             R"({"cmd": 4, "pn": 2, "np": 1, "ier": true, "iir": false})"}) {
        deal("3s 3c 5d 9h", {{"pgf", 2}});
        plays(2, "7s");
        next(1);
        click(game->pass_btn);
        say(R"({"cmd": 3, "pn": 1, "ier": true})");
        next(2, true);
        say(turn);
        pick("5d");
        click(game->play_btn);
        EXPECT_EQ(sent(2)[1]["c"], ids("5d")) << turn;
    }
}

TEST_F(MatchTest, WhoLeavesInHisTurnHandsItOn) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "7s");
    next(3);
    say(R"({"cmd": 4, "pn": 3, "np": 4, "iir": true, "ier": false})");
    EXPECT_TRUE(shows(4, "clock_mc"));
    say(R"({"cmd": 4, "pn": 4, "np": 1, "iir": true, "ier": true})");
    EXPECT_FALSE(game->pass_btn->visible); // a new round
    pick("3s");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"], ids("3s"));
}

TEST_F(MatchTest, WhoLeavesOutOfTurnTakesItFromNobody) {
    auto seconds = [&] { return table.textOf("turnBar/yourTurn/seconds"); };
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "4s");
    next(1);
    advance(5s);
    auto left = seconds();
    say(R"({"cmd": 4, "pn": 3, "np": 4, "iir": true, "ier": false})");
    next(1); // some clubs name him again
    EXPECT_EQ(seconds(), left);
    pick("5d");
    click(game->play_btn);
    EXPECT_EQ(sent(1)[0]["c"], ids("5d"));
    say(R"({"cmd": 4, "pn": 2, "np": 4, "iir": true, "ier": true})"); // with him the round goes
    EXPECT_TRUE(shows(4, "clock_mc"));
    EXPECT_FALSE(table.shows("turnBar/yourTurn"));
}

TEST_F(MatchTest, WhoComesBackInTheMiddlePlaysFromTheNextMatchOn) {
    deal("3s 3c 5d 9h");
    game->userLeaveGame(222222, 2);
    advance(1s);
    game->addUserSit(222222);
    EXPECT_TRUE(shows(2, "notaPlayerMask"));
    deal("3s 3c 5d 9h");
    EXPECT_FALSE(shows(2, "notaPlayerMask"));
    game->userLeaveGame(222222, 2);
    advance(1s);
    game->addUserSit(222222);
    table.host->finishMatch("");
    EXPECT_FALSE(shows(2, "notaPlayerMask")); // he waits like the others
    game->handleUnknownObject("recodt", {{"isp", false}, {"dl", false}});
    for (int seat = 1; seat <= 4; ++seat) EXPECT_FALSE(shows(seat, "notaPlayerMask"));
}

TEST_F(MatchTest, OnABoardForTwoTheySitOppositeEachOther) {
    global.joinedRoom()->setVariable("isolo", true);
    game->updatePosition({global.Me(), global.getUser(222222)}, false);
    EXPECT_EQ(game->seats->at(2)->IndexStartFromMe, 3);
    EXPECT_FALSE(game->seats->find("position_3")->visible);
    game->userLeaveGame(222222, 2);
    advance(1s);
    EXPECT_TRUE(game->seats->find("position_3")->isShown()); // for somebody else
    EXPECT_EQ(game->seats->find("position_3")->y, 4);
}

TEST_F(MatchTest, WhoWatchesABoardForTwoSeesTheOwnerBelowOrWhoSitsFirst) {
    auto& room = *global.joinedRoom();
    room.setVariable("isolo", true);
    global.Me()->setPlayerId(0);
    for (auto [owner, seatBelow] : {std::pair{me, 2}, {net::Id{333333}, 3}}) {
        room.setOwnerId(owner);
        game->updatePosition({global.getUser(222222), global.getUser(333333)}, false);
        for (int seat : {2, 3}) EXPECT_EQ(game->seats->at(seat)->IndexStartFromMe, seat == seatBelow ? 1 : 3);
    }
}

TEST_F(MatchTest, SeatsGoAroundTheTableHoweverManyThereAre) {
    for (int count : {5, 6}) {
        cards::Layout layout = cards::fourPlaces();
        layout.places.resize(static_cast<std::size_t>(count));
        auto seats = table.host->addNew<cards::Seats>("around", game->atlas, layout);
        global.joinedRoom()->setVariable("isolo", false);
        global.Me()->setPlayerId(count);
        std::vector<stage::Ref<net::User>> both{global.Me(), global.getUser(222222)};
        seats->updatePosition(both, false);
        EXPECT_EQ(seats->at(count)->IndexStartFromMe, 1);
        EXPECT_EQ(seats->at(2)->IndexStartFromMe, 3);
        global.joinedRoom()->setVariable("isolo", true);
        seats->updatePosition(both, false);
        EXPECT_EQ(seats->at(2)->IndexStartFromMe, 1 + count / 2);
        seats->removeFromParent();
    }
}

TEST_F(MatchTest, ADealWithoutCardsChangesNothingForWhoPlays) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "7s");
    next(1);
    deal("", {{"upi", players(3)}, {"pgf", 3}});
    EXPECT_EQ(handSize(), 4);
    EXPECT_TRUE(game->pass_btn->isShown()); // it is still his turn
    // Who only watches sees no cards, whoever's they are.
    Json others = players();
    others.erase(0);
    deal("4s 4c", {{"upi", others}, {"pgf", 2}});
    EXPECT_EQ(handSize(), 0);
    EXPECT_TRUE(shows(2, "clock_mc"));
}

TEST_F(MatchTest, WhoIsDealtInWhileHeSitsDownPlays) {
    global.Me()->setPlayerId(-1);
    table.game->seats->userLeaveGame(me, 1);
    deal("3s 3c 5d 9h");
    EXPECT_EQ(global.MyInfo().position(), 1);
    EXPECT_EQ(handSize(), 4);
    pick("9h");
    click(game->play_btn);
    EXPECT_EQ(sent(1).size(), 1u);
}

TEST_F(MatchTest, WhoWatchesTakesNoSeatByADeal) {
    Json others = players(), together = players();
    others.erase(0);
    together[0]["pos"] = 2;
    auto stand = [&] {
        global.Me()->setPlayerId(-1);
        table.game->userLeaveGame(me, 1);
    };
    stand();
    for (auto& each : {others, together}) {
        deal("3s 3c", {{"upi", each}});
        EXPECT_FALSE(global.MyInfo().isPlayer()) << each;
    }
    global.Me()->setPlayerId(1);
    deal("3s 3c");
    stand();
    deal("3s 3c"); // told again, or late
    EXPECT_FALSE(global.MyInfo().isPlayer());
    EXPECT_EQ(handSize(), 0);
}

TEST_F(MatchTest, AnExpiredTurnIsPlayedByTheServer) {
    deal("3s 3c 5d 9h");
    advance(31s);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 999}, {"pn", 1}}}));
    plays(1, "3s");
    EXPECT_EQ(handSize(), 3);
}

// In his last second, on a slow line. If he leads again, the server would lead his lowest card.
TEST_F(MatchTest, NoMoveIsAskedForWhileOneWaitsForItsAnswer) {
    struct {
        std::function<void()> answer;
        bool isAsked;
    } cases[] = {{[&] {
                      plays(1, "2h");
                      next(1, true);
                      advance(4s);
                  },
                  false},
                 {[&] {
                      plays(1, "2h", {{"em", "Không được"}});
                  },
                  true},
                 {[&] { advance(3s); }, true}};
    for (auto& each : cases) {
        deal("3s 5d 2h");
        pick("2h");
        advance(std::chrono::seconds(global.setup.betTime) - 2s);
        click(game->play_btn);
        advance(2s);
        EXPECT_FALSE(shows(1, "clock_mc"));
        EXPECT_EQ(sent(1).size(), 1u);
        each.answer();
        table.client.sendRequest({"g", {{"cmd", "last"}}});
        EXPECT_EQ(sent(1 + each.isAsked)[0]["cmd"], each.isAsked ? Json(999) : Json("last"));
    }
}

// Messages pile up, and nobody says how old they are.
TEST_F(MatchTest, ATurnThatIsReadAfterAStandstillHasNoSecondsAndYetAnEnd) {
    auto seconds = [&] { return table.textOf("turnBar/yourTurn/seconds"); };
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    loop.standStill(40s);
    plays(2, "7s");
    next(1);
    advance(100ms);
    EXPECT_TRUE(table.shows("turnBar/yourTurn"));
    EXPECT_FALSE(table.shows("turnBar/yourTurn/disc")); // which would be empty
    advance(std::chrono::seconds(global.setup.betTime));
    EXPECT_EQ(sent(1)[0]["cmd"], 999);
    next(2);
    next(1);
    EXPECT_EQ(seconds(), std::to_string(global.setup.betTime));

    net::VeskClient::isConnectLocal = true; // nobody has gone on without him
    loop.standStill(40s);
    next(1);
    EXPECT_EQ(seconds(), std::to_string(global.setup.betTime));
    net::VeskClient::isConnectLocal = false;
}

TEST_F(MatchTest, AMatchThatCannotBeSettledLeavesNobodyATurn) {
    deal("3s 3c 5d 9h");
    pick("9h");
    EXPECT_TRUE(game->play_btn->isShown());
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_FALSE(game->play_btn->isShown() || table.shows("turnBar/yourTurn") || shows(1, "clock_mc"));
}

TEST_F(MatchTest, TheEndShowsHandsMarksAndCoins) {
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 6, "pn": [2, 1, 9], "ty": [10, -1, 10], "fr": [1, 4, 2]})");
    game->playMove(
        {{"cmd", 5}, {"pn", 3}, {"ty", FinishType::FINISH_DENTRANG}, {"fr", 3}, {"lc", ids("2h 2d")}});
    game->playMove({{"cmd", 7}, {"lc", {ids("3s 3c 5d 9h"), Json::array(), ids("2h 4s 2d"), ids("8s 99")}}});
    EXPECT_EQ(handSize(), 0);
    EXPECT_TRUE(shows(1, "main_movie"));
    auto& rows = *game->openHands;
    EXPECT_EQ(rows.count(), 3);
    std::map<std::string, float> heights;
    for (auto& card : rows.find<stage::Sprite>("boxCardToShowAfterFinish_3")->children())
        heights[card->name] = card->y;
    EXPECT_THAT(heights, UnorderedElementsAre(std::pair("card_4", 0), std::pair("card_50", -10),
                                              std::pair("card_51", -10)));

    say(R"({"cmd": 102})"); // for the next match: it changes nothing of this one's result
    std::string result = game->updateInterfaceWhenEndMatchAndGetResultString(
        Json::parse(
            R"([[111111, -3000, 0, 1, 0, "an"], [9, 1, 0, 1, 0, "?"], [222222, 4000, 0, 1, 0, "b;é,"]])"),
        "111111,0,0,0,-2,-1,-1,0,0,0,1,4,4,1|222222,b;é,,16:17,1,0,0,2,0,1,0,2,1,0,0");
    EXPECT_EQ(result, "b é ,4000,<B>Ăn trắng</B> · <B>Hai:</B> 2 · <B>Tứ Quí:</B> 1 ;?,1,;"
                      "an,-2500,<B>Thua 3 Bích</B> · <B>Hai:</B> -1 ");
    // A quick next deal is not cleaned up after the last match.
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    plays(2, "7s");
    advance(3s);
    EXPECT_THAT(onTable(), ElementsAre("card_16"));
    EXPECT_EQ(rows.count(), 0);
}

TEST_F(MatchTest, WhoKillsThe3OfSpadesSeesHisPlaceAtOnce) {
    deal("3c 5d 9h", {{"pgf", 2}});
    plays(2, "7s");
    next(1);
    EXPECT_FALSE(shows(1, "main_movie"));
    game->playMove({{"cmd", 5}, {"pn", 1}, {"ty", FinishType::FINISH_GIET3BICH}, {"fr", 1}});
    EXPECT_TRUE(shows(1, "randkEffect"));
}

TEST_F(MatchTest, HisCoinsRiseClearOfTheSecondsOfATurn) {
    deal("3s 3c 5d 9h");
    auto seconds = game->turnBar->find<stage::Text>("seconds");
    ASSERT_TRUE(seconds->isShown());
    auto& panel = *game->seats->of(me);
    panel.showEffectCoin(-120000);
    auto amount = panel.find("coinEffect/fontB");
    EXPECT_LT(amount->toStage({0, amount->height()}).y, seconds->toStage({0, 0}).y);
}

TEST_F(MatchTest, CoinsRiseBelowTheWordsOfAnInstantWin) {
    constexpr float foot = 204; // of these words, whatever they are
    deal("3s 3c 5d 9h");
    say(R"({"cmd": 6, "pn": [2, 4], "ty": [13, 13], "fr": [1, 1]})");
    for (int seat : {2, 4}) game->seats->at(seat)->showEffectCoin(28000);
    advance(3s);
    for (int seat : {2, 4}) {
        auto amount = game->seats->at(seat)->find("coinEffect/fontG");
        auto words = game->seats->at(seat)->find("HieuUngThangThua_mc");
        EXPECT_LE(words->toStage({0, foot}).y, amount->toStage({0, amount->height() / 2}).y - 20) << seat;
    }
}

TEST_F(MatchTest, AHandThatStaysAtTheEndHasNoTurn) {
    deal("3s 3c 5d 9h");
    game->playMove({{"cmd", 5}, {"pn", 1}, {"ty", FinishType::TU_QUI_3}, {"fr", 1}});
    EXPECT_TRUE(shows(1, "main_movie"));
    game->playMove({{"cmd", 7}, {"lc", {ids("3s 3c 5d 9h"), Json::array(), Json::array(), ids("8s")}}});
    EXPECT_EQ(handSize(), 4);
    EXPECT_FALSE(game->find("yourTurn")->visible);
    EXPECT_FALSE(shows(1, "clock_mc"));
    // All are at the same place after an instant win, and yet the winner comes first.
    std::string result = game->updateInterfaceWhenEndMatchAndGetResultString(
        Json::parse(R"([[111111, -500, 0, 1, 0, "an"], [222222, 500, 0, 1, 0, "mai"]])"),
        "111111,0,0,-1,0,0,0,0,0,0,1,4,4,0|222222,0,0,1,0,0,0,0,0,0,2,4,0,0");
    EXPECT_TRUE(result.starts_with("mai,500")) << result;
}

TEST_F(MatchTest, BackInARunningMatch) {
    deal("3s 3c 5d 9h");
    Json match{
        {"cp", 1},      {"pn", 2},     {"lc", "16,17"},    {"tor", 12500},
        {"ier", false}, {"iir", true}, {"upi", players()}, {"rs", {{{"pn", 4}, {"ty", 10}, {"fr", 1}}}}};
    match["upi"][0]["c"] = ids("9h 5d 8s 8c");
    match["upi"][3]["pst"] = 1; // he is out
    game->handleUnknownObject("recodt", {{"isp", true}, {"mt", match}});
    EXPECT_TRUE(global.isPlaying());
    EXPECT_THAT(game->CardOwner->Cards(), testing::ElementsAreArray(ids("5d 8s 8c 9h")));
    EXPECT_THAT(onTable(), ElementsAre("card_16", "card_17"));
    EXPECT_FALSE(shows(4, "notaPlayerMask"));
    EXPECT_TRUE(game->pass_btn->visible);
    pick("8s");
    click(game->play_btn);
    EXPECT_EQ(sent(1), (std::vector<Json>{{{"cmd", 2}, {"c", ids("8c 8s")}, {"pn", 1}, {"st", "S1"}}}));
    advance(15s); // 3 of them for an answer
    EXPECT_EQ(sent(1)[0]["cmd"], 999);

    match["lc"] = {16, 17}; // as everywhere else
    match.erase("tor");     // there is time left, though nobody says how much
    game->handleUnknownObject("recodt", {{"isp", true}, {"mt", match}});
    EXPECT_THAT(onTable(), ElementsAre("card_16", "card_17"));
    advance(5s);
    click(game->pass_btn);
    EXPECT_EQ(sent(1)[0]["cmd"], 3); // no move was asked for

    match["upi"][0]["pst"] = 1; // he himself: his cards lie open
    game->handleUnknownObject("recodt", {{"isp", true}, {"mt", match}});
    EXPECT_EQ(handSize(), 0);

    game->handleUnknownObject("recodt", {{"isp", true}, {"dl", true}, {"mt", match}});
    EXPECT_FALSE(global.isPlaying());
    EXPECT_TRUE(game->dealCards_btn->visible);
    EXPECT_EQ(handSize(), 0);
}

TEST_F(MatchTest, WhoWatchesSeesThePlaysAndSendsNothing) {
    Json others = players();
    others.erase(0);
    game->processGameDataForViewer({{"mt", others}, {"st", "S9"}});
    EXPECT_FALSE(game->isPlaying(me));
    EXPECT_TRUE(game->isPlaying(222222));
    plays(3, "7s");
    next(2);
    EXPECT_THAT(onTable(), ElementsAre("card_16"));
    EXPECT_FALSE(game->pass_btn->visible);
}

// Between two matches a server may list who sits at the table, too, or nobody.
TEST_F(MatchTest, WhereNobodyPlaysTheDealerCanDeal) {
    Json all = players(2);
    for (auto& each : all) each["pst"] = 1;
    global.dealerId = me;
    auto canDeal = [&] { return !global.isPlaying() && game->dealCards_btn->visible; };
    game->processGameDataForViewer({{"mt", all}});
    EXPECT_TRUE(canDeal());
    for (Json match : {Json{{"upi", all}}, Json::object()}) {
        game->handleUnknownObject("recodt", {{"isp", true}, {"mt", match}});
        EXPECT_TRUE(canDeal()) << match;
        game->handleUnknownObject("recodt", {{"dl", false}, {"mt", match}});
        EXPECT_FALSE(game->dealCards_btn->visible) << match;
        global.dealerId = me;
    }
    all[1]["pst"] = 0;
    game->processGameDataForViewer({{"mt", all}});
    EXPECT_TRUE(global.isPlaying());
    // Whoever comes back to watch may be told the same as whoever comes to watch.
    game->handleUnknownObject("recodt", {{"isp", false}, {"mt", {{"mt", all}, {"st", "S9"}}}});
    EXPECT_TRUE(global.isPlaying() && game->isPlaying(222222));
    EXPECT_FALSE(game->dealCards_btn->visible);
}

TEST_F(MatchTest, WhatDoesNotFitIsPassedOver) {
    deal("3s 3c 5d 9h", {{"pgf", 2}});
    for (auto bad :
         {R"({"cmd": 2, "pn": 7, "lc": [1]})", R"({"cmd": 2, "pn": 2, "lc": [77, "x", null]})",
          R"({"cmd": 10, "pn": -3})", R"({"cmd": 3})", R"({"cmd": 6, "pn": 3})", R"({"cmd": 7, "lc": 5})",
          R"({"cmd": 8, "cuter": 99, "cutee": "x"})", R"({"cmd": 4, "pn": 2, "np": 0})", R"({"cmd": "?"})",
          R"({"cmd": 19999})", R"([])", R"({"cmd": 101, "pn": {}})"}) {
        say(bad);
    }
    plays(2, "7s");
    next(1);
    EXPECT_THAT(onTable(), ElementsAre("card_16"));
    EXPECT_TRUE(game->pass_btn->visible);
    EXPECT_EQ(handSize(), 4);
    global.Me()->setPlayerId(9); // no such seat here: the others stand as for a watcher
    game->setLockBoard(false);
    EXPECT_EQ(game->seats->at(2)->x, 1148);
}

TEST_F(MatchTest, TheDealerDealsAtOnceOrAMomentAfterAMatch) {
    auto canDeal = [&] { return game->dealCards_btn->visible; };
    game->setDisplayDealerButton(222222);
    EXPECT_FALSE(canDeal());
    game->setDisplayDealerButton(me);
    EXPECT_TRUE(canDeal());
    game->hideStartButton(); // he has asked for a match
    EXPECT_FALSE(canDeal());
    game->setDisplayDealerButton(me); // it is refused
    EXPECT_TRUE(canDeal());
    game->hideStartButton();
    advance(19s);
    EXPECT_FALSE(canDeal());
    advance(1s); // nothing has come of it
    EXPECT_TRUE(canDeal());
    deal("3s 3c 5d 9h");
    EXPECT_FALSE(canDeal());
    game->handleUnknownObject("isolo", {}); // waits for the end of the match
    EXPECT_EQ(handSize(), 4);
    global.dealerId = me;
    game->updateInterfaceWhenEndMatchAndGetResultString(Json::array(), ""); // over, though nobody has won
    EXPECT_FALSE(global.isPlaying() || canDeal());
    advance(5s);
    EXPECT_TRUE(canDeal());
}

TEST_F(MatchTest, ATableIsNotLaidAnewWhileTheNextMatchRuns) {
    deal("3s 3c 5d 9h");
    game->handleUnknownObject("isolo", {});
    game->updateInterfaceWhenEndMatchAndGetResultString(Json::array(), "");
    global.setPlaying(false);
    deal("3s 3c 5d 9h");
    advance(5s);
    EXPECT_EQ(handSize(), 4);
}

TEST_F(MatchTest, TheRulePanelKnowsMoreThanItOffers) {
    ::table::ICompoLuat& panel = *game->rulePanel();
    EXPECT_EQ(panel.Rule(), "1");
    for (auto [given, read] : {std::pair{"2", "2"}, {"3", "3"}, {"7", "1"}}) {
        panel.setRule(given);
        EXPECT_EQ(panel.Rule(), read);
    }
    panel.setRule("3");
    panel.find("rdb_LuatMienNam")->raise(stage::PointerEvent(stage::Pointer::click, {}));
    EXPECT_EQ(panel.Rule(), "1");
    // Two may agree to play alone, more may not.
    panel.setSolo(true);
    EXPECT_TRUE(panel.isSolo());
    global.joinedRoom()->setVariable("ttp", 3);
    panel.setSolo(true);
    EXPECT_FALSE(panel.isSolo());
}

TEST_F(MatchTest, WhoSomebodyIsMayBeToldAfterHisComing) {
    auto room = global.joinedRoom()->getId();
    auto system = [&](int command, Json body) {
        body["r"] = room;
        table.client.receive({0, command, body});
    };
    system(45, {{"u", {222222}}});
    system(41, {{"u", {222222, "222222", 0, 2, Json::array()}}});
    system(12, {{"u", 222222}, {"vl", {{"nn", 5, "Bé"}, {"c", 3, 9000}}}});
    EXPECT_EQ(game->seats->of(222222)->NickName(), "Bé");
}

} // namespace
