#include "session/Global.h"
#include "kit/Kit.h"
#include "session/RuleTexts.h"

using namespace std::chrono_literals;
using session::Global;
using session::Json;

namespace {

struct Calls : session::TableCalls {
    std::vector<std::string> made;
    bool playing = true, panel = false;

    bool isPlaying(net::Id) const override { return playing; }
    bool hasRulePanel() const override { return panel; }
    void showNotice(const std::string& text) override { made.push_back("notice " + text); }
    void sendUpdatePlayTime(int minutes) override { made.push_back("utp " + std::to_string(minutes)); }
    void offerSettings(const Offer& offer) override {
        made.push_back("offer " + std::to_string(static_cast<int>(offer.bet)) +
                       (offer.visible ? " shown" : ""));
    }
};

class GlobalTest : public LoopTest {
public:
    GlobalTest() {
        global.attach(&calls);
        room->setVariables(Json::parse(R"([["rti",0,1],["bc",0,500],["to",0,20],["rules",0,"1"]])"));
        client.setME(me);
        room->addUser(me);
        me->setJoinedRoom(room);
    }
    void sit(Json coin, int level = 1) {
        me->setPlayerId(1);
        me->setVariable("c", std::move(coin));
        me->setVariable("lvn", level);
        me->setVariable("bt", 4);
    }

    net::VeskClient client;
    Global global;
    Calls calls;
    net::Ref<net::Room> room = base::make<net::Room>(1, "ban 1", "g");
    net::Ref<net::User> me = base::make<net::User>(7, "an");
};

TEST_F(GlobalTest, TheLargestBetIsWithinReach) {
    struct {
        int game;
        double coin, expected;
    } cases[]{{40, 10000, 1000},     {41, 1000000, 50000}, {200, 1500, 1500}, {202, 12345, 2000},
              {201, 5, 1},           {42, 500, 1000},      {34, 50000, 5000}, {43, 80000, 10000},
              {251, 10000000, 6000}, {251, 4500, 4000},    {251, 2e9, 1e8}};
    global.maxBet = 1000;
    global.updateMaxBet(2, 0);
    for (auto& each : cases) {
        SCOPED_TRACE(each.game);
        global.gameID = each.game;
        sit(each.coin, 3);
        EXPECT_EQ(global.getMaxBet(), each.expected);
    }
    me->setVariable("iao", 1);
    me->setVariable("la", 9);
    sit(1e7, 3);
    EXPECT_EQ(global.getMaxBet(), 60000); // the guild's owner bets twenty times as much
}

TEST_F(GlobalTest, TheBetConditionDependsOnTheVariant) {
    sit(2400);
    global.gameID = 40;
    EXPECT_TRUE(global.checkUserCoinWithBetCoin());
    global.gameID = 251;
    EXPECT_FALSE(global.checkUserCoinWithBetCoin());
    EXPECT_EQ(global.getBetCondition("1,3"), 4);
}

TEST_F(GlobalTest, AnOwnerIsOfferedABetWithinHisReach) {
    global.gameID = 41;
    global.minBet = 100;
    sit(20000);
    global.ShowCompoSettingForRoomowner();
    EXPECT_TRUE(calls.made.empty());
    room->setVariable("bc", 5000);
    global.ShowCompoSettingForRoomowner();
    EXPECT_EQ(calls.made, std::vector<std::string>{"offer 1000 shown"});
}

TEST_F(GlobalTest, SettingsDiffer) {
    EXPECT_TRUE(global.isDifferenceSetting({0, 20, ""})); // none yet
    global.setup = {100, 20, "1,2,"};
    EXPECT_FALSE(global.isDifferenceSetting({100, 20, "1,2"}));
    EXPECT_FALSE(global.isDifferenceSetting({100, 20, "1,2", true}));
    EXPECT_TRUE(global.isDifferenceSetting({100, 20, "1"}));
    calls.panel = true;
    EXPECT_TRUE(global.isDifferenceSetting({100, 20, "1,2", true}));
}

TEST_F(GlobalTest, RulesAndTurnTimesReadAsText) {
    global.updateConfig(Json::parse(R"({"config": {"lbWithRule": "luật", "RulePhom_DongHoa": "Đồng hoa",
        "RuleTLMNN_NhatNhi": "Nhất nhì", "TimeOutTextDefault": "15,15 giây;20,20 giây;30,30 giây"}})"));
    struct {
        int game;
        const char *rules, *expected;
    } cases[]{{40, "1", "luật Nhất nhì\n"},
              {40, "1,2", ""},
              {41, "3,9", "luật\nĐồng hoa, Cược Jackpot"},
              {43, "1,1", "với luật\n- Max Tẩy \n- Max Tẩy \n"},
              {44, "1", "với luật\nLuật báo"},
              {44, "2,3", "với luật\nKhông áp dụng luật báo\n</b>Cước gà: <b>Thập thành, Cá lội sân đình"},
              {250, "1", "với luật\nLuật báo, "},
              {202, "2,0,1", "với luật\n- Chơi 3 ngựa \n- Sập hầm\n"},
              {48, "1", ""}};
    for (auto& each : cases) EXPECT_EQ(session::ruleText(each.rules, each.game).whole(), each.expected);
    EXPECT_EQ(session::ruleText("3", 40).body, "Miền Bắc\n");
    EXPECT_EQ(session::ruleTextForList("3,3,3", 41), "Đồng hoa, Đồng hoa, Đ...");
    EXPECT_EQ(global.timeOutToText(20), "20 giây");
    EXPECT_EQ(global.timeOutToText(25), "");
}

TEST_F(GlobalTest, OnlyTimeAtPlayIsReported) {
    global.updateConfig(Json::parse(R"({"config": {"TimeToUpdateTimePlay": 3}})"));
    room = net::Room::fromJSON(Json::parse(R"([5, "ban 5", "g", true])"));
    room->addUser(me);
    me->setJoinedRoom(room);
    sit(100);
    ASSERT_EQ(me->getJoinedRoom()->IsGame(), true);
    global.startTimerToUpdateTimePlay();
    advance(100s);
    calls.playing = false;
    advance(100s);
    global.stopTimerToUpdateTimePlay();
    calls.playing = true;
    advance(100s);
    global.startTimerToUpdateTimePlay();
    advance(79s);
    EXPECT_TRUE(calls.made.empty());
    advance(1s);
    EXPECT_EQ(calls.made, std::vector<std::string>{"utp 3"});
}

TEST_F(GlobalTest, AdvertisementsAreFound) {
    for (auto line : {"Xem WEBSITE này", "bán XE MÁY đây", "h0s0", "ĐĂNG NHẬP", "GIẢI NHẤT"}) {
        EXPECT_TRUE(Global::hasInvalidText(line)) << line;
    }
    EXPECT_FALSE(Global::hasInvalidText("Chào cả nhà, ván này hay quá 😀"));
    EXPECT_FALSE(Global::hasInvalidText(""));
}

TEST_F(GlobalTest, FriendsAndMasks) {
    global.ListFriendID = "";
    global.addFriend(11);
    EXPECT_TRUE(global.isFriend(11));
    EXPECT_FALSE(global.isFriend(1));

    global.tourId = 7;
    EXPECT_FALSE(global.isVongGiauMat());
    room->setVariable("rti", 5);
    EXPECT_TRUE(global.isVongGiauMat());
    EXPECT_EQ(global.defaultAvatar(), "matna5.jpg");
    global.tourId = 8;
    EXPECT_FALSE(global.isVongGiauMat());
}

} // namespace
