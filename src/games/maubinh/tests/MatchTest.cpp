#include "games/maubinh/tests/MauBinhTable.h"
#include "kit/DictatedMatch.h"

namespace {

// What hardly ever comes up, and what a server shouldn't say.
class MauBinhMatchTest : public DictatedMatch<MauBinhTable> {
protected:
    static std::vector<int> ids(const std::string& cards) { return cardsFromText(cards, "2"); }
    static inline const std::vector<int> good = ids("K Q 9 3 3 8 6 4 9 10 J Q K");

    void deal(Json more = Json::object()) {
        Json message{{"cmd", 0}, {"upi", players()}, {"lc", good}, {"mbt", 0}};
        message.update(more);
        game->playMove(message);
        advance(1500ms);
        sent(1);
    }
    // All hold the same; the rows of "rs" are those of the players from the first one on.
    void showDown(const std::vector<std::vector<int>>& results, std::vector<bool> arranged = {1, 1, 1, 1}) {
        Json rows = Json::array(), hands = Json::array();
        for (auto row : results) {
            row.resize(9);
            rows.push_back(row);
        }
        for (int i = 0; i < 4; ++i) hands.push_back(good);
        game->playMove({{"cmd", 4}, {"rs", rows}, {"lc", hands}, {"rul", arranged}});
    }
    void end(int chi, const std::string& name = "an") {
        game->updateInterfaceWhenEndMatchAndGetResultString(
            {{me, chi * 500, 0, 0, 0, name, 0}, {222222, -chi * 500, 0, 0, 0, "b", 0}},
            "@" + std::to_string(me) + "_1,2_" + std::to_string(chi) + "_0_0_0_0_0_0_0_B_" + name +
                "_1,2_C@x");
    }
    bool shows(const std::string& name) const { return table.shows(name); }
    std::string total() const { return table.textOf("notice3Chi_mc/boxtong"); }
};

TEST_F(MauBinhMatchTest, ARefusalBringsBackAllThatArrangesTheHand) {
    deal({{"mbt", 12}});
    for (auto [press, answer, quiet] :
         {std::tuple{"binhXong_btn", 1, "Người chơi đã binh rồi!"}, {"mauBinh_btn", 3, ""}}) {
        SCOPED_TRACE(press);
        table.press(press);
        EXPECT_FALSE(shows("OwnerCards_mc"));
        EXPECT_EQ(shows("doiBai_btn"), answer == 1); // a declaration isn't taken back
        if (*quiet) {
            game->playMove({{"cmd", answer}, {"ec", 5}, {"em", quiet}});
            EXPECT_FALSE(shows("OwnerCards_mc"));
        }
        game->playMove({{"cmd", answer}, {"em", "Muộn rồi"}}); // its code may be 0, and left out
        for (auto name : {"binhXong_btn", "sapXep_btn", "doiChi_btn", "mauBinh_btn", "OwnerCards_mc"})
            EXPECT_TRUE(shows(name)) << name;
        EXPECT_TRUE(game->CardOwner->childrenTouchable);
        advance(1s);
    }
}

// Then he is where he was before, and can try again; nothing that is said to somebody else is his answer.
TEST_F(MauBinhMatchTest, AMoveThatTheServerRefusesByAnErrorLeavesHimAsHeWas) {
    deal({{"mbt", 12}});
    auto mayPress = [&](const stage::Button& button) { return button.isShown() && button.isEnabled(); };
    auto isRefused = [&](const std::string& press) {
        game->CardOwner->arrange(good);
        table.press(press);
        say(R"({"cmd": 1, "pn": 2})");
        say(R"({"cmd": 2, "pn": 2})");
        EXPECT_FALSE(mayPress(*game->binhXong_btn) || mayPress(*game->doiBai_btn)) << press;
        game->handleUnknownObject("err", {});
        passOver();
        until([&] { return shows(press); });
        advance(500ms);
    };
    for (auto& button : {game->mauBinh_btn, game->binhXong_btn}) {
        isRefused(button->name);
        EXPECT_TRUE(mayPress(*button) && shows("OwnerCards_mc"));
    }
    table.press("binhXong_btn");
    say(R"({"cmd": 1, "pn": 1})");
    advance(4s);
    EXPECT_TRUE(mayPress(*game->doiBai_btn));
    table.press("doiBai_btn");
    EXPECT_TRUE(shows("OwnerCards_mc") && !mayPress(*game->binhXong_btn));
    table.press("doiChi_btn"); // of which the server takes no notice
    game->handleUnknownObject("err", {});
    passOver();
    sent(0);
    until([&] { return mayPress(*game->doiBai_btn); });
    EXPECT_EQ(game->CardOwner->cards(), good);
    EXPECT_EQ(sent(1)[0]["cmd"], 1); // the error may have been about something else
}

// Perhaps only the others were told, or the club still dealt. Meanwhile he can think better of it, and what
// is known already may be refused in any words.
TEST_F(MauBinhMatchTest, WhoHearsNothingOfHisOwnMoveSaysItAgain) {
    deal({{"mbt", 12}});
    game->CardOwner->arrange(good);
    for (auto [press, command, next] : {std::tuple{"binhXong_btn", 1, "doiBai_btn"},
                                        {"doiBai_btn", 2, "mauBinh_btn"},
                                        {"mauBinh_btn", 3, ""}}) {
        SCOPED_TRACE(press);
        table.press(press);
        advance(3s);
        passOver();
        EXPECT_EQ(sent(0)[0]["cmd"], command);
        for (int i = 0; i < 2; ++i) {
            EXPECT_EQ(sent(1)[0]["cmd"], command);
            EXPECT_TRUE(!*next || game->find<stage::Button>(next)->isEnabled());
            advance(3s);
        }
        game->playMove({{"cmd", command}, {"ec", 5}, {"em", "Biết rồi"}});
        sent(1);
        advance(4s);
        EXPECT_TRUE(!shows(press) && !shows("CompoNotify"));
        EXPECT_TRUE(sent(0).empty());
    }
}

// Some clubs refuse by an error what they know, but it may also be about something else.
TEST_F(MauBinhMatchTest, AfterAnErrorHeSaysItOnceMore) {
    deal();
    game->CardOwner->arrange(good);
    table.press("binhXong_btn");
    advance(3s);
    passOver();
    sent(0);
    EXPECT_EQ(sent(1).size(), 1u);
    for (std::size_t more : {1, 0}) {
        game->handleUnknownObject("err", {});
        advance(10s);
        EXPECT_EQ(sent(more).size(), more);
    }
    EXPECT_TRUE(shows("doiBai_btn"));
}

// Who has taken his hand up again when his time is over would lose with it, if the club hears that only now.
TEST_F(MauBinhMatchTest, NobodyTakesHisHandUpAgainAfterHisTime) {
    deal();
    game->CardOwner->arrange(good);
    table.press("binhXong_btn");
    say(R"({"cmd": 1, "pn": 1})");
    advance(std::chrono::seconds(global.setup.betTime) - 4s);
    table.press("doiBai_btn");
    sent(3);
    advance(3s);
    passOver();
    EXPECT_EQ(sent(1)[0]["cmd"], 2);
    advance(10s);
    EXPECT_TRUE(sent(0).empty());
}

// An answer may come after that, and he can't take back any more what it has agreed to.
TEST_F(MauBinhMatchTest, HisTimeIsOverAlsoWhileAMoveWaits) {
    deal();
    game->CardOwner->arrange(good);
    advance(std::chrono::seconds(global.setup.betTime) - 1s);
    table.press("binhXong_btn");
    advance(2s);
    say(R"({"cmd": 1, "pn": 1})");
    advance(5s);
    EXPECT_FALSE(shows("doiBai_btn") || shows("OwnerCards_mc"));
}

// The club may still wait for somebody whose cards fly.
TEST_F(MauBinhMatchTest, WhoIsReadyTooEarlySaysItUntilItCounts) {
    deal();
    game->CardOwner->arrange(good);
    table.press("binhXong_btn");
    sent(2);
    for (int i = 0; i < 2; ++i) {
        say(R"({"cmd": 1, "ec": 1, "em": "Ván chơi chưa bắt đầu!"})");
        advance(3s);
        EXPECT_EQ(sent(1)[0]["cmd"], 1);
    }
    say(R"({"cmd": 1, "pn": 1})");
    advance(4s);
    EXPECT_TRUE(sent(0).empty() && game->doiBai_btn->isEnabled());
}

TEST_F(MauBinhMatchTest, ADoubleTapOnReadyDoesNotTakeItBack) {
    deal({{"mbt", 12}});
    table.press("binhXong_btn");
    table.press("doiBai_btn");
    EXPECT_TRUE(shows("doiBai_btn"));
    advance(500ms);
    table.press("doiBai_btn");
    EXPECT_FALSE(shows("doiBai_btn"));
}

TEST_F(MauBinhMatchTest, OnlyRowsThatCanStandAreMarkedAsReceived) {
    deal({{"bsl", {{{"lc", good}, {"bst", {1, 2, 5}}}}}});
    say(R"({"cmd": 8, "sc": 1})");
    EXPECT_FALSE(shows("OwnerCards_mc/sended_mc"));
    table.press("autoChoiceCardMc/item");
    say(R"({"cmd": 8, "sc": 2})");
    EXPECT_TRUE(shows("OwnerCards_mc/sended_mc"));
}

TEST_F(MauBinhMatchTest, SortedRowsLieAsInTheShowDown) {
    deal();
    for (auto order : {"by suit", "by rank"}) {
        table.press("sapXep_btn");
        auto hand = game->CardOwner->cards();
        for (auto [from, to] : {std::pair{0, 3}, {3, 8}, {8, 13}})
            EXPECT_TRUE(std::is_sorted(hand.begin() + from, hand.begin() + to, std::greater())) << order;
    }
}

// As many steps as there is something to show, four seconds each.
TEST_F(MauBinhMatchTest, TheShowDownTakesItsTime) {
    struct {
        std::vector<std::vector<int>> results;
        std::vector<bool> arranged;
        int seconds;
    } cases[] = {{{{}, {}, {}, {}}, {1, 1, 1, 1}, 15},
                 {{{0, 0, 0, 0, 3, 12}, {}, {}, {}}, {1, 1, 1, 1}, 23},
                 {{{12, 0, 0, 36}, {}, {}, {}}, {1, 1, 1, 1}, 19},
                 {{{12, 0, 0, 36}, {12}, {13}, {}}, {1, 1, 1, 1}, 7},
                 {{{}, {}, {}, {}}, {0, 0, 0, 0}, 3}};
    for (auto& each : cases) {
        SCOPED_TRACE(each.seconds);
        deal();
        showDown(each.results, each.arranged);
        end(2);
        advance(std::chrono::seconds(each.seconds) - 1ms);
        EXPECT_TRUE(global.isPlaying());
        advance(1ms);
        EXPECT_FALSE(global.isPlaying());
    }
}

TEST_F(MauBinhMatchTest, EachMatchShowsItsOwnResult) {
    deal();
    showDown({{}, {}, {}, {}});
    end(7, "a_n@");
    advance(4s);
    EXPECT_TRUE(shows("ketQua3Chi_mc") && !shows("logo"));
    advance(11s);
    EXPECT_EQ(total(), "+7 chi");
    deal();
    global.dealerId = 222222;
    showDown({{0, 0, 0, 0, 0, 0, 1, 1, -1}, {}, {}, {}});
    advance(15s); // the server says late what it comes to
    EXPECT_FALSE(global.isPlaying());
    EXPECT_EQ(total(), "+1 chi");
    advance(5s);
    EXPECT_TRUE(!shows("dealCards_btn") && shows("logo"));
    global.dealerId = me;
    end(-3);
    EXPECT_EQ(total(), "-3 chi");
    EXPECT_TRUE(shows("dealCards_btn") && !shows("logo")); // only now he is known to deal
}

TEST_F(MauBinhMatchTest, HandsMayFollowWhatTheyComeTo) {
    enum { all, none, nobodyLeft };
    for (auto hands : {all, none, nobodyLeft}) {
        deal();
        if (hands == nobodyLeft) {
            for (int player : {2, 3, 4}) game->userLeaveGame(111111 * player, player);
        }
        end(7);
        EXPECT_FALSE(shows("binhXong_btn"));
        EXPECT_EQ(global.isPlaying(), hands != nobodyLeft);
        if (hands == all) {
            showDown({{}, {}, {}, {}});
            advance(14s);
            EXPECT_TRUE(shows("userSeat_2/card_" + std::to_string(good[0])));
            EXPECT_TRUE(global.isPlaying());
        }
        advance(1s);
        EXPECT_FALSE(global.isPlaying());
        EXPECT_EQ(total(), "+7 chi");
    }
}

// After a bad line all comes at once.
TEST_F(MauBinhMatchTest, AResultCountsAlsoWhenTheNextMatchCutsItShort) {
    deal();
    showDown({{}, {}, {}, {}});
    global.Me()->setVariables({{"c", 3, 103500}});
    end(7);
    EXPECT_EQ(game->seats->of(me)->Coin(), 100000);
    deal();
    EXPECT_EQ(game->seats->of(me)->Coin(), 103500);
    table.host->globalComponents().showMatchResult();
    EXPECT_TRUE(shows("CompoMatchResult/item"));
}

TEST_F(MauBinhMatchTest, ASpecialHandOpensAlsoWhenItsPlayerWasNotReady) {
    for (bool isAnyReady : {true, false}) {
        deal();
        showDown({{}, {12, 0, 0, 36}, {}, {}}, {isAnyReady, 0, 0, 0});
        advance(3s);
        EXPECT_EQ(table.textOf("userSeat_2/mauBinhText"), "6 đôi");
        EXPECT_TRUE(shows("userSeat_2/card_" + std::to_string(good[0])));
        EXPECT_EQ(table.textOf("userSeat_3/mauBinhText"), "Chưa binh");
        EXPECT_FALSE(shows("userSeat_3/card_" + std::to_string(good[0])));
    }
}

// But nobody who has left, nor who ties by the club's count. He himself just wasn't ready in time.
TEST_F(MauBinhMatchTest, WhoLosesByAMisarrangedHandReadsWhy) {
    const std::vector<int> bad(good.rbegin(), good.rend());
    const std::vector<int> tied{0, 0, 0, 0, 0, 0, 0, -1, -1}, lost{0, 0, 0, 0, 0, 0, -1, -1, -1};
    for (auto& own : {good, bad}) {
        deal();
        game->userLeaveGame(444444, 4);
        game->playMove({{"cmd", 4},
                        {"rs", {lost, lost, tied, lost}},
                        {"lc", {own, bad, bad, bad}},
                        {"rul", {1, 1, 1, 1}}});
        const char* words[]{own == bad ? "Chưa binh" : "", "Binh lủng", "", ""};
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(table.textOf("userSeat_" + std::to_string(i + 1) + "/mauBinhText"), words[i]) << i;
    }
}

// Nearly everybody who runs out of time is swept too.
TEST_F(MauBinhMatchTest, ASweptHandThatWasNotArrangedSaysBoth) {
    deal();
    showDown({{0, 0, 0, 0, 0, 18}, {0, 0, 0, 0, 0, -6}, {}, {}}, {1, 0, 1, 1});
    advance(15s);
    auto word = table.host->find("userSeat_2/mauBinhText"), banner = table.host->find("userSeat_2/sapHam_mc");
    EXPECT_LE(word->y + word->height(), banner->y);
}

TEST_F(MauBinhMatchTest, WhoComesBackHearsThatAMatchCouldNotBeSettled) {
    game->handleUnknownObject("recodt", {{"Status", "ENDED"},
                                         {"PlayerList", {{"md", players()}}},
                                         {"MyCards", good},
                                         {"ResultMatch", {{"rs", Json::array()}}},
                                         {"DataResult", {{"suc", false}, {"du", 2002}}}});
    EXPECT_FALSE(global.isPlaying());
    EXPECT_EQ(table.textOf("CompoNotify/txt_Notify"), global.configured("EndMatchErrorMessage"));
    EXPECT_EQ(global.whoDeals(), me); // the other one has gone since
}

// With what was suggested, and what he has moved meanwhile: the server hears of that only now.
TEST_F(MauBinhMatchTest, ACutLineLeavesTheHandAsItWas) {
    const std::vector<int> chosen(good.rbegin(), good.rend());
    deal({{"bsl", {{{"lc", good}, {"bst", {1, 2, 3}}}}}, {"mbt", 12}});
    game->CardOwner->arrange(chosen);
    say(R"({"cmd": 1, "pn": 2})");
    Json match{{"Status", "WAITTING_BINH"}, {"MauBinhType", 12}, {"IsReady", 0},
               {"RemainTime", 9000},        {"MyCards", good},   {"PlayerList", {{"md", players()}}}};
    game->handleUnknownObject("recodt", match);
    EXPECT_TRUE(shows("autoChoiceCardMc/item"));
    EXPECT_EQ(game->CardOwner->cards(), chosen);
    EXPECT_EQ(sent(2)[1]["cmd"], 8);
    EXPECT_EQ(game->whoShowsBinhXong(), std::vector<net::Id>{222222});
    table.press("mauBinh_btn");
    match["IsReady"] = 1;
    game->handleUnknownObject("recodt", match);
    EXPECT_FALSE(shows("doiBai_btn")); // a declaration isn't taken back
    EXPECT_EQ(table.textOf("userSeat_1/mauBinhText"), "6 đôi");
    match["MyCards"] = ids("A A 2 2 3 8 6 4 9 10 J Q K");
    game->handleUnknownObject("recodt", match);
    EXPECT_TRUE(shows("doiBai_btn")); // in another match he has only been ready
    EXPECT_TRUE(game->whoShowsBinhXong().empty());
    // His cards had landed long before: the server hears only what he does.
    advance(1s);
    table.press("doiBai_btn");
    auto moves = sent(2);
    EXPECT_EQ(moves[0]["cmd"], 3);
    EXPECT_EQ(moves[1]["cmd"], 2);
}

TEST_F(MauBinhMatchTest, WhereNoMatchRunsHeMayDeal) {
    deal();
    showDown({{}, {}, {}, {}}, {0, 0, 0, 0});
    end(7);
    advance(10s);
    for (auto nobody : {"{}", R"({"md": []})"}) {
        global.dealerId = me;
        game->processGameDataForViewer(Json::parse(nobody));
        game->setDisplayDealerButton(me);
        EXPECT_TRUE(shows("dealCards_btn"));
    }
    game->handleUnknownObject("recodt", {{"Status", "NOT_BOARD"}, {"PlayerList", {{"md", players()}}}});
    EXPECT_FALSE(global.isPlaying() || shows("OwnerCards_mc"));
}

TEST_F(MauBinhMatchTest, WhoComesBackWhileCardsFlyHasAllTheTime) {
    Json match{{"Status", "DEALING"}, {"MauBinhType", 12}, {"IsReady", 0},
               {"RemainTime", 4000},  {"MyCards", good},   {"PlayerList", {{"md", players()}}}};
    for (auto [status, hasAll] : {std::pair{"DEALING", true}, {"WAITTING_BINH", false}}) {
        match["Status"] = status;
        game->handleUnknownObject("recodt", match);
        advance(5s);
        EXPECT_EQ(shows("mauBinh_btn"), hasAll) << status;
    }
}

TEST_F(MauBinhMatchTest, WhoWatchesAndComesBackDoesNotSeeWhoWasReadyInTheLastMatch) {
    Json others = players();
    others.erase(others.begin());
    game->processGameDataForViewer({{"md", others}});
    say(R"({"cmd": 1, "pn": 2})");
    EXPECT_FALSE(game->whoShowsBinhXong().empty());
    game->handleUnknownObject("recodt", {{"Status", "WAITTING_BINH"}, {"PlayerList", {{"md", others}}}});
    EXPECT_TRUE(game->whoShowsBinhXong().empty());
}

TEST(MauBinhTextsTest, SuggestionsAndShowDownHaveOneNameForEachCombination) {
    for (std::string language : {"vi", "en", "km"}) {
        auto texts = MauBinhTable::read("game/" + language + "/binh.txt"),
             captions = MauBinhTable::read("captions/" + language + ".json");
        for (auto [suggested, shown] : {std::pair{"MauThau", "high-card"},
                                        {"Dzach", "pair"},
                                        {"Thu", "two-pairs"},
                                        {"Xam", "three-kind"},
                                        {"Sanh", "straight"},
                                        {"Thung", "flush-hand"},
                                        {"CuLu", "full-house"},
                                        {"TuQuy", "four-kind"},
                                        {"ThungPhaSanh", "straight-flush"}})
            EXPECT_EQ(texts[suggested], captions[shown]) << language;
    }
}

TEST_F(MauBinhMatchTest, CardsThatAreDealtWhileHeIsAwayHaveNoSeconds) {
    for (bool isAway : {false, true}) {
        if (isAway) loop.standStill(40s);
        deal();
        EXPECT_TRUE(shows("binhXong_btn"));
        EXPECT_EQ(shows("mcTimerCountDown"), !isAway);
        advance(std::chrono::seconds(global.setup.betTime));
        EXPECT_FALSE(shows("binhXong_btn")); // his time is over all the same
    }
}

TEST_F(MauBinhMatchTest, AMatchThatCannotBeSettledLeavesNothingToArrange) {
    deal();
    global.setPlaying(false);
    game->handleUnknownObject("em", {{"suc", false}});
    EXPECT_FALSE(shows("binhXong_btn") || shows("mcTimerCountDown"));
}

TEST_F(MauBinhMatchTest, WithNobodyLeftThereIsNothingToArrange) {
    game->playMove({{"cmd", 0}, {"upi", players(2)}, {"lc", good}});
    game->userLeaveGame(222222, 2);
    advance(1500ms);
    EXPECT_FALSE(shows("binhXong_btn"));
    EXPECT_TRUE(shows("OwnerCards_mc"));
}

TEST_F(MauBinhMatchTest, WhatDoesNotFitIsPassedOver) {
    for (int seat : {INT_MIN, -1, 0, 9, INT_MAX}) {
        int place = game->seats->placeOfSeat(seat);
        EXPECT_TRUE(place >= 1 && place <= 4) << seat;
    }
    for (bool isDealt : {false, true}) {
        if (isDealt) deal();
        for (auto bad : {R"({"cmd": 1, "pn": 9})", R"({"cmd": 2})", R"({"cmd": 4, "rs": 5, "lc": [[77]]})",
                         R"({"cmd": 8})", R"({"cmd": 6})", R"([])"})
            say(bad);
        for (auto bad : {R"({"Status": "?"})", R"({"Status": "ENDED", "PlayerList": {"md": [{"pn": 12}]}})",
                         R"({"Status": "WAITTING_BINH", "MyCards": 5, "PlayerList": {"md": [{"uid": 111111,
                             "pn": 1, "pos": 1}]}, "IsReady": 1})",
                         R"([])"})
            game->handleUnknownObject("recodt", Json::parse(bad));
        game->processGameDataForViewer(Json::parse(R"({"md": [{"pn": -1, "pos": 99, "st": 7}]})"));
        game->updateInterfaceWhenEndMatchAndGetResultString(Json::parse(R"([[5], "?"])"), "x_@_@1_2");
    }
    deal({{"bsl", {5, {{"lc", {1}}, {"bst", {44, -1, 2}}}}}});
    EXPECT_TRUE(shows("binhXong_btn"));
}

} // namespace
