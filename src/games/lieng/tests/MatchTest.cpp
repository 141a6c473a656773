#include "games/lieng/tests/LiengTable.h"
#include "kit/DictatedMatch.h"

namespace {

class LiengMatchTest : public DictatedMatch<LiengTable> {
protected:
    static Json records(std::vector<double> stacks) {
        Json list = players(static_cast<int>(stacks.size()));
        for (std::size_t i = 0; i < stacks.size(); ++i) list[i]["c"] = stacks[i];
        return list;
    }
    void dealCards(int first, std::vector<double> stacks = {5000, 5000, 5000}) {
        game->playMove({{"cmd", 0}, {"dp", 3}, {"upi", records(std::move(stacks))}, {"c", 500}});
        dealTo(first);
    }
    void dealTo(int first) {
        game->playMove({{"cmd", 1},
                        {"lc", {{0, 4, 20}, Json::array(), Json::array()}},
                        {"fprc", 1},
                        {"cp", first},
                        {"st", "S1"},
                        {"abc", 500},
                        {"ty", 1},
                        {"p", 9},
                        {"nac", 90}});
    }
    void begin(int first) {
        dealCards(first);
        advance(5s);
    }
    // Hands of 2 and 3; player 2 wins the main pot, the player himself the other one.
    void end(const std::string& before = R"({"cmd": 30, "lc": "8,12,16,24,28,32", "lpn": "2,2,2,3,3,3"})") {
        if (!before.empty()) say(before);
        game->updateInterfaceWhenEndMatchAndGetResultString(
            Json::parse(R"(["111111,-200,0,0,0,an", "222222,1700,0,0,0,b", "333333,-1500,0,0,0,c"])"),
            R"(111111,1,4800,1,0^4^20,9|222222,2,6700,3,8^12^16,-1|333333,3,3500,5,24^28^32,-1#222222,111111#3#$)"
            R"({"pn":2,"dgw":[{"gci":0,"c":3000}]}|{"pn":1,"dgw":[{"gci":1,"c":800}]})");
    }
    bool isAsked() { return game->boxTo->isIn(); }
    std::string raise() { return game->boxTo->find<stage::Text>("btnTo/lb")->text(); }
    std::string handOf(int player) {
        auto name = game->seatOf(player)->find<stage::Text>("Result_effect/txt");
        return name && name->isShown() ? name->text() : "";
    }
};

TEST_F(LiengMatchTest, TheAnteKeepsARaiseThatCameMeanwhile) {
    dealCards(2);
    say(R"({"cmd": 50, "pn": 3, "np": 2, "nac": 90, "cfl": 0})");
    say(R"({"cmd": 4, "pn": 2, "rac": 1000, "np": 1, "nac": 91, "cfl": 1000})");
    advance(5s);
    EXPECT_EQ(game->huPhinh->of(1), 3 * 500);
    EXPECT_EQ(game->viewOf(222222)->stake->amount(), 1000);
    EXPECT_TRUE(isAsked()); // and not the first player
    EXPECT_EQ(handOf(1), "9 Điểm");
    say(R"({"cmd": 2, "pn": 1, "cc": 1000, "np": 0, "nac": 53, "ccn": 0})");
    say(R"({"cmd": 23, "gdt": [{"c": 3500, "lpn": [1, 2]}]})"); // what is 0 may be left out
    advance(2s);
    EXPECT_EQ(game->huPhinh->of(1), 3500);
    EXPECT_EQ(game->viewOf(222222)->stake->amount(), 0);
}

// No card has flown then that could have landed.
TEST_F(LiengMatchTest, WhoPutsTheProgramAsideDuringTheDealFindsHisCards) {
    dealCards(1);
    loop.standStill(20s);
    advance(5s);
    EXPECT_TRUE(isAsked());
    for (int player : {1, 2, 3}) {
        for (std::size_t i = 0; i < 3; ++i)
            EXPECT_TRUE(game->seatOf(player)->row->at(i)->isShown()) << player;
    }
}

TEST_F(LiengMatchTest, WhoLostHisSeatWithoutALineHasNothingOfWhatHeLeftWith) {
    begin(1);
    EXPECT_GT(game->stackOf(222222), 0);
    game->updatePosition({global.Me(), global.getUser(333333)}, false);
    game->updatePosition({global.Me(), global.getUser(222222), global.getUser(333333)}, false);
    EXPECT_EQ(game->stackOf(222222), 0);
}

TEST_F(LiengMatchTest, AMatchThatCannotBeSettledLeavesNothingToPress) {
    begin(1);
    EXPECT_TRUE(isAsked() && game->btnShowHand->isShown());
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_FALSE(isAsked() || game->btnShowHand->isShown() || table.shows("turnBar/yourTurn"));
}

TEST_F(LiengMatchTest, OnlyWhoHasTheTurnHandsItOn) {
    dealCards(2, {5000, 5000, 5000, 5000});
    say(R"({"cmd": 50, "pn": 3, "np": 4, "nac": 90, "cfl": 0})");
    say(R"({"cmd": 50, "pn": 2, "np": 1, "nac": 90, "cfl": 0})");
    EXPECT_TRUE(isAsked()); // the cards still fly
    advance(5s);
    EXPECT_TRUE(isAsked());
}

// So long as the cards fly the club has nobody do anything.
TEST_F(LiengMatchTest, WhoFollowsSomebodyWhoLeftDuringTheDealBegins) {
    dealCards(2);
    say(R"({"cmd": 50, "pn": 2, "np": 1, "nac": 92, "cfl": 0})");
    EXPECT_FALSE(isAsked());
    advance(5s);
    EXPECT_TRUE(isAsked());
}

TEST_F(LiengMatchTest, APotThatIsToldDuringTheDealHasTheAntes) {
    dealCards(2);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 1500, "lpn": [1, 2, 3]}]})");
    advance(5s);
    EXPECT_EQ(game->huPhinh->of(1), 1500);
}

TEST_F(LiengMatchTest, AMessageWithoutACodeStartsAMatch) {
    game->playMove({{"dp", 3}, {"upi", records({5000, 4000})}});
    EXPECT_TRUE(global.isPlaying());
    EXPECT_EQ(game->stackOf(222222), 4000);
}

TEST_F(LiengMatchTest, ARefusedMoveCanBeMadeOtherwise) {
    begin(1);
    for (bool isSilent : {true, false}) {
        table.press("boxTo/btnTo");
        EXPECT_FALSE(isAsked());
        isSilent ? advance(3s) : say(R"({"cmd": -1, "em": "Không được"})");
        passOver();
        until([&] { return isAsked(); });
        EXPECT_EQ(game->huPhinh->of(1), 1500);
        advance(500ms);
    }
}

TEST_F(LiengMatchTest, ChipsSetARaiseWithinItsBounds) {
    begin(2);
    say(R"({"cmd": 4, "pn": 2, "rac": 1500, "np": 1, "nac": 91, "cfl": 1500})");
    EXPECT_EQ(raise(), "Tố 1,600"); // the board is played for 100
    for (auto& [chip, amount] : std::vector<std::pair<const char*, const char*>>{{"MC1MinusX", "1,600"},
                                                                                 {"MC5X", "2,100"},
                                                                                 {"MC1PlusX", "2,200"},
                                                                                 {"MCMax", "5,000"},
                                                                                 {"MC1PlusX", "5,000"},
                                                                                 {"MCMin", "1,600"},
                                                                                 {"MCMax", "5,000"}}) {
        table.press(std::string("boxTo/") + chip);
        EXPECT_EQ(raise(), std::string("Tố ") + amount) << chip;
    }
    table.press("boxTo/btnTo");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 10}, {"pn", 1}, {"rac", 5000}, {"st", "S1"}}));
    say(R"({"cmd": 2, "pn": 3, "cc": 500, "np": 1, "nac": 90, "ccn": 0})");
    EXPECT_EQ(raise(), "Tố 100"); // nobody has bet: a call of before doesn't count
}

TEST_F(LiengMatchTest, ADoubleTapAnswersOneTurnAndNotTheNext) {
    begin(1);
    auto tap = [&] {
        auto place = game->boxTo->find("btnTo")->toStage({100, 30});
        root->pressPointer(place);
        root->releasePointer(place);
    };
    tap();
    say(R"({"cmd": 4, "pn": 1, "rac": 100, "np": 2, "nac": 91, "cfl": 100})");
    tap();
    say(R"({"cmd": 4, "pn": 2, "rac": 500, "np": 1, "nac": 91, "cfl": 400})");
    tap();
    EXPECT_TRUE(isAsked());
    advance(500ms);
    tap();
    auto moves = sent(2);
    ASSERT_EQ(moves.size(), 2u);
    EXPECT_EQ(moves[0]["cmd"], 4);
    EXPECT_EQ(moves[1]["cmd"], 10);
}

TEST_F(LiengMatchTest, HeBringsWhatTheTableAllows) {
    auto dialog = table.host->find<betting::CompoTransferMoney>("compoTransferMoney");
    auto field = dialog->find<stage::TextInput>("txtMoney");
    auto type = [&](const char* text) {
        field->setText(text);
        field->raise(stage::TextInput::changed);
    };
    game->offerCoins();
    EXPECT_EQ(field->text(), "1,000"); // ten bets
    table.press("compoTransferMoney/minus_mc");
    EXPECT_EQ(field->text(), "996");
    table.press("compoTransferMoney/plus_mc");
    EXPECT_EQ(field->text(), "1,000");
    type("20000");
    EXPECT_EQ(field->text(), "1,000");
    type("99");
    table.press("compoTransferMoney/btnTransfer");
    EXPECT_EQ(field->text(), "100"); // a bet is the least
    EXPECT_TRUE(dialog->visible);

    auto before = dialog->content->x;
    auto ground = dialog->content->toStage({60, 60});
    root->movePointer(ground);
    root->pressPointer(ground);
    root->movePointer({ground.x + 30, ground.y});
    root->releasePointer({ground.x + 30, ground.y});
    root->movePointer(ground);
    EXPECT_EQ(dialog->content->x, before + 30);

    table.press("compoTransferMoney/btnTransfer");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 28}, {"uid", me}, {"dtc", 100}}));
    EXPECT_FALSE(dialog->visible);
    say(R"({"cmd": 28, "uid": 111111, "cdt": 1000, "crt": 1000})");
    game->offerCoins();
    EXPECT_FALSE(dialog->visible); // he has all that he may have
}

// What he has brought has left his account.
TEST_F(LiengMatchTest, WhoCanPayForTheNextMatchWithAllThatHeHasIsOfferedTo) {
    for (double owned : {20, 60}) { // the board is played for 100
        say(R"({"cmd": 28, "uid": 111111, "cdt": 70, "crt": 70})");
        global.Me()->setVariable("c", owned);
        game->hideOffer();
        game->offerMissingCoins();
        EXPECT_EQ(table.shows("compoTransferMoney"), owned == 60);
    }
    EXPECT_EQ(table.host->find<stage::TextInput>("compoTransferMoney/txtMoney")->text(), "60");
}

TEST_F(LiengMatchTest, WhatHeOwnsWaitsForTheEndOfHisOwnMatchOnly) {
    auto own = [&](double coins) {
        table.client.receive({0, 12, {{"r", 5}, {"u", me}, {"vl", {{"c", 0, coins}}}}});
        return table.textOf("CoinContainer/txtCoin");
    };
    Json others = records({5000, 5000, 5000});
    others.erase(0);
    for (auto& each : others) each["pn"] = each["pn"].get<int>() - 1;
    game->playMove({{"cmd", 0}, {"upi", others}, {"dp", 1}, {"c", 500}});
    EXPECT_EQ(own(7000), "7,000"); // he has come to their table
    begin(1);
    EXPECT_EQ(own(6000), "7,000");
    end();
    advance(8s);
    EXPECT_EQ(table.textOf("CoinContainer/txtCoin"), "6,000");
}

TEST_F(LiengMatchTest, TheShowDownOpensPaysAndGoesOn) {
    global.joinedRoom()->setOwnerId(me);
    begin(1);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 3000, "lpn": [1, 2, 3]}, {"gci": 1, "c": 800, "lpn": [1, 3]}]})");
    advance(2s);
    end(R"({"cmd": 30, "lc": "0,4,20,8,12,16,24,28,32", "lpn": "1,1,1,2,2,2,3,3,3"})");
    advance(100ms);
    EXPECT_EQ(handOf(2), ""); // his own hand lies open, but takes as long as for the others
    advance(1s);
    EXPECT_EQ(handOf(2), "Liêng");
    EXPECT_EQ(handOf(3), "");
    say(R"({"cmd": 28, "uid": 333333, "cdt": 700, "crt": 4200})");
    advance(1s);
    EXPECT_EQ(game->seatOf(3)->row->Cards(), (std::vector{24, 28, 32}));
    EXPECT_EQ(handOf(3), "Sáp");
    EXPECT_FALSE(table.shows("dealCards_btn"));
    advance(6s);
    EXPECT_EQ(game->stackOf(333333), 3500 + 700);
    EXPECT_EQ(game->stackOf(222222), 6700);
    EXPECT_FALSE(global.isPlaying());
    say(R"({"cmd": 28, "uid": 333333, "cdt": 100, "crt": 4300})");
    EXPECT_EQ(game->stackOf(333333), 4300); // at once
}

TEST_F(LiengMatchTest, OnlyWhoCanPayForTheNextMatchSeesTheTimeUntilIt) {
    global.Me()->setVariable("bt", 60);
    for (double coin : {5999, 6000}) {
        begin(1);
        global.Me()->setVariable("c", coin);
        end();
        for (int i = 0; i < 300 && global.isPlaying(); ++i) advance(100ms);
        ASSERT_FALSE(global.isPlaying());
        EXPECT_EQ(table.shows("compoUserInfoPlay_1/clock_mc"), coin == 6000);
        advance(6s);
    }
}

TEST_F(LiengMatchTest, ALongShowDownDoesNotKeepATableFromBeingLaidAnew) {
    begin(1);
    game->handleUnknownObject("isolo", {});
    end();
    advance(7s); // the pots are paid
    EXPECT_FALSE(global.isPlaying());
    EXPECT_TRUE(game->seatOf(2));
    advance(5s);
    EXPECT_FALSE(game->seatOf(2));
}

TEST_F(LiengMatchTest, WhoLeavesTheShowDownHasNotFolded) {
    begin(1);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 3000, "lpn": [1, 2, 3]}, {"gci": 1, "c": 800, "lpn": [1, 3]}]})");
    end();
    advance(100ms);
    game->userLeaveGame(222222, 2);
    game->userLeaveGame(333333, 3);
    say(R"({"cmd": 50, "pn": 2, "np": 0, "nac": 92, "cfl": 0})");
    advance(7s);
    EXPECT_EQ(handOf(2), "Liêng");
    EXPECT_EQ(handOf(3), "Sáp"); // it wasn't open yet
    EXPECT_EQ(game->huPhinh->of(1) + game->huPhinh->of(2), 0);
}

// Somebody has left after the last bet, so that there are fewer than were told.
TEST_F(LiengMatchTest, PotsThatHaveBecomeOneArePaidWhole) {
    begin(1);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 2600, "lpn": [1, 2, 3]}, {"gci": 1, "c": 400, "lpn": [1, 3]},
                               {"gci": 2, "c": 800, "lpn": [1, 3]}]})");
    advance(2s);
    end();
    advance(7s);
    for (int pot : {1, 2, 3}) EXPECT_EQ(game->huPhinh->of(pot), 0) << pot;
}

TEST_F(LiengMatchTest, TwoResultsAtOnceEndOneMatch) {
    begin(1);
    end();
    end();
    begin(1);
    advance(3s);
    EXPECT_TRUE(global.isPlaying() && isAsked());
}

TEST_F(LiengMatchTest, WithoutHandsThePotsArePaidAllTheSame) {
    begin(1);
    end();
    begin(1);
    end(""); // those of the last match don't open
    advance(7s);
    EXPECT_EQ(game->seatOf(2)->row->Cards(), std::vector(3, cards::back));
    EXPECT_EQ(game->stackOf(222222), 6700);
    EXPECT_FALSE(global.isPlaying());
}

TEST_F(LiengMatchTest, HandsThatAreToldAfterTheResultOpenToo) {
    begin(1);
    say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 3000, "lpn": [1, 2, 3]}, {"gci": 1, "c": 800, "lpn": [1, 3]}]})");
    end("");
    say(R"({"cmd": 30, "lc": "8,12,16,24,28,32", "lpn": "2,2,2,3,3,3"})");
    advance(2s);
    EXPECT_EQ(handOf(2), "Liêng");
    EXPECT_EQ(handOf(3), "Sáp");
    advance(7s);
    EXPECT_EQ(game->stackOf(222222), 6700);
    EXPECT_FALSE(global.isPlaying());
}

TEST_F(LiengMatchTest, WhoComesBackFindsHisHandAndTheTimeLeft) {
    Json list = records({4000, 4000, 4000});
    list[1]["pst"] = 1;
    list[2].update({{"pst", 1}, {"plv", 1}});
    Json match{{"upi", list}, {"gdt", {{{"gci", 0}, {"c", 1500}, {"lpn", {1, 2}}}}},
               {"dc", true},  {"dp", 222222},
               {"nac", 91},   {"cp", 1},
               {"ty", 5},     {"lc", {0, 1, 2}},
               {"cfl", 700},  {"tr", 7900},
               {"lt", false}, {"st", "S2"}};
    game->handleUnknownObject("recodt", {{"isp", true}, {"dp", false}, {"em", nullptr}, {"mt", match}});
    EXPECT_TRUE(isAsked() && table.shows("Lattay_btn"));
    EXPECT_EQ(game->viewOf(me)->row->Cards(), (std::vector{0, 1, 2}));
    EXPECT_EQ(handOf(1), "Sáp");
    EXPECT_TRUE(game->seatOf(2)->hasFolded());
    EXPECT_FALSE(game->seatOf(3)); // he has sat down again
    for (int i = 0; i < 2; ++i) {
        table.press("boxTo/btnTo");
        EXPECT_EQ(sent(1)[0]["st"], "S2");
        match.erase("st"); // the same match
        game->handleUnknownObject("recodt", {{"isp", true}, {"dp", false}, {"mt", match}});
    }
    game->handleUnknownObject("recodt", {{"isp", false}, {"dp", false}});
    EXPECT_FALSE(global.isPlaying() || game->seatOf(1));
}

TEST_F(LiengMatchTest, WhoIsDealtInWhileHeSitsDownPlays) {
    global.Me()->setPlayerId(-1);
    game->userLeaveGame(me, 1);
    begin(1);
    EXPECT_EQ(game->viewOf(me)->row->Cards(), (std::vector{0, 4, 20}));
    EXPECT_EQ(game->stackOf(me), 5000);
    EXPECT_TRUE(isAsked());
    EXPECT_FALSE(table.shows("compoTransferMoney"));
    // But not who has left between the two messages of a deal, or hears of an old one.
    game->playMove({{"cmd", 0}, {"dp", 3}, {"upi", records({5000, 5000, 5000})}});
    global.Me()->setPlayerId(-1);
    game->userLeaveGame(me, 1);
    dealTo(1);
    EXPECT_FALSE(global.MyInfo().isPlayer());
    begin(1);
    EXPECT_FALSE(global.MyInfo().isPlayer());
}

// The club may list who sits there, each as somebody who doesn't play.
TEST_F(LiengMatchTest, WhoComesBackBetweenTwoMatchesCanDeal) {
    global.dealerId = me;
    Json list = records({7000, 7000, 7000});
    for (auto& each : list) each["pst"] = 1;
    for (bool plays : {false, true}) {
        begin(1);
        game->handleUnknownObject("recodt", {{"isp", plays}, {"dp", false}, {"mt", {{"upi", list}}}});
        EXPECT_FALSE(global.isPlaying() || game->seatOf(2)) << plays;
        EXPECT_EQ(game->stackOf(222222), 7000);
        EXPECT_TRUE(table.shows("dealCards_btn"));
    }
}

// Between the message that names the players and the one that brings the cards.
TEST_F(LiengMatchTest, WhoComesBackRightBeforeTheDealIsAskedForHisBet) {
    Json match{{"upi", records({5000, 5000, 5000})},
               {"gdt", {{{"gci", 0}, {"c", 1500}, {"lpn", {1, 2, 3}}}}},
               {"dc", false},
               {"dp", 333333},
               {"cp", 1},
               {"nac", 92}};
    game->handleUnknownObject("recodt", {{"isp", true}, {"dp", false}, {"mt", match}});
    EXPECT_FALSE(isAsked() || game->btnShowHand->isShown());
    dealTo(1);
    EXPECT_EQ(game->huPhinh->of(1), 0);
    advance(5s);
    EXPECT_TRUE(isAsked() && game->btnShowHand->isShown());
    EXPECT_EQ(game->huPhinh->of(1), 1500);
}

} // namespace
