#include "games/taixiu/tests/TaiXiuTable.h"
#include "kit/AtDoorClub.h"

namespace {

using Json = net::Json;

// At the club's board, where the test then says itself what the server says.
class TaiXiuTest : public LoopTest {
protected:
    static constexpr net::Id me = TaiXiuTable::member;

    TaiXiuTest() {
        club.admit({me, "An", 250000, "geheim"});
        table.launch();
        table.signIn(club.key());
        advance(500ms);
        until([&] { return table.host->isGame(); });
        // From here on the test speaks.
        table.global.isBackingToMenuGame = true;
        table.client.closeSocket(club.key());
    }

    void start() { game->playMove({{"cmd", 2}, {"md5r", "h"}, {"wbt", 15}, {"oid", 2002}}); }
    void bet(net::Id user, int door, double coins) {
        game->playMove({{"cmd", 0}, {"cid", door}, {"uid", user}, {"bco", coins}});
    }
    void end(const std::string& rows) {
        game->updateInterfaceWhenEndMatchAndGetResultString(Json(), rows + "#49,52#4,3,5#77");
        game->playMove({{"cmd", 3}, {"or", "4,3,5"}, {"ek", "k"}, {"md5r", "h"}});
    }
    std::string on(int door) { return table.textOf("cuoc_" + std::to_string(door) + "/txtCoin"); }

    // The running match, as the room numbers it.
    std::string match() const {
        return base::numberText(session::RoomInfo(session::Global::getInstance().joinedRoom()).matchId());
    }
    void dice() { game->playMove({{"cmd", 3}, {"or", "4,3,5"}, {"ek", "k"}, {"md5r", "h"}}); }
    void judge() {
        game->updateInterfaceWhenEndMatchAndGetResultString(Json(), "1001,An,10000,0,49:10000#49,52#4,3,5#" +
                                                                        match());
    }
    void list() { game->playMove({{"cmd", 99}, {"l5rr", {"49,52|4,3,5|" + match()}}}); }
    void pay(double coins) {
        table.global.Me()->setVariable("c", coins);
        game->handleUnknownObject("ruib", {{"userId", me}, {"coin", coins}});
    }
    bool isLit(int door) { return game->betGroup->door(door)->isHit(); }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    TaiXiuTable table{*root};
    club::Hall club{club::gameOf(48)};
    taixiu::TaiXiu* game = table.game;
};

TEST_F(TaiXiuTest, CountsBetsWhenTheirChipsLandAndOnlyInTheirMatch) {
    start();
    bet(me, 49, 10000);
    bet(2003, 49, 5000);
    bet(2003, 99, 5000); // no such door
    EXPECT_EQ(on(49), "");
    advance(2s);
    EXPECT_EQ(on(49), "15,000");
    bet(2003, 49, 1000);
    start();
    advance(2s);
    EXPECT_EQ(on(49), "");

    // What the server sends to somebody who comes back takes the place of what he sees.
    Json running = Json::parse(R"({"wbt": 9, "oid": 2002, "md5r": "h", "uid": 1001, "ab": 7000, "cif": [
        {"uid": 1001, "cif": [{"cid": 1, "bco": 7000}]}, {"uid": 2003, "cif": [{"cid": 1, "bco": 1000}]}]})");
    bet(2003, 1, 3000);
    for (int i = 0; i < 2; ++i) game->processGameDataForViewer(running);
    advance(2s);
    EXPECT_EQ(on(1), "8,000");
    EXPECT_EQ(table.textOf("clockTX/txtTimeText"), "6");
    EXPECT_EQ(table.textOf("goldCuocUsercoinTxt"), "Xu Đặt : 7,000");
}

TEST_F(TaiXiuTest, TheClockGoesOnWhileTheProgramIsPutAside) {
    start();
    EXPECT_EQ(table.textOf("clockTX/txtTimeText"), "14");
    loop.standStill(8s);
    advance(1s);
    EXPECT_EQ(table.textOf("clockTX/txtTimeText"), "5");
    loop.standStill(20s);
    start(); // nobody knows when that was
    EXPECT_FALSE(table.shows("clockTX"));
    advance(31s);
    start();
    EXPECT_TRUE(table.shows("clockTX"));
}

// Names may hold the signs that separate everything else.
TEST_F(TaiXiuTest, ReadsTheResultWhateverPeopleAreCalled) {
    start();
    bet(me, 49, 10000);
    bet(me, 1, 2000);
    for (int i = 0; i < 2; ++i)
        end("2003,b|c,#d,-500,0,48:-500|1001,An|5, 5:1,8000,1000,49:10000@1:-2000|2002,x,y,-7500,0");
    advance(15s);
    auto& history = game->history();
    ASSERT_EQ(history.results.size(), 1);
    EXPECT_EQ(history.results[0].desc, "Tổng 12 - Tài / Chẵn");
    ASSERT_EQ(history.bets.size(), 1);
    EXPECT_EQ(history.bets[0].coinWin, 8000);
    using Bets = std::vector<doors::History::Bet>;
    EXPECT_EQ(history.bets[0].listCuoc, (Bets{{"1", 2000}, {"Tài", 10000}}));
    ASSERT_TRUE(table.shows("hieuUngThangThua/fontG"));
    EXPECT_EQ(table.root->find<stage::BitmapText>("hieuUngThangThua/fontG")->text(), "+9,000");
}

TEST_F(TaiXiuTest, AnOpenHistoryTakesUpWhatEndsMeanwhileAndStaysWhereItIsRead) {
    auto end = [&](int match) {
        game->updateInterfaceWhenEndMatchAndGetResultString(Json(), "1001,An,1000,0,49:1000#49,52#4,3,5#" +
                                                                        std::to_string(match));
    };
    auto placeOf = [&](const std::string& match) {
        return table.host->find("match-" + match)->toStage({}).y;
    };
    start();
    for (int match = 1; match <= 20; ++match) end(match); // ten are listed
    table.press("lichSuCuoc_btn");
    advance(1s);
    float top = placeOf("20");
    end(21);
    EXPECT_EQ(placeOf("21"), top);
    root->movePointer({600, 400});
    root->turnWheel(-1);
    advance(100ms);
    float read = placeOf("15");
    EXPECT_LT(read, 720);
    end(22);
    advance(100ms);
    EXPECT_EQ(placeOf("15"), read);
}

TEST_F(TaiXiuTest, EndsItsShowDownWithTheNextMatch) {
    for (auto next : {9s, 12s}) { // while the house pays, and while the amount rises
        start();
        bet(me, 49, 10000);
        end("1001,An,10000,0,49:10000");
        advance(next);
        start();
        advance(10s);
        EXPECT_FALSE(table.shows("hieuUngThangThua"));
        EXPECT_FALSE(table.shows("maskBoard"));
        EXPECT_EQ(on(49), "");
        EXPECT_TRUE(session::Global::getInstance().isPlaying());
    }
}

TEST_F(TaiXiuTest, ShowsTheKeyWithTheDice) {
    table.global.hashCheck = {true, "MD5 {0}", "Key {0}", ""};
    start();
    end("");
    advance(2900ms);
    EXPECT_EQ(table.textOf("md5TextField/lines"), "MD5 h");
    advance(200ms);
    EXPECT_EQ(table.textOf("md5TextField/lines"), "MD5 h\nKey k");
}

// From a few coins to a hundred billion.
TEST_F(TaiXiuTest, LargeAmountsCanBeRead) {
    start();
    for (int door : {36, 49}) bet(2003, door, 12'345'678);
    bet(2003, 37, 12'345'678'901);
    advance(2s);
    EXPECT_EQ(on(36) + " / " + on(37) + " / " + on(49), "12 tr / 12 tỷ / 12,345,678");

    constexpr double most = 1e11;
    for (int door : {49, 50, 52}) bet(me, door, most);
    end("1001,An,-300000000000,0,49:-100000000000@50:-100000000000@52:-100000000000");
    advance(15s);
    table.press("lichSuCuoc_btn");
    advance(1s);
    auto row = table.host->find<stage::Sprite>("match-77");
    auto won = row->find("coinWin");
    EXPECT_EQ(table.textOf("match-77/coinWin"), "-300,000,000,000");
    EXPECT_LE(won->boundsIn(row).x + won->boundsIn(row).width, row->width());
    int bets = 0;
    for (auto& each : row->children()) {
        if (each->name != "bet") continue;
        ++bets;
        EXPECT_LT(each->boundsIn(row).x + each->boundsIn(row).width, won->boundsIn(row).x);
        EXPECT_GE(each->scaleX, 0.8f); // of letters of 20
    }
    EXPECT_EQ(bets, 3);
}

TEST_F(TaiXiuTest, SaysWhatItWaitsForBesideThePlate) {
    auto phase = table.host->find<stage::Text>("phase");
    auto isClear = [&] {
        auto plate = table.host->find("resultDicesMc/plate")->boundsIn(root);
        constexpr float shadow = 10; // where it is hardly seen
        return phase->x + phase->width() - phase->textWidth() > plate.x + plate.width - shadow;
    };
    EXPECT_TRUE(isClear()) << phase->text();
    start();
    game->playMove({{"cmd", 6}});
    EXPECT_TRUE(isClear()) << phase->text();
}

// Who comes back when the dice have fallen finds them.
TEST_F(TaiXiuTest, ShowsTheResultOfAMatchWhoseEndWasMissed) {
    start();
    bet(me, 49, 10000);
    std::string match = std::to_string(
        static_cast<int>(session::RoomInfo(session::Global::getInstance().joinedRoom()).matchId()));
    game->playMove({{"cmd", 99}, {"l5rr", {"1,48|1,1,2|7", "3,49|4,3,5|" + match}}});
    advance(2s);
    EXPECT_FALSE(table.shows("clockTX"));
    EXPECT_EQ(table.textOf("resultDicesMc/txtReading"), "Tài · Chẵn");
    EXPECT_EQ(game->history().results[0].desc, "Tổng 12 - Tài / Chẵn");
    EXPECT_EQ(on(49), "10,000");

    // The next match has begun before the room has its number.
    start();
    game->playMove({{"cmd", 99}, {"l5rr", {"3,49|4,3,5|" + match}}});
    EXPECT_TRUE(table.shows("clockTX"));
}

// Between the dice and what they mean for everybody.
TEST_F(TaiXiuTest, WhoComesBackBeforeAMatchIsJudgedSeesItsEnd) {
    auto judge = [this](double match) {
        game->updateInterfaceWhenEndMatchAndGetResultString(Json(), "1001,An,10000,0,49:10000#49,52#4,3,5#" +
                                                                        base::numberText(match));
        advance(2s);
    };
    double match = session::RoomInfo(session::Global::getInstance().joinedRoom()).matchId();
    game->clearUI();
    judge(match - 1);
    EXPECT_FALSE(table.shows("resultDicesMc/dice1"));
    judge(match);
    EXPECT_EQ(table.textOf("resultDicesMc/diemTong"), "12 điểm Tài");
    advance(8s);
    EXPECT_TRUE(table.shows("hieuUngThangThua/fontG"));
}

TEST_F(TaiXiuTest, WhatAMatchMeansShowsHoweverLateItIsTold) {
    for (auto late : {6500ms, 12000ms}) {
        start();
        bet(me, 49, 10000);
        dice();
        advance(late);
        EXPECT_FALSE(isLit(49) || table.shows("hieuUngThangThua/fontG"));
        judge();
        advance(6s);
        EXPECT_TRUE(isLit(49) && table.shows("hieuUngThangThua/fontG"));
        // Once is enough.
        game->hieuUngThangThua->reset();
        judge();
        EXPECT_FALSE(table.shows("hieuUngThangThua"));
        pay(late.count());
        advance(2s);
        EXPECT_EQ(table.textOf("coinTxt"), ui::Format::MobileCoinFormat(static_cast<double>(late.count())));
    }
}

// All that tells how the dice fall may come just before them.
TEST_F(TaiXiuTest, TheDiceShowFirst) {
    pay(5000);
    start();
    bet(me, 49, 10000);
    pay(15000);
    judge();
    list();
    for (int i = 0; i < 35; ++i) {
        if (i == 5) dice();
        ASSERT_FALSE(table.shows("resultDicesMc/dice1") || isLit(49));
        ASSERT_EQ(table.textOf("coinTxt"), "5,000");
        advance(100ms);
    }
    advance(4s);
    EXPECT_TRUE(table.shows("resultDicesMc/dice1") && isLit(49));
    EXPECT_EQ(table.textOf("coinTxt"), "15,000");
}

// Some servers tell whoever comes how the table stands, also when nobody can bet.
TEST_F(TaiXiuTest, WhoComesWhenBetsAreClosedIsntInvitedButSeesTheEnd) {
    Json closed = Json::parse(R"({"wbt": 0, "oid": 2002, "md5r": "h", "uid": 1001, "ab": 10000,
        "cif": [{"uid": 1001, "cif": [{"cid": 49, "bco": 10000}]}]})");
    for (bool isListed : {false, true}) {
        game->clearUI();
        if (isListed) list();
        game->processGameDataForViewer(closed);
        EXPECT_EQ(table.textOf("phase"), stage::Clip::caption("next-match-soon"));
        EXPECT_FALSE(table.shows("clockTX") || table.shows("hayDatCuocMC"));
        EXPECT_EQ(on(49), "10,000");
        advance(2s);
        EXPECT_EQ(table.shows("resultDicesMc/dice1"), isListed);
        judge();
        advance(5s);
        if (!isListed) game->processGameDataForViewer(closed); // somebody else has come, and he sees it end
        advance(5s);
        EXPECT_TRUE(isLit(49) && table.shows("resultDicesMc/dice1"));
        EXPECT_TRUE(table.shows("hieuUngThangThua/fontG"));
    }
}

// A key may be longer than the place that is left for it. The page that checks it gets all of it.
TEST_F(TaiXiuTest, LongKeysLeaveTheDiceAndAmountsFree) {
    const std::string key(64, '8');
    table.global.hashCheck = {true, "MD5 : {0}", "Key : {0}", ""};
    double match = session::RoomInfo(session::Global::getInstance().joinedRoom()).matchId();
    start();
    bet(me, 49, 10000);
    game->playMove({{"cmd", 3}, {"or", "4,3,5"}, {"ek", key}, {"md5r", key}});
    game->updateInterfaceWhenEndMatchAndGetResultString(Json(), "1001,An,10000,0,49:10000#49,52#4,3,5#" +
                                                                    base::numberText(match));
    advance(8s);
    auto right = [this](const std::string& name) {
        auto place = table.host->find(name)->boundsIn(root);
        return place.x + place.width;
    };
    EXPECT_LE(right("md5TextField/lines"), table.host->find("resultDicesMc/plate")->boundsIn(root).x);
    EXPECT_EQ(game->history().hashes.at(match).rawKey, key);
    advance(8s);
    table.press("lichSuCuoc_btn");
    advance(1s);
    EXPECT_LE(right("hash-" + base::numberText(match)), table.host->find("coinWin")->boundsIn(root).x);
}

class TaiXiuClubTest : public AtDoorClub<TaiXiuTable> {
protected:
    TaiXiuClubTest() : AtDoorClub(48) {}
};

TEST_F(TaiXiuClubTest, PaysWhatTheClubSays) {
    waitFor("clockTX");
    table.press("btnPhinh3");
    for (auto door : {"cuoc_48", "cuoc_49", "cuoc_1"}) table.press(door);
    expectWholePayout("coinTxt");
}

// Some clubs give everybody at the board a number, as if he had a seat.
TEST_F(TaiXiuClubTest, WhoHasANumberFindsHisBetsAfterABreak) {
    waitFor("clockTX");
    club.find(me)->seat = 1;
    table.press("btnPhinh3");
    table.press("cuoc_49");
    auto mine = [this] { return table.game->betPlace(49)->mine(); };
    waitFor([&] { return mine() > 0; });
    cutTheLine();
    EXPECT_EQ(mine(), 10000);
}

// Without a club, at a table of the house or of a player.
class TaiXiuLocalTest : public LoopTest {
protected:
    static constexpr net::Id me = TaiXiuTable::me, other = 222222;

    void sitDown(const std::string& room, double coins) {
        table.launch();
        net::VeskClient::isConnectLocal = true;
        Json board = TaiXiuTable::read("config/localboard.json");
        board["roomdata"]["r"][1] = room;
        for (auto& each : others) board["roomdata"]["ul"].push_back(each);
        table.host->setWebConfig({{"userId", me}, {"gameId", 48}, {"board", board}, {"coin", coins}});
    }
    void start(net::Id dealer) {
        table.game->playMove({{"cmd", 2}, {"md5r", "h"}, {"wbt", 15}, {"oid", dealer}});
    }
    std::string notice() const { return table.textOf("CompoNotify/txt_Notify"); }

    stage::Ref<stage::Stage> root = stage::make<stage::Stage>();
    TaiXiuTable table{*root};
    std::vector<Json> others; // besides those who are always there
};

TEST_F(TaiXiuLocalTest, WhoeverBecomesTheDealerIsToldOnceAndBearsTheSign) {
    sitDown("Own_4", 5000);
    auto& game = *table.game;
    start(other);
    EXPECT_FALSE(table.shows("goldUser/dealer"));
    table.global.setPlaying(false);
    game.updateBoardOwner(other, me);
    EXPECT_EQ(notice(), stage::Clip::caption("you-deal-now"));
    table.press("CompoNotify/btnOK");
    for (int i = 0; i < 2; ++i) start(me);
    EXPECT_EQ(notice(), "");
    EXPECT_TRUE(table.shows("goldUser/dealer"));
    start(other);
    EXPECT_FALSE(table.shows("goldUser/dealer"));
    start(me); // again
    EXPECT_EQ(notice(), stage::Clip::caption("you-deal-now"));
}

TEST_F(TaiXiuLocalTest, EverybodySeesWhoDealsAmongRicherPeople) {
    constexpr net::Id poorest = 900000;
    for (net::Id id = poorest; id < poorest + 8; ++id) {
        others.push_back({id, "Ly", 0, -1, {{"c", 3, 200000 + id}}});
    }
    sitDown("Own_4", 5000);
    EXPECT_FALSE(table.game->avatarUserLayer->of(poorest));
    for (int match = 0; match < 2; ++match) {
        start(poorest);
        EXPECT_TRUE(table.shows("player-5/dealer"));
        EXPECT_TRUE(table.game->avatarUserLayer->of(poorest));
        EXPECT_TRUE(table.game->avatarUserLayer->of(poorest + 7));
    }
    start(me);
    EXPECT_FALSE(table.game->avatarUserLayer->of(poorest));
}

TEST_F(TaiXiuLocalTest, WhoHasLostHisLastCoinsReadsThatTheyAreMissing) {
    sitDown("Default_4", 5000);
    start(0);
    table.global.Me()->setVariable("c", 0);
    table.press("cuoc_49");
    EXPECT_EQ(notice(), "Bạn không còn tiền để đặt cược");
    table.game->playMove({{"cmd", 3}, {"or", "4,3,5"}, {"ek", "k"}, {"md5r", "h"}});
    table.game->updateInterfaceWhenEndMatchAndGetResultString(Json(),
                                                              "111111,An,-5000,0,48:-5000#49,52#4,3,5#77");
    for (int i = 0; i < 200 && !table.shows("hieuUngThangThua"); ++i) advance(100ms);
    ASSERT_TRUE(table.shows("hieuUngThangThua"));
    EXPECT_FALSE(table.shows("missingCoins"));
    advance(3s);
    EXPECT_EQ(table.textOf("missingCoins/txt_Notify"), table.global.configured("RequrireNapGold"));
}

TEST_F(TaiXiuLocalTest, ATapThatClosesTheMenuBetsNothing) {
    sitDown("Default_4", 0);
    start(0);
    table.press("btnMenu");
    auto door = table.game->betGroup->door(49)->boundsIn(root);
    stage::Point middle{door.x + door.width / 2, door.y + door.height / 2};
    for (bool isOpen : {true, false}) {
        EXPECT_EQ(table.shows("menu_mc"), isOpen);
        root->pressPointer(middle);
        root->releasePointer(middle);
        EXPECT_EQ(notice(), isOpen ? "" : "Bạn không còn tiền để đặt cược");
        advance(1s);
    }
}

// The club answers a bet that doesn't count with the bets of the match.
TEST_F(LoopTest, TellsThePlayerWhyHisBetDoesntCount) {
    constexpr net::Id me = TaiXiuTable::me, other = 222222;
    struct {
        const char* table;
        double coins, left; // when he chose how much to bet, and afterwards
        net::Id dealer;
        const char* notice;
    } cases[]{{"Default_4", 5000, 0, other, "Bạn không còn tiền để đặt cược"},
              {"Default_4", 5000, 4000, other, "Bạn không còn tiền để đặt cược"},
              {"Default_4", 5000, 5000, other, ""},
              {"Own_4", 5000, 4000, me, "Bạn là nhà cái, không thể đặt cược!"},
              {"Own_4", 5000, 5000, other, "Nhà cái đã thoát ra, vui lòng đặt ván sau!"}};
    for (auto& each : cases) {
        auto root = stage::make<stage::Stage>();
        TaiXiuTable table{*root};
        table.launch();
        net::VeskClient::isConnectLocal = true;
        Json board = TaiXiuTable::read("config/localboard.json");
        board["roomdata"]["r"][1] = each.table;
        table.host->setWebConfig({{"userId", me}, {"gameId", 48}, {"board", board}, {"coin", each.coins}});
        table.game->playMove({{"cmd", 2}, {"md5r", "h"}, {"wbt", 15}, {"oid", each.dealer}});
        table.press("btnPhinhMax");
        table.global.Me()->setVariable("c", each.left);
        table.game->playMove({{"cmd", 1}});
        EXPECT_EQ(table.textOf("CompoNotify/txt_Notify"), each.notice);
    }
}

} // namespace
