#include "games/xito/CompoTransferMaxTay.h"
#include "games/xito/tests/XiToTable.h"
#include "kit/DictatedMatch.h"

namespace {

class XiToMatchTest : public DictatedMatch<XiToTable> {
protected:
    // Two cards each, and the opening bet of player 2, which everybody has followed.
    void begin(Json stacks = {20000, 20000, 20000}) {
        Json records = players(3), hands = {{0, 4}, {8, 52}, {12, 52}};
        for (std::size_t i = 0; i < 3; ++i) records[i]["c"] = stacks[i];
        game->playMove({{"cmd", 0}, {"upi", records}, {"lc", hands}, {"pgf", 2}, {"rfp", 2}, {"st", "S1"}});
        advance(4s);
        say(R"({"cmd": 3, "pn": 2, "rac": 500, "np": 3, "nac": 91, "cfl": 500})");
        say(R"({"cmd": 1, "pn": 3, "ucc": 500, "np": 1, "nac": 91, "ccn": 500})");
        EXPECT_FALSE(isAsked()); // he follows without a question
        say(R"({"cmd": 1, "pn": 1, "ucc": 500, "np": 0, "nac": 53, "ccn": 0})");
        say(R"({"cmd": 23, "gdt": [{"gci": 0, "c": 1500, "lpn": [1, 2, 3]}]})");
        advance(1500ms);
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
    bool isAsked() { return game->boxTo->isIn(); }
};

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

TEST_F(XiToMatchTest, ARefusedMoveCanBeMadeOtherwise) {
    begin();
    card(1);
    ASSERT_TRUE(isAsked());
    table.press("boxTo/btnNhuongTo");
    EXPECT_FALSE(isAsked());
    say(R"({"cmd": -1, "em": "Không được"})");
    EXPECT_TRUE(isAsked());
    table.press("boxTo/btnTo");
    table.press("boxTo/BoxToThem/btnTo1p2");
    EXPECT_EQ(sent(2)[1]["rac"], 50); // the board is played for 100
}

TEST_F(XiToMatchTest, TheHiddenCardIsShownOnce) {
    begin();
    EXPECT_FALSE(table.shows("latTay_btn"));
    card(2);
    table.press("latTay_btn");
    EXPECT_EQ(sent(1)[0], (Json{{"cmd", 29}}));
    card(2);
    EXPECT_FALSE(table.shows("latTay_btn"));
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

TEST_F(XiToMatchTest, WhoComesBackBeforeHeHasOpenedOpens) {
    Json records = players(2);
    for (auto& each : records) each.update({{"c", 9000}, {"cfl", 0}, {"pst", 0}, {"dc", {8, 52}}});
    game->handleUnknownObject(
        "recodt",
        {{"iem", false},
         {"md",
          {{"dc", {0, 4}}, {"cp", 1}, {"nac", betting::NextAction::TO_OR_NOT}, {"cfl", 0}, {"ia", true}}},
         {"dau", {{"mt", records}, {"st", "S1"}, {"gdt", Json::array()}}}});
    EXPECT_FALSE(isAsked());
    EXPECT_EQ(sent(1)[0]["cmd"], 3);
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
