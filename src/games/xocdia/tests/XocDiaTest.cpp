#include "club/Table.h"
#include "games/xocdia/rules/GameConstants.h"
#include "games/xocdia/tests/XocDiaTable.h"
#include "kit/AtDoorClub.h"

namespace {

using Json = net::Json;
using Doors = xocdia::GameConstants;

// At the club's board, where the test then says itself what the server says.
class XocDiaTest : public LoopTest {
protected:
    static constexpr net::Id me = XocDiaTable::member, host = 2002, other = 2003;

    XocDiaTest() {
        club.admit({me, "An", 250000, "geheim"});
        table.launch();
        table.signIn(club.key());
        advance(500ms);
        until([&] { return table.host->isGame(); });
        // From here on the test speaks.
        table.global.isBackingToMenuGame = true;
        table.client.closeSocket(club.key());
        root->speaker.onPlay = {game.get(), [this](const std::string& name) { heard.push_back(name); }};
    }

    void say(int command, Json body) {
        body["cmd"] = command;
        game->playMove(body);
    }
    void start(const std::string& rules = "1", net::Id dealer = host) {
        say(2, {{"md5r", "h"}, {"wbt", 15}, {"ts", 3}, {"rul", rules}, {"oid", dealer}});
    }
    void bet(net::Id user, int door, double coins) {
        say(0, {{"cid", door}, {"uid", user}, {"bco", coins}, {"mco", 1000}});
    }
    void sell(int door, const Json& back) {
        say(7, {{"wbt", 4}, {"oid", host}});
        say(13, {{"cid", door}, {"tmc", 9}, {"c", 100000}, {"lctv", back}, {"oid", host}});
    }
    // The row of the player, and the match's result.
    void end(const std::string& row, int result, int type = 0) {
        if (!row.empty())
            game->updateInterfaceWhenEndMatchAndGetResultString(Json(),
                                                                row + "##" + std::to_string(result) + "#77");
        say(3, {{"or", result}, {"ek", "k"}, {"md5r", "h"}, {"tem", type}, {"oid", host}});
    }
    std::string on(int door) { return table.textOf("cuoc_" + std::to_string(door) + "/txtCoin"); }
    // That show, and lie there.
    int chipsOn(int door, net::Id user) {
        auto area = table.host->find("cuoc_" + std::to_string(std::abs(door)))->boundsIn(root);
        return static_cast<int>(std::ranges::count_if(game->phinhAnimation->children(), [&](auto& each) {
            auto chip = dynamic_cast<doors::Phinh*>(each.get());
            auto place = chip->boundsIn(root);
            return chip->isShown() && chip->cuocId == door && chip->userId == user && place.x > area.x &&
                   place.x + place.width < area.x + area.width && place.y > area.y &&
                   place.y + place.height < area.y + area.height;
        }));
    }
    float right(const std::string& name) {
        auto place = table.host->find(name)->boundsIn(root);
        return place.x + place.width;
    }
    bool isLit(int door) { return table.host->find<xocdia::BtnBet>("cuoc_" + std::to_string(door))->isHit(); }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    XocDiaTable table{*root};
    club::Hall club{club::gameOf(209)};
    stage::Ref<xocdia::XocDiaGame> game = table.game;
    std::vector<std::string> heard;
};

TEST_F(XocDiaTest, ShowsWhatLiesOnTheDoors) {
    start();
    heard.clear();
    for (int i = 0; i < 3; ++i) bet(other, Doors::CHAN, 5000);
    bet(me, Doors::CHAN, 10000);
    bet(other, 9, 5000); // no such door
    bet(other, Doors::LE, -5000);
    EXPECT_EQ(heard, std::vector<std::string>{"chips"});
    advance(2s);
    EXPECT_EQ(on(Doors::CHAN), "25,000");
    EXPECT_EQ(table.textOf("cuoc_5/tag/txtCoin"), "10,000");
    say(11, {{"uid", other}, {"cif", "5:1000@6:500@9:7"}});
    advance(2s);
    EXPECT_EQ(on(Doors::LE), "500");
    say(12, {{"uid", other}, {"cif", "5:1000@6:500"}});
    EXPECT_EQ(on(Doors::CHAN), "25,000");
    EXPECT_EQ(on(Doors::LE), "");
    start();
    EXPECT_EQ(on(Doors::CHAN), "");
}

TEST_F(XocDiaTest, TheClockGoesOnWhileTheProgramIsPutAside) {
    start();
    loop.standStill(5s); // while the plate is shaken
    advance(1s);
    EXPECT_EQ(table.textOf("countDownTimer/txtTimeText"), "9");
    loop.standStill(5s);
    advance(1s);
    EXPECT_EQ(table.textOf("countDownTimer/txtTimeText"), "3");
    loop.standStill(20s);
    start(); // nobody knows when that was
    advance(4s);
    EXPECT_FALSE(table.shows("countDownTimer"));
}

// A table with even and odd alone says so with each start.
TEST_F(XocDiaTest, OffersTheDoorsOfItsRules) {
    for (auto [rules, hasAll] : {std::pair{"1", true}, {"0", false}, {"1,0", true}, {"", false}}) {
        start(rules);
        EXPECT_EQ(table.shows("cuoc_1"), hasAll) << rules;
        EXPECT_TRUE(table.shows("cuoc_5"));
    }
}

// Some servers name them only with the start of a match. Who comes later learns of them by what lies there.
TEST_F(XocDiaTest, ABetTellsOfADoorThatNobodyHasNamed) {
    table.global.setup.rules.clear();
    game->updatePosition({}, false);
    Json stakes = Json::parse(R"([{"cid": 5, "bco": 3000}, {"cid": 1, "bco": 7000}])"),
         running{{"sta", 0}, {"wbt", 8000}, {"oid", host}, {"cif", {{{"uid", me}, {"cif", stakes}}}}};
    EXPECT_FALSE(table.shows("cuoc_1"));
    game->processGameDataForViewer(running);
    EXPECT_EQ(on(Doors::BON_DO) + " " + on(Doors::CHAN), "7,000 3,000");
    EXPECT_EQ(table.textOf("cuoc_5/tag/txtCoin"), "3,000");
    EXPECT_EQ(chipsOn(Doors::CHAN, me), 1);
    say(2, {{"wbt", 15}, {"ts", 3}, {"oid", host}}); // and nothing new of its doors
    EXPECT_TRUE(table.shows("cuoc_1"));

    start(""); // while a door is for sale
    bet(me, Doors::LE, 3000);
    sell(Doors::CHAN, Json::array());
    say(18, {{"uid", me}, {"cid", Doors::CHAN}, {"c", 30000}});
    bet(other, Doors::BON_DO, 7000);
    advance(2s);
    EXPECT_EQ(on(Doors::BON_DO) + " " + on(Doors::LE), "7,000 3,000");
    EXPECT_EQ(table.textOf("cuoc_-5/lblRateBet") + " " + table.textOf("cuoc_-5/tag/txtCoin"),
              "70,000 30,000");
    EXPECT_FALSE(game->compoBetBoard->getBtnBetByBetID(Doors::LE)->isEnabled());
}

// Even and odd are larger where they are alone; chips and plate follow.
TEST_F(XocDiaTest, LaysChipsOnTheDoors) {
    for (auto rules : {"1", "0"}) {
        start(rules);
        for (int door : {Doors::CHAN, Doors::LE}) bet(other, door, 5000);
        bet(other, Doors::BON_DO, 5000); // there is no such door in the second match
        advance(2s);
        EXPECT_EQ(chipsOn(Doors::CHAN, other) + chipsOn(Doors::LE, other), 2);
        EXPECT_EQ(chipsOn(Doors::BON_DO, other), table.shows("cuoc_1"));
        auto middle = [this](const char* name) {
            auto place = table.host->find(name)->boundsIn(root);
            return place.y + place.height / 2;
        };
        EXPECT_NEAR(middle("huXoc/plate"), middle("cuoc_5"), 60);
        end("", Doors::FOUR_RED);
        advance(8s);
        EXPECT_EQ(chipsOn(Doors::CHAN, other), 0);
    }
}

// Who repeats his bets may win more of what the dealer has.
TEST_F(XocDiaTest, TellsWhatTheDealerHasForTheWinners) {
    net::Id dealer = *table.global.joinedRoom()->getOwnerId();
    double coins = session::UserInfo(table.global.getUser(dealer)).coin();
    auto expect = [&](double left) {
        EXPECT_EQ(table.textOf("lblGoldTraCuoc"),
                  stage::Clip::caption("coins-to-pay") + ": " + ui::Format::MobileCoinFormat(left));
    };
    start("1", dealer);
    bet(other, Doors::CHAN, 5000);
    expect(coins);
    say(11, {{"uid", other}, {"cif", "1:1000@3:100@5:500"}});
    expect(coins - 10 * 1000 - 2.6 * 100 - 0.9 * 500);
}

TEST_F(XocDiaTest, TheDealersBalloonPointsAtHim) {
    for (net::Id dealer : {host, other}) {
        start("1", dealer);
        end("", 1, 1);
        auto balloon = table.host->find("balloon")->boundsIn(root),
             seat = game->avatarUserLayer->of(dealer)->boundsIn(root);
        EXPECT_TRUE(table.shows("balloon"));
        EXPECT_TRUE(balloon.x < seat.x && balloon.x + balloon.width > seat.x + seat.width);
        EXPECT_LT(std::abs(balloon.y + balloon.height - seat.y), 30); // with its shadow
    }
}

TEST_F(XocDiaTest, LetsPlayersBuyIntoASoldDoor) {
    start();
    bet(me, Doors::CHAN, 10000);
    bet(other, Doors::CHAN, 5000);
    bet(other, Doors::LE, 3000);
    sell(Doors::CHAN, {{{"uid", me}, {"c", 10000}}, {{"uid", other}, {"c", 4000}}});
    advance(1s);
    EXPECT_EQ(on(Doors::CHAN), "1,000");
    EXPECT_FALSE(table.shows("cuoc_5/tag"));
    EXPECT_TRUE(table.shows("cuoc_-5/btnBuy"));
    for (int door = Doors::BON_DO; door <= Doors::LE; ++door) // even and odd take no bets meanwhile
        EXPECT_EQ(game->compoBetBoard->getBtnBetByBetID(door)->isEnabled(), !Doors::isForSale(door));
    advance(1500ms);
    EXPECT_EQ(table.textOf("hieuUngChu/dots"), "...");
    EXPECT_LT(right("hieuUngChu/dots"), table.host->find("player-3")->boundsIn(root).x);
    EXPECT_EQ(chipsOn(-Doors::CHAN, me), 0);
    say(18, {{"uid", me}, {"cid", Doors::CHAN}, {"c", 30000}});
    say(18, {{"uid", other}, {"cid", Doors::CHAN}, {"c", 20000}});
    advance(2s);
    EXPECT_EQ(table.textOf("cuoc_-5/lblRateBet"), "50,000");
    EXPECT_EQ(table.textOf("cuoc_-5/tag/txtCoin"), "30,000");
    EXPECT_EQ(chipsOn(-Doors::CHAN, me), 1);
    // Chips on their way count already.
    say(18, {{"uid", other}, {"cid", Doors::CHAN}, {"c", 50000}});
    EXPECT_FALSE(table.shows("CompoNotify"));
    table.press("cuoc_-5/btnBuy");
    EXPECT_TRUE(table.shows("CompoNotify"));
    // Each sale is announced.
    for (int i = 0; i < 2; ++i) {
        start();
        sell(Doors::LE, Json::array());
        EXPECT_TRUE(table.shows("hieuUngChu/balloon"));
    }
}

// Some servers say only how much goes back.
TEST_F(XocDiaTest, BetsOnASoldDoorGoBackToWhoeverMadeThem) {
    for (bool isAll : {true, false}) {
        start();
        bet(me, Doors::CHAN, 10000);
        bet(other, Doors::CHAN, 5000);
        sell(Doors::CHAN, {{{"c", 10000}}, {{"c", isAll ? 5000 : 4000}}});
        advance(2s);
        EXPECT_EQ(on(Doors::CHAN), isAll ? "" : "15,000");
        EXPECT_EQ(chipsOn(Doors::CHAN, me) + chipsOn(Doors::CHAN, other), isAll ? 0 : 2);
        EXPECT_EQ(table.shows("cuoc_5/tag"), !isAll);
    }
}

TEST_F(XocDiaTest, JudgesOnceAndOnlyItsOwnMatch) {
    table.press("btnHistoryBet");
    EXPECT_TRUE(table.shows("compoHistoryBet/nothing"));
    start();
    bet(me, Doors::LE, 10000);
    advance(4s);
    end("2003,a|b,-5,0,6:5|1001,An, 5:1,9000,0,6:10000@3:2000", Doors::ONE_WHITE);
    advance(1s);
    EXPECT_TRUE(isLit(Doors::LE) && isLit(Doors::BA_DO_MOT_TRANG));
    EXPECT_FALSE(isLit(Doors::CHAN));
    advance(7s);
    EXPECT_EQ(table.textOf("compoResult/nLe"), "1");
    EXPECT_TRUE(table.shows("hieuUngThangThua/fontG"));
    ASSERT_EQ(game->history().bets.size(), 1);
    auto& mine = game->history().bets[0];
    EXPECT_EQ(mine.coinWin, 9000);
    ASSERT_EQ(mine.listCuoc.size(), 2);
    EXPECT_EQ(mine.listCuoc[0], (doors::History::Bet{"Lẻ", 10000}));
    table.press("btnHistoryBet");
    advance(1s);
    EXPECT_EQ(table.textOf("compoHistoryBet/lbTotal"), "Tổng: 9.000");
    EXPECT_FALSE(table.shows("compoHistoryBet/nothing"));

    // Without a word about the player there is nothing to show; and a new match ends what goes on, but for
    // its place among the results. Who wants to close the history just then doesn't leave the table.
    start();
    EXPECT_TRUE(game->closeOne());
    EXPECT_FALSE(game->closeOne());
    advance(1s);
    EXPECT_FALSE(table.shows("compoHistoryBet"));
    end("", Doors::TWO_TWO);
    advance(8s);
    EXPECT_FALSE(table.shows("hieuUngThangThua"));
    EXPECT_EQ(table.textOf("compoResult/nChan"), "1");
    end("", Doors::TWO_TWO, 1);
    advance(1s);
    start();
    advance(10s);
    EXPECT_EQ(table.textOf("compoResult/nChan"), "2");
    EXPECT_FALSE(isLit(Doors::CHAN));
}

TEST_F(XocDiaTest, ShowsARunningMatchInPlaceOfWhatWasThere) {
    start();
    bet(other, Doors::LE, 3000);
    Json running =
        Json::parse(R"({"sta": 2, "wbt": 8000, "oid": 2002, "md5r": "h", "lrm": "2,1,4,7", "cil": 5,
        "cs": 50000, "tcub": 30000, "mcb": 10000, "cif": [{"uid": 1001, "cif": [{"cid": 1, "bco": 7000}]},
        {"uid": 2003, "cif": [{"cid": 1, "bco": 1000}, {"cid": 99, "bco": 1000}]}]})");
    for (int i = 0; i < 2; ++i) game->processGameDataForViewer(running);
    advance(2s);
    EXPECT_EQ(on(Doors::LE), "");
    EXPECT_EQ(on(Doors::BON_DO), "8,000");
    EXPECT_EQ(table.textOf("countDownTimer/txtTimeText"), "6");
    EXPECT_EQ(table.textOf("cuoc_-5/lblRateBet"), "50,000");
    EXPECT_EQ(table.textOf("compoResult/nChan") + table.textOf("compoResult/nLe"), "21");
}

// Who deals has no chips to bet with until somebody else does; the doors keep what lies on them.
TEST_F(XocDiaTest, ShowsTheDealerHisTable) {
    start();
    bet(other, Doors::LE, 3000);
    advance(2s);
    for (net::Id dealer : {me, other}) {
        say(14, {{"uid", dealer}});
        EXPECT_EQ(table.shows("ownerContainer"), dealer == me);
        EXPECT_EQ(table.shows("btnPhinh1"), dealer != me);
        EXPECT_EQ(on(Doors::LE), "3,000");
    }
    say(14, {{"uid", me}});
    say(15, {});
    EXPECT_FALSE(table.shows("ownerContainer"));
}

// What he has won may be told, and paid, when the plate has long been open.
TEST_F(XocDiaTest, WhatThePlayerOwnsFollowsOnceHeMayKnow) {
    auto pay = [this](double coins) {
        table.global.Me()->setVariable("c", coins);
        table.global.refreshMyInfo();
        advance(1500ms);
        return table.textOf("mySeat/txtCoin");
    };
    start();
    EXPECT_EQ(pay(240000), "240,000");
    bet(me, Doors::CHAN, 10000);  // which leaves him 1,000
    table.global.refreshMyInfo(); // somebody has come
    advance(2s);
    EXPECT_EQ(table.textOf("mySeat/txtCoin"), "1,000");
    end("", Doors::TWO_TWO);
    EXPECT_EQ(pay(20000), "1,000");
    advance(5s);
    EXPECT_EQ(table.textOf("mySeat/txtCoin"), "20,000");
    EXPECT_FALSE(table.shows("hieuUngThangThua"));
    game->updateInterfaceWhenEndMatchAndGetResultString(Json(), "1001,An,9000,0,5:10000##2#77");
    EXPECT_TRUE(table.shows("hieuUngThangThua/fontG"));
    EXPECT_EQ(pay(30000), "30,000");
}

TEST_F(XocDiaTest, ListsWhoIsThere) {
    table.press("btnOnlineList");
    for (auto key : {"cif", "aru"}) {
        say(1, {{key, {{{"nn", "Lan"}, {"c", 5000}}}}});
        EXPECT_TRUE(table.shows("compoListUserInBoard/mcUserRow")) << key;
        say(1, Json::object());
        EXPECT_FALSE(table.shows("compoListUserInBoard/mcUserRow"));
    }
}

class XocDiaClubTest : public AtDoorClub<XocDiaTable> {
protected:
    XocDiaClubTest() : AtDoorClub(209) {}
};

// The dealer takes all bets in the first match, and sells a door in the second.
TEST_F(XocDiaClubTest, PaysWhatTheClubSays) {
    waitFor("countDownTimer");
    table.press("btnPhinh3");
    for (bool sells : {false, true}) {
        waitFor("countDownTimer");
        for (auto door : {"cuoc_5", "cuoc_6", "cuoc_2"}) table.press(door);
        if (sells) {
            waitFor([&] { return table.shows("cuoc_-5/btnBuy") || table.shows("cuoc_-6/btnBuy"); });
            table.press(table.shows("cuoc_-5") ? "cuoc_-5/btnBuy" : "cuoc_-6/btnBuy");
        }
        expectWholePayout("mySeat/txtCoin");
    }
}

// The club keeps his place for a while, but it would be his turn to deal.
TEST_F(XocDiaClubTest, NobodyDealsFromTheMenu) {
    waitFor(
        [&] { return table.shows("cuoc_-5/btnBuy") || table.shows("cuoc_-6/btnBuy"); }); // the second match
    waitFor([&] { return !table.shows("countDownTimer"); });
    auto board = club.find(me)->table;
    table.host->raise(session::HeaderEvent(session::HeaderEvent::GO_BACK_TO_PHONGCHO));
    advance(15s);
    EXPECT_NE(board->ownerId(), me);
}

// The line is cut in every phase: of a player first, then of the dealer.
TEST_F(XocDiaClubTest, ComesBackInEveryPhase) {
    auto mine = [this] { return table.textOf("cuoc_1/tag/txtCoin"); };
    // The dealer takes all bets in the first match, and sells a door in the second.
    waitFor("countDownTimer");
    club.find(me)->seat = 1; // as some clubs number everybody at the board
    table.press("btnPhinh3");
    table.press("cuoc_1");
    waitFor([&] { return mine() == "10,000"; });
    cutTheLine();
    EXPECT_EQ(mine(), "10,000");
    waitFor("hieuUngXocDia/veil");
    cutTheLine();
    EXPECT_TRUE(table.shows("compoResult/newest"));

    for (bool isDealing : {false, true}) {
        waitFor("countDownTimer");
        if (!isDealing) table.press("cuoc_1");
        waitFor([&] { return table.textOf("hieuUngChu/line") == stage::Clip::caption("dealer-sells"); });
        cutTheLine();
        EXPECT_EQ(table.shows("ownerContainer"), isDealing);
        EXPECT_EQ(mine(), isDealing ? "" : "10,000");

        // While the sold door is open, what has been bought of it comes back too.
        std::string line;
        waitFor([&] { return (line = table.textOf("hieuUngChu/line")).starts_with("Bán cửa"); });
        std::string sold = line == "Bán cửa Chẵn" ? "cuoc_-5" : "cuoc_-6";
        auto bought = [&] { return table.textOf(sold + "/tag/txtCoin"); };
        if (!isDealing) {
            table.press(sold + "/btnBuy");
            waitFor([&] { return bought() == "10,000"; });
        }
        cutTheLine();
        EXPECT_EQ(table.shows("ownerContainer"), isDealing);
        EXPECT_EQ(bought(), isDealing ? "" : "10,000");
        waitFor("hieuUngXocDia/veil");
    }
}

} // namespace
