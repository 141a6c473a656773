#include "Start.h"
#include "base/Text.h"
#include "menu/rewards/CompoUserMission.h"
#include "menu/rewards/LevelRatio.h"
#include "menu/rewards/MissionItem.h"
#include "session/VariableKeys.h"
#include "stage/BitmapText.h"
#include "ui/Format.h"
#include <future>
#include <nlohmann/json.hpp>

namespace {

// Somebody whom the club gives something.
class RewardsTest : public StartTest {
protected:
    void enter(bool isGreeted) {
        arrive(isGreeted);
        settle();
    }
    // While some answers are still to come.
    void arrive(bool isGreeted) {
        // New points may be known before the wheel, which then waits for its turn.
        if (!hasNewPoints) answer("EventLobby", club::Portal::no(""));
        portal.gives = isGreeted;
        storeSignIn("matkhau");
        startAtPortal();
        until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
    }
    // What the club answers to one request from now on.
    void answer(const char* api, base::Json reply) {
        portal.serve(api, [reply](auto&) { return reply; });
    }
    // The same, once `go` is set.
    void answerLate(const char* api, base::Json reply, std::promise<void>& go) {
        portal.serve(api, [reply, end = go.get_future().share()](auto&) {
            end.wait();
            return reply;
        });
    }
    menu::MenuGame* menu() { return screen->find<menu::MenuGame>("menuGame"); }
    double coin() { return root->account().loginInfo->coin; }
    std::string textOf(const char* name) {
        auto text = screen->find<stage::Text>(name);
        return text ? text->text() : "";
    }
    bool canPress(const char* name) {
        auto node = screen->find(name);
        return node && node->isShown() && node->touchable;
    }
    // The device stands in a country where the next day is that far away.
    void bringMidnight(std::chrono::seconds left) {
        auto west = (std::time(nullptr) + left.count()) % 86400; // of Greenwich
        std::string zone = "HERE";
        for (int unit : {3600, 60, 1}) zone += std::to_string(west / unit % (unit == 3600 ? 24 : 60)) + ":";
        zone.pop_back();
        setenv("TZ", zone.c_str(), 1);
    }
    const base::Json offer =
        club::Portal::result({{"Bonus", base::Json::object()}, {"UserBonus", base::Json::object()}});
    bool hasNewPoints = false; // of a VIP, which the club tells
    base::Json won(int segment) {
        return club::Portal::result({{"RotationID", segment}, {"Total", 1000000}, {"Coin", 1250000}});
    }
};

TEST_F(RewardsTest, TheWheelIsTurnedOnceAndItsCoinsAreCounted) {
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    advance(1s);
    press("btnSpin");
    until([&] { return coin() > 250000; });
    EXPECT_EQ(coins(), "250,000"); // until it rests
    advance(5s);
    EXPECT_FALSE(canPress("btnCollect"));
    advance(3s);
    EXPECT_EQ(base::toNumber(ui::Format::removeDot(coins())), coin());
    press("btnCollect");
    advance(3s); // from nothing
    EXPECT_LT(base::toNumber(ui::Format::removeDot(coins())), coin());
    advance(3s);
    EXPECT_EQ(base::toNumber(ui::Format::removeDot(coins())), coin());
    EXPECT_FALSE(shows("compoDailyBonus"));

    startAtPortal();
    until([&] { return shows("menuGame"); });
    advance(5s);
    EXPECT_FALSE(shows("compoDailyBonus"));
}

TEST_F(RewardsTest, NewPointsComeUpAfterSigningIn) {
    base::Json event{
        {"VipPoint", 20}, {"CurrentVipPoint", 270}, {"CurrentVip", {{"Vip", 1}, {"VipPoint", 0}}}};
    answer("EventLobby", club::Portal::result(base::Json::array({event})));
    hasNewPoints = true;
    arrive(true);
    until([&] { return shows("compoDailyBonus"); });
    settle();
    advance(10s);
    EXPECT_FALSE(shows("compoVipPointUp")); // one after the other
    back();
    until([&] { return shows("compoVipPointUp/btnClose"); });
    EXPECT_EQ(textOf("compoVipPointUp/lbVipPoint"), "Bạn nhận được 20 VP");
}

TEST_F(RewardsTest, ABalanceMayHaveMarksBetweenTheThousands) {
    enter(false);
    for (auto [written, meant] : {std::pair("345.000", 345000), {"1,250,000", 1250000}, {"75000.0", 75000}}) {
        answer("chuyengold_getmaxgold", club::Portal::row({{"currentgold", written}}));
        root->checkRefeshGoldInfo();
        settle();
        EXPECT_EQ(coin(), meant) << written;
    }
    answer("chuyengold_getmaxgold", club::Portal::row({{"uid", 1001}})); // a 0 may be left out
    root->checkRefeshGoldInfo();
    settle();
    EXPECT_EQ(coin(), 0);
}

TEST_F(RewardsTest, AnOldBalanceThatComesLateChangesNothing) {
    std::promise<void> go;
    portal.beforeAnswer = [end = go.get_future().share()](auto& asked) {
        if (asked.body.find("apiName=GetUserBaseInfo&") != asked.body.npos) end.wait();
    };
    arrive(false);
    for (auto api : {"GetUserBaseInfo", "chuyengold_getmaxgold"})
        until([&] { return std::ranges::count(portal.calls(), api) == 1; });
    portal.setCoin(1001, 300000);
    root->checkRefeshGoldInfo();
    until([&] { return coin() == 300000; });
    go.set_value();
    settle();
    EXPECT_EQ(coin(), 300000);
}

TEST_F(RewardsTest, ABalanceFromBeforeAMissionDoesNotTakeItsCoinsAway) {
    enter(false);
    press("BtnQuest");
    advance(1s);
    until([&] { return shows("mission_0"); });
    std::promise<void> go;
    std::atomic<bool> isHeld = false;
    portal.beforeAnswer = [&, end = go.get_future().share()](auto& asked) {
        if (asked.body.find("chuyengold_getmaxgold") == asked.body.npos || isHeld.exchange(true)) return;
        end.wait();
    };
    root->checkRefeshGoldInfo();
    until([&] { return isHeld.load(); });
    press("mission_0/btnReceive");
    until([&] { return coins() == "270,000"; });
    go.set_value();
    settle();
    EXPECT_EQ(coins(), "270,000");
    EXPECT_EQ(shell::InfoStoredOnClientManager::getInfoLoginByEmailAndPass()->coin, 270000);
}

TEST_F(RewardsTest, WhoeverComesBackFromAPageOfTheWebOrFromOutsideFindsWhatHeBoughtThere) {
    enter(false);
    menu()->showBangHoiWeb(portal.web.address("/top-up"));
    advance(1s);
    portal.setCoin(1001, 300000);
    while (root->pages().top()) back(); // a notice may lie over it
    until([&] { return coins() == "300,000"; });
    portal.setCoin(1001, 400000);
    root->setActive(false);
    root->setActive(true);
    until([&] { return coins() == "400,000"; });
}

TEST_F(RewardsTest, WithoutAServerTheMenuSaysWhatTheTableSaidLast) {
    enter(false);
    root->slideToTable();
    advance(1s);
    auto me = base::make<net::User>(1001, "an");
    me->setVariable(session::VariableKeys::COIN, 180000);
    net::VeskClient::getInstance().setME(me);
    portal.web.put("/mobile/api", {.status = 500});
    auto leave = [&] {
        screen->find("gameLoader")->raise(session::CustomEvent(session::CustomEvent::REMOVE_GAME));
        advance(1s);
        settle();
    };
    leave();
    EXPECT_EQ(coins(), "180,000");
    // A table that was never reached says nothing.
    root->account().loginInfo->coin = 500000;
    root->slideToTable();
    advance(1s);
    leave();
    EXPECT_EQ(coins(), "500,000");
}

TEST_F(RewardsTest, TheWholeVipBonusTakesATap) {
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    advance(1s);
    auto box = screen->find("compoDailyBonus/btnInfo")->boundsIn(screen);
    for (bool isOpen : {true, false}) {
        stage::Point corner{box.x + 15, box.y + box.height - 15};
        screen->pressPointer(corner);
        screen->releasePointer(corner);
        EXPECT_EQ(shows("vipBonusInfo"), isOpen);
    }
    EXPECT_GT(box.width, 200);
    // A tap beside it folds it, and so does the back key.
    press("btnInfo");
    press("btnSpin");
    EXPECT_FALSE(shows("vipBonusInfo"));
    press("btnInfo");
    back();
    EXPECT_FALSE(shows("vipBonusInfo"));
    EXPECT_TRUE(shows("compoDailyBonus"));
}

TEST_F(RewardsTest, WhatIsKnownBeforeTheWheelWaitsForIt) {
    std::promise<void> go;
    answerLate("GetInfoOfUserBonusDailyDay", offer, go);
    arrive(true);
    bool isShown = false;
    root->popUpController().pushPopup(menu::PopupController::VIP_POINTS,
                                      {root.get(), [&] { isShown = true; }});
    advance(5s);
    EXPECT_FALSE(isShown);
    go.set_value();
    until([&] { return shows("compoDailyBonus"); });
    screen->pressKey("Escape"); // meant for what lay there before
    EXPECT_TRUE(shows("compoDailyBonus"));
    EXPECT_FALSE(isShown);
    back();
    until([&] { return isShown; });
}

TEST_F(RewardsTest, TheWheelStillComesInAnotherLanguage) {
    for (bool isLate : {false, true}) {
        std::promise<void> go;
        answerLate("GetInfoOfUserBonusDailyDay", offer, go);
        arrive(true);
        menu()->showChangeLanguage();
        advance(1s);
        if (!isLate) {
            go.set_value();
            settle();
        }
        chooseLanguage("en");
        if (isLate) go.set_value(); // while the splash stands
        untilInMenu("compoDailyBonus");
    }
}

TEST_F(RewardsTest, NewPointsStillComeInAnotherLanguage) {
    answer("EventLobby", club::Portal::no(""));
    hasNewPoints = true;
    for (bool isLate : {false, true}) {
        std::promise<void> go;
        std::atomic<int> asked = 0;
        portal.serve("EventLobby", [&, end = go.get_future().share()](auto&) {
            if (asked++) return club::Portal::no(""); // they are told of once
            end.wait();
            return club::Portal::result(base::Json::array({{{"VipPoint", 20}}}));
        });
        arrive(false);
        menu()->showChangeLanguage();
        until([&] { return asked == 1; });
        if (!isLate) {
            go.set_value();
            settle();
            advance(1s);
        }
        EXPECT_FALSE(shows("compoVipPointUp"));
        chooseLanguage("en");
        if (isLate) go.set_value(); // while the splash stands
        untilInMenu("compoVipPointUp");
        settle(); // or what is still asked counts as the next start's
    }
}

TEST_F(RewardsTest, TheWheelWaitsForWhoeverIsAtATable) {
    std::promise<void> go;
    answerLate("GetInfoOfUserBonusDailyDay", offer, go);
    arrive(true);
    root->slideToTable();
    advance(1s);
    go.set_value();
    settle();
    advance(1s);
    EXPECT_FALSE(shows("compoDailyBonus"));
    root->slideToMenu();
    advance(1s);
    EXPECT_TRUE(shows("compoDailyBonus"));
}

// Whoever leaves the program open over midnight has one, too, but never over a table or another page.
TEST_F(RewardsTest, EachDayHasAWheelOfItsOwn) {
    using Act = std::function<void()>;
    auto nothing = [] {};
    for (auto& [leave, comeBack] :
         {std::pair<Act, Act>{nothing, nothing},
          {[&] { root->slideToTable(); }, [&] { root->slideToMenu(); }},
          {[&] { menu()->showMenuFunction(static_cast<int>(shell::Action::XEP_HANG)); }, [&] { back(); }}}) {
        bringMidnight(10min);
        answer("GetInfoOfUserBonusDailyDay", offer);
        enter(false);
        until([&] { return shows("compoDailyBonus"); });
        back();
        leave();
        advance(5min);
        settle();
        EXPECT_FALSE(shows("compoDailyBonus")); // one a day
        advance(15min);                         // not all players ask at once
        settle();
        comeBack();
        advance(1s);
        until([&] { return shows("compoDailyBonus"); });
    }
    unsetenv("TZ");
}

// The club's day may begin a moment after his, or some hours.
TEST_F(RewardsTest, WhoeverHasNoWheelYetMayHaveOneLater) {
    answer("GetInfoOfUserBonusDailyDay", club::Portal::no(""));
    enter(false);
    answer("GetInfoOfUserBonusDailyDay", offer);
    advance(59min);
    settle();
    EXPECT_FALSE(shows("compoDailyBonus"));
    advance(1min);
    until([&] { return shows("compoDailyBonus"); });
}

TEST_F(RewardsTest, WhatGotLostWhenHeArrivedShowsAllTheSame) {
    portal.promotes = true;
    for (auto api :
         {"GetUserBaseInfo", "VipInfoUser", "GetInfoOfUserBonusDailyDay", "GetEventBannerInfo",
          "GetBannerPromotion", "Jackpot2GetAllTop", "EventBoxTop", "loadBroadcast", "notreadmess"})
        portal.lose(api);
    arrive(true);
    auto untilShown = [&](const char* name) {
        until([&] {
            advance(100ms);
            return shows(name);
        });
    };
    for (auto popup : {"compoDailyBonus", "CompoBigBannerPromotion"}) {
        untilShown(popup);
        back();
    }
    for (auto part :
         {"EventHighLight_0/picture", "WinJackpotItem", "XepHangItem", "broadcast", "mailbox/unread"})
        untilShown(part);
    EXPECT_NE(textOf("VipInfoPanel/txtName"), ""); // each visit brings him points
}

// New VIP points are told once: that answer can't be had again, but a question that never arrived can.
TEST_F(RewardsTest, PointsOfAQuestionThatNeverArrivedStillComeUp) {
    hasNewPoints = true;
    portal.accounts[0].toldPoints = 0;
    portal.miss("EventLobby");
    arrive(false);
    until([&] {
        advance(100ms);
        return shows("compoVipPointUp");
    });
}

TEST_F(RewardsTest, AClubThatIsDownIsLeftInPeace) {
    enter(false);
    portal.web.put("/mobile/api", {.status = 500});
    root->slideToTable();
    advance(1s);
    root->slideToMenu();
    auto wait = [&](int minutes) {
        auto before = portal.web.asked().size();
        for (int i = 0; i < 6 * minutes; ++i) {
            advance(10s);
            settle();
        }
        return portal.web.asked().size() - before;
    };
    wait(10);
    EXPECT_LT(wait(10), 50u);
}

TEST_F(RewardsTest, WhatAClubNeverAnswersIsAskedSeldomHoweverMuchElseItAnswers) {
    for (int i = 0; i < 1000; ++i) portal.lose("EventBoxTop");
    enter(false);
    auto asked = [&] { return std::ranges::count(portal.calls(), "EventBoxTop"); };
    auto play = [&](int minutes) {
        auto before = asked();
        for (int i = 0; i < 6 * minutes; ++i) {
            root->checkRefeshGoldInfo();
            advance(10s);
            settle();
        }
        return asked() - before;
    };
    play(10);
    EXPECT_LT(play(10), 20);
    EXPECT_GT(play(10), 0);
}

TEST_F(RewardsTest, NobodyAsksForWhoHasGone) {
    portal.lose("GetEventBannerInfo");
    enter(false);
    root->logOut();
    advance(60s);
    settle();
    EXPECT_EQ(std::ranges::count(portal.calls(), "GetEventBannerInfo"), 1);
}

TEST_F(RewardsTest, ARewardWithoutABalanceCountsToo) {
    portal.serve("BonusDailyDay", [](auto& call) {
        call.account->coin = 1250000;
        return club::Portal::result({{"RotationID", 5}, {"Total", 1000000}});
    });
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    press("btnSpin");
    until([&] { return coin() == 1250000; });
}

TEST_F(RewardsTest, WhoeverLeavesTheWheelEarlyHasHisCoins) {
    answer("BonusDailyDay", won(5));
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    press("btnSpin");
    until([&] { return coin() == 1250000; });
    auto wheel = screen->find("circleWheel/wheel");
    advance(1s);
    screen->pressKey("Escape");
    EXPECT_EQ(coins(), "1,250,000");
    float rested = wheel->rotation;
    advance(1s);
    EXPECT_EQ(wheel->rotation, rested);
    EXPECT_FALSE(shows("compoDailyBonus"));
}

TEST_F(RewardsTest, TheWheelRestsAtItsSegmentAndAnUnknownOneNeedsNoTurn) {
    for (auto [segment, angle] : {std::pair(1, 12.5f), {5, 282.5f}, {99, 0.0f}}) {
        answer("BonusDailyDay", won(segment));
        enter(true);
        until([&] { return shows("compoDailyBonus"); });
        press("btnSpin");
        until([&] { return coin() == 1250000; });
        advance(segment == 99 ? 3s : 8s);
        EXPECT_FLOAT_EQ(screen->find("circleWheel/wheel")->rotation, angle);
        EXPECT_EQ(screen->find<stage::BitmapText>("compoDailyBonus/Total")->text(), "1,000,000");
        EXPECT_TRUE(canPress("btnCollect"));
    }
}

TEST_F(RewardsTest, ASpinThatIsRefusedOrNeverAnsweredLeadsOn) {
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    portal.web.put("/mobile/api", {.status = 500});
    press("btnSpin");
    until([&] { return shows("_compoNotify"); });
    back();
    EXPECT_TRUE(canPress("btnSpin"));

    portal.web.put("/mobile/api", {R"({"Result": 0, "Message": "Hết lượt", "Data": null})"});
    press("btnSpin");
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(textOf("txt_Notify"), "Hết lượt");
    EXPECT_TRUE(shows("compoDailyBonus"));
    back();
    EXPECT_FALSE(shows("compoDailyBonus"));
}

TEST_F(RewardsTest, ASpinWithoutAnAnswerCanBeTriedAgainAndALateAnswerCounts) {
    std::promise<void> go;
    answer("chuyengold_getmaxgold", club::Portal::refusal("")); // only the wheel tells the balance
    answerLate("BonusDailyDay", won(5), go);
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    press("btnSpin");
    advance(14s);
    EXPECT_FALSE(shows("_compoNotify"));
    advance(2s);
    EXPECT_TRUE(shows("_compoNotify"));
    EXPECT_TRUE(canPress("btnSpin"));
    go.set_value();
    until([&] { return coin() == 1250000; });
    EXPECT_FALSE(canPress("btnSpin")); // it turns
}

TEST_F(RewardsTest, AMissionIsReceivedStageAfterStage) {
    enter(false);
    press("BtnQuest");
    advance(1s);
    until([&] { return shows("mission_0"); });
    EXPECT_EQ(textOf("mission_0/lbProgress"), "10/10");
    press("mission_0/btnReceive");
    until([&] { return textOf("mission_0/lbProgress") == "20/20"; });
    EXPECT_EQ(textOf("mission_0/lbCoin"), "50,000");
    EXPECT_EQ(coins(), "270,000");
    press("mission_0/btnReceive");
    until([&] { return textOf("mission_0/lbProgress") == "24/50"; });
    EXPECT_FALSE(shows("mission_0/btnReceive"));

    // Another game's are its own, also when its answer is no good.
    auto choose = [&](int game) {
        auto games = screen->find("panelGameInfo/GameItemMC")->parent();
        games->children()[game]->raise(stage::PointerEvent(stage::Pointer::click, {}));
        EXPECT_FALSE(shows("mission_0"));
    };
    choose(1);
    until([&] { return textOf("mission_0/lbTitle") == "Ù"; });
    press("mission_0/btnReceive");
    until([&] { return coins() == "360,000"; });
    EXPECT_FALSE(canPress("mission_0/btnReceive"));
    answer("EventAchievementUserInfoFillter", club::Portal::no(""));
    choose(0);
    until([&] { return !screen->find<menu::CompoUserMission>("compoUserMission")->isLoading; });
    EXPECT_FALSE(shows("mission_0"));
}

TEST_F(RewardsTest, WhenAnAnswerGetsLostBalanceAndMissionsAreAskedForAnew) {
    enter(true);
    until([&] { return shows("compoDailyBonus"); });
    advance(1s);
    portal.lose("BonusDailyDay");
    press("btnSpin");
    until([&] { return coin() > 250000; });
    EXPECT_EQ(coin(), portal.accountsNow()[0].coin);
    back();
    back();

    portal.lose("EventAchievementReceive");
    press("BtnQuest");
    advance(1s);
    until([&] { return shows("mission_0"); });
    double before = coin();
    press("mission_0/btnReceive");
    until([&] { return textOf("mission_0/lbProgress") == "20/20" && coin() == before + 20000; });
}

TEST_F(RewardsTest, WhatCouldNotBeReceivedCanBeTriedAgain) {
    enter(false);
    press("BtnQuest");
    advance(1s);
    until([&] { return shows("mission_0"); });
    portal.web.put("/mobile/api", {.status = 500});
    press("mission_0/btnReceive");
    EXPECT_FALSE(canPress("mission_0/btnReceive"));
    until([&] { return canPress("mission_0/btnReceive"); });
}

TEST_F(RewardsTest, BarsOfLevelsAreFilledByTheShareOfTheWay) {
    struct Case {
        double points, from, to, full;
        float wide;
    };
    for (auto& [points, from, to, full, wide] : {Case{250, 0, 1000, 170, 43},
                                                 {150, 100, 500, 315, 41},
                                                 {50, 100, 500, 315, 1},
                                                 {900, 100, 500, 315, 315},
                                                 {3, 5, 5, 170, 170}})
        EXPECT_EQ(menu::levelRatio(points, from, to, full), wide);
}

TEST_F(RewardsTest, ANewLevelShowsItsAwardsAndTheBackKeyEndsTheShow) {
    enter(false);
    until([&] { return std::ranges::count(portal.calls(), "EventLobby") == 1; });
    advance(1s);
    base::Json event = {{"VipPoint", 20},
                        {"CurrentVipPoint", 5010},
                        {"CurrentVip", {{"Vip", 1}, {"VipName", "Bạc"}, {"VipPoint", 500}}},
                        {"NewLevelVip", {{"Vip", 2}, {"VipName", "Vàng"}, {"VipPoint", 5000}}},
                        {"NextVip", {{"Vip", 3}, {"VipName", "Ruby"}, {"VipPoint", 20000}}},
                        {"Award", {{{"Title", "Xu"}, {"Value", "50,000"}}}}};
    auto tell = [&] {
        answer("EventLobby", club::Portal::result(base::Json::array({event})));
        root->slideToTable();
        advance(1s);
        root->slideToMenu();
        advance(1s);
        until([&] { return shows("compoVipPointUp"); });
    };
    tell();
    advance(1s);
    screen->pressKey("Escape"); // while the bar fills
    advance(2s);
    EXPECT_FALSE(shows("compoVipPointUp"));
    tell();
    advance(6s);
    EXPECT_TRUE(shows("GiftBonus"));
    EXPECT_EQ(textOf("compoVipPointUp/lbNeedMore"), "Cần thêm 14,990 VP");
    press("compoVipPointUp/btnReceive");
    EXPECT_TRUE(shows("coinEffect"));
    advance(3s);
    event.erase("NewLevelVip");
    event.erase("NextVip");
    tell();
    EXPECT_TRUE(shows("compoVipPointUp/btnClose"));
    EXPECT_EQ(textOf("compoVipPointUp/lbNeedMore"), "");
}

TEST_F(RewardsTest, LevelsThatArriveLateFillThePagesThatShowThem) {
    std::promise<void> go;
    portal.beforeAnswer = [end = go.get_future().share()](auto& asked) {
        if (asked.body.find("VipInfoUser") != asked.body.npos) end.wait();
    };
    arrive(false);
    press("VipInfoPanel");
    advance(1s);
    EXPECT_FALSE(shows("compoVipInfo/panel"));
    EXPECT_TRUE(shows("compoVipInfo/spinner"));
    root->showMyProfile();
    advance(1s);
    go.set_value();
    until([&] { return shows("compoVipInfo/panel"); });
    EXPECT_FALSE(shows("compoVipInfo/spinner"));
    EXPECT_EQ(textOf("compoMyProfile/lbVipInfo"), "BẠC");
    EXPECT_EQ(textOf("compoVipInfo/lbUserVipPoint"), "810/5000");
}

TEST_F(RewardsTest, AMissionsNameStandsAboveItsBarHoweverLongItIs) {
    start();
    for (std::string word : {"Thắng ", "ឈ្នះការប្រកួត "}) {
        std::string name;
        for (int words : {1, 4, 16, 40}) {
            while (std::ranges::count(name, ' ') < words) name += word;
            auto item = screen->addNew<menu::MissionItem>("mission", base::Json{{"Name", name}}, false);
            auto title = item->find("lbTitle")->boundsIn(item);
            EXPECT_GE(title.y, 0) << name;
            EXPECT_LE(title.y + title.height, 54) << name;
        }
    }
}

TEST_F(RewardsTest, EachRankingIsAskedForOnceAndANameLeadsToItsProfile) {
    enter(false);
    menu()->showMenuFunction(static_cast<int>(shell::Action::XEP_HANG));
    advance(1s);
    until([&] { return shows("userDaiGia_2002"); });
    press("btnCaoThu");
    until([&] { return shows("tabCaoThu/lbUser"); });
    auto asked = portal.calls().size();
    press("btnDaiGia");
    press("btnCaoThu");
    press("btnDaiGia");
    EXPECT_EQ(portal.calls().size(), asked);
    press("userDaiGia_2002");
    until([&] { return shows("popupUserInfo"); });
}

TEST_F(RewardsTest, WhatCannotBeLoadedIsToldAtOnce) {
    enter(false);
    portal.web.put("/mobile/api", {.status = 500});
    for (auto open : {shell::Action::XEP_HANG, shell::Action::SU_KIEN}) {
        menu()->showMenuFunction(static_cast<int>(open));
        advance(1s);
        until([&] { return shows("_compoNotify"); });
        EXPECT_EQ(textOf("txt_Notify"), shell::TextContentConstants::CANNOT_LOAD_WS);
        back();
        back();
    }
}

TEST_F(RewardsTest, APageThatStaysEmptySaysWhyAndTriesAgain) {
    enter(false);
    auto& levels = root->account().listVipInfo;
    struct Case {
        const char *button, *api, *page, *content;
    };
    for (auto& [button, api, page, content] :
         {Case{"BtnFriends", "getListFriend", "screenFriends", "listFriends/lbNickName"},
          {"mailbox", "messages", "compoThongBao", "list/lbUserName"},
          {"BtnQuest", "EventAchievementSummary", "compoUserMission", "mission_0"},
          {"BtnQuest", "EventAchievementUserInfoFillter", "compoUserMission", "mission_0"},
          {"XepHangPanel", "EventBoxTop", "compoEvent", "TableRankingMC_0"},
          {"VipInfoPanel", "VipInfoUser", "compoVipInfo", "panel"}}) {
        levels = base::Json::array();
        std::string again = page + std::string("/btnTryAgain"), shown = page + std::string("/") + content;
        portal.lose(api);
        portal.refuse(api);
        press(button);
        advance(1s);
        for (bool isLost : {false, true}) {
            until([&] { return shows(again.c_str()); });
            EXPECT_FALSE(shows(shown.c_str())) << api << isLost;
            if (shows("_compoNotify")) back();
            press(again.c_str());
        }
        until([&] {
            advance(10ms);
            return shows(shown.c_str());
        });
        EXPECT_FALSE(shows(again.c_str())) << api;
        root->pages().putAway();
    }
}

TEST_F(RewardsTest, AClubWithoutMissionsSaysSo) {
    enter(false);
    for (auto api : {"EventAchievementUserInfoFillter", "EventAchievementSummary"}) {
        answer(api, club::Portal::result(base::Json::array()));
        press("BtnQuest");
        advance(1s);
        until([&] { return shows("compoUserMission/note/text"); });
        EXPECT_EQ(textOf("compoUserMission/note/text"), "Hiện chưa có nhiệm vụ nào");
        EXPECT_FALSE(shows("compoUserMission/btnTryAgain"));
        root->pages().putAway();
    }
}

TEST_F(RewardsTest, AClubWhoseEventsAreAllOverSaysSo) {
    answer("EventBoxTop", club::Portal::result({{{"Title", "A"}}}));
    enter(false);
    press("XepHangPanel");
    advance(1s);
    until([&] { return shows("compoEvent/note/text"); });
    press("yesterdayColumn");
    EXPECT_TRUE(shows("EventItemMC_0"));
    EXPECT_FALSE(shows("compoEvent/note/text"));
}

TEST_F(RewardsTest, AnAnswerForAnotherRankingIsDropped) {
    std::promise<void> richest, best;
    answerLate("getTopDaiGia", club::Portal::row({{"uid", 2002}, {"nickname", "Mai"}, {"gold", 1}}), richest);
    base::Json game{{"gamename", "A"}, {"list", {{{"nickname", "An"}, {"gold", 1}}}}};
    answerLate("topuserbygame", club::Portal::row(game), best);
    enter(false);
    menu()->showMenuFunction(static_cast<int>(shell::Action::XEP_HANG));
    advance(1s);
    press("btnCaoThu");
    richest.set_value();
    bool later = false; // an answer that was sent after that one
    auto call = http.send({.address = portal.web.address()}, {root.get(), [&] { later = true; }});
    until([&] { return later; });
    EXPECT_TRUE(screen->find<ui::Popup>("compoLeaderBoard")->isLoading);
    best.set_value();
    until([&] { return shows("tabCaoThu/lbUser"); });
    press("btnDaiGia");
    until([&] { return shows("userDaiGia_2002"); });
}

TEST_F(RewardsTest, OnesOwnPlaceInAnEventStandsAtItsFootAlone) {
    base::Json players = base::Json::array();
    for (int id = 997; id < 1007; ++id)
        players.push_back(
            {{"UserId", id}, {"DisplayName", "Người chơi " + std::to_string(id)}, {"Level", 1}});
    answer("EventBoxTop",
           club::Portal::result({{{"Title", "A"}, {"IsActive", true}, {"Data", players}}, {{"Title", "B"}}}));
    enter(false);
    press("XepHangPanel");
    advance(1s);
    until([&] { return shows("TableRankingMC_0/myInfoMC"); });
    EXPECT_EQ(textOf("TableRankingMC_0/myInfoMC/lbRank"), "5");
    EXPECT_EQ(textOf("TableRankingMC_0/myInfoMC/lbNickname"), "Người chơi 1001");
    EXPECT_FALSE(shows("RankingItemMC_5"));
    EXPECT_EQ(textOf("RankingItemMC_6/lbNickname"), "Người chơi...");
    press("yesterdayColumn");
    EXPECT_TRUE(shows("EventItemMC_0"));
    EXPECT_FALSE(shows("TableRankingMC_0/myInfoMC"));

    // Whoever signs in next finds nothing of it.
    screen->pressKey("Escape");
    advance(1s);
    root->logOut();
    EXPECT_FALSE(screen->find("EventItemMC_0"));
}

} // namespace
