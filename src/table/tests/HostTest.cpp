#include "club/PlainClub.h"
#include "device/Http.h"
#include "kit/Kit.h"
#include "kit/TableHost.h"
#include "plain/PlainGame.h"
#include "stage/Page.h"
#include "stage/Window.h"
#include "ui/ImageLoader.h"

using namespace session;
using table::CompoUserInfoPlay;
using testing::Contains;

namespace {

// A whole table host with the plain game, as a person has it in front of him.
class HostTest : public LoopTest, public TableHost<plain::PlainGame> {
protected:
    HostTest() : TableHost(40, "") {
        club.admit({member, "An", 250000, "geheim"});
        host->on(CustomEvent::REMOVE_GAME, &client,
                 [this](base::Event& event) { menuMessage = static_cast<CustomEvent&>(event).data.message; });
        launch();
    }
    void launch() {
        menuMessage = "-";
        TableHost::launch();
    }
    void signIn() {
        TableHost::signIn(club.key());
        advance(500ms);
    }
    void sitDown() {
        signIn();
        until([&] { return shows("compoReceiveInviteJoinBoard"); });
        press("compoReceiveInviteJoinBoard/btnAgree");
        until([&] { return host->isGame() && seat(1) && global.MyInfo().isRoomOwner(); });
    }
    CompoUserInfoPlay* seat(int number) { return host->gameScreen().seat(number); }

    club::PlainClub club;
    std::string menuMessage;
};

TEST_F(HostTest, PeopleComeTalkAndGo) {
    sitDown();
    EXPECT_EQ(seat(1)->NickName(), "An");
    EXPECT_EQ(seat(2)->NickName(), "Mai");
    advance(8s); // Mai greets, Cúc comes
    until([&] { return seat(3) != nullptr; });
    EXPECT_EQ(seat(3)->NickName(), "Cúc");
    advance(4s);
    until([&] { return seat(3)->find("emotionLoader")->isShown(); });
    advance(4s);
    until([&] { return seat(4) != nullptr; });
    advance(8s);
    until([&] { return !seat(4); });
    advance(4s);
    EXPECT_FALSE(seat(3)->find("emotionLoader")->isShown());

    client.receive(
        {1,
         0,
         {{"c", "sc"},
          {"p", {{"cc", "Hay lắm :,) &lt_3"}, {"suc", 1}, {"uid", -2}, {"uisr", seat(2)->UserId}}}}});
    EXPECT_TRUE(textOf("compoUserInfoPlay_2/theText").ends_with("Hay lắm ;) <3"));

    // The player talks and shows what he feels in his own bar.
    press("btnChat");
    root->typeText("xin chào");
    root->pressKey("Return");
    until([&] { return std::ranges::count(club.heard, "ch") == 1; });
    EXPECT_FALSE(shows("compoChat"));
    press("btnEmo");
    press("popupEmotion/remark12");
    until([&] { return std::ranges::count(club.heard, "buzz") == 1; });
    EXPECT_EQ(std::ranges::count(club.heard, "ch"), 2);
    EXPECT_FALSE(shows("popupEmotion"));
}

TEST_F(HostTest, ATournamentsRoundHidesWhoSitsThereAlready) {
    device::Http http;
    ui::ImageLoader masks;
    sitDown();
    int room = static_cast<int>(global.joinedRoom()->getId());
    client.receive({0, 11, {{"r", room}, {"vl", {{"rti", 3, 5}}}}});
    client.receive({1, 0, {{"c", "tif"}, {"p", {{"tid", 2}, {"to", 20}, {"bc", 1000}}}}});
    EXPECT_EQ(seat(2)->NickName(), Global::defaultNickName);
}

// Other players know a remark by its number, and servers the groups.
TEST_F(HostTest, RemarksStandInTheSameGroupsInEachLanguage) {
    std::map<std::size_t, std::size_t> several{{0, 2}, {11, 5}, {12, 11}, {14, 2}, {19, 2}, {21, 3}};
    for (std::string language : {"vi", "en", "km"}) {
        global.updateBuzz(read("config/remarks-" + language + ".json")["remarks"]);
        ASSERT_EQ(global.listBuzzTextAll.size(), 23u) << language;
        for (std::size_t group = 0; group < 23; ++group) {
            auto& texts = global.listBuzzTextAll[group];
            EXPECT_EQ(texts.size(), several.contains(group) ? several[group] : 1) << language << group;
            for (auto& text : texts) EXPECT_FALSE(text.empty() || Global::hasInvalidText(text)) << text;
        }
    }
}

TEST_F(HostTest, GuestsAreInvitedFromAFreeSeat) {
    sitDown();
    press("free_4"); // with a double tap on the invitation
    EXPECT_EQ(std::ranges::count(club.heard, "gauil"), 0);
    advance(500ms);
    press("free_4");
    until([&] { return shows("CompoPUBInGame"); });
    press("CompoPUBInGame/Giang/BtnInvite");
    until([&] { return textOf("CompoNotify/txt_Notify").find("Giang") != std::string::npos; });
    EXPECT_TRUE(shows("CompoPUBInGame/Giang/BtnInvite")); // he has declined, and may be asked again
    press("CompoPUBInGame/Dũng/BtnInvite");
    until([&] { return seat(4) != nullptr; });
    EXPECT_EQ(seat(4)->NickName(), "Dũng");
}

// It has come while the board that he has chosen was on its way.
TEST_F(HostTest, AnInvitationStaysInTheLobby) {
    signIn();
    until([&] { return shows("compoReceiveInviteJoinBoard"); });
    host->raise(JoinBoardEvent(JoinBoardEvent::VIEWER_JOIN_BOARD, {.boardID = 5}));
    until([&] { return host->isGame(); });
    EXPECT_FALSE(shows("compoReceiveInviteJoinBoard"));
}

TEST_F(HostTest, TheQuestionWhetherToPlayLiesBelowOtherNotices) {
    sitDown();
    client.receive({0, 47, {{"r", 5}, {"u", 2002}}});
    host->showNotice("Bảo trì");
    client.receive({1, 0, {{"c", "resg"}, {"p", {{"bc", 2000}, {"to", 20}, {"rules", "1"}}}}});
    EXPECT_TRUE(shows("startQuestion") && shows("CompoNotify"));
    advance(500ms);
    host->onBack();
    EXPECT_TRUE(shows("startQuestion"));
    EXPECT_FALSE(shows("CompoNotify"));
    // Without an answer he would lose his seat.
    host->onBack();
    press("startQuestion/mask");
    EXPECT_TRUE(shows("startQuestion") && host->isGame());
    press("startQuestion/btnAgree");
    EXPECT_FALSE(shows("startQuestion"));
    until([&] { return std::ranges::count(club.heard, "resg") == 1; });
}

TEST_F(HostTest, TheBackKeyRefusesNoFriend) {
    sitDown();
    client.receive({1, 0, {{"c", "af"}, {"p", {{"uid", 2002}, {"rec", 1001}, {"nn", "Bình"}}}}});
    host->onBack();
    press("CompoNotify/mask");
    EXPECT_TRUE(shows("CompoNotify") && host->isGame());
    press("CompoNotify/btnAgree");
    until([&] { return std::ranges::count(club.heard, "caf") == 1; });
}

TEST_F(HostTest, AMatchFromTheButtonToItsResult) {
    sitDown();
    press("btnStart");
    until([&] { return global.isPlaying(); });
    EXPECT_FALSE(shows("btnStart"));
    EXPECT_TRUE(shows("strip"));
    // Whoever leaves now is asked when.
    press("btnMenu");
    press("roiban_btn");
    EXPECT_TRUE(shows("standUpPopUp_mc"));
    press("standUpPopUp_mc/dongY_btn");
    advance(6s);
    until([&] { return !global.isPlaying(); });
    until([&] { return !global.MyInfo().isPlayer(); }); // after the match, as he wished
    EXPECT_FALSE(shows("CompoMatchResult"));
    press("btnMenu");
    press("ketqua_btn");
    EXPECT_TRUE(shows("CompoMatchResult"));
    EXPECT_EQ(textOf("CompoMatchResult/lbName"), "An");
    EXPECT_EQ(seat(1)->Coin(), 250500);
    advance(6s);
    until([&] { return host->isLobby(); });
}

TEST_F(HostTest, NothingStaysOfTimeThatIsUp) {
    sitDown();
    seat(1)->StartClock(3, false); // until the next match
    advance(1s);
    EXPECT_TRUE(shows("stripEnd"));
    advance(3s);
    EXPECT_FALSE(shows("stripEnd"));
}

TEST_F(HostTest, TheOwnerSetsTheBet) {
    sitDown();
    press("btnMenu");
    press("caidat_btn");
    until([&] { return shows("CompoSetting"); });
    auto input = host->find<stage::TextInput>("CompoSetting/betCoin");
    EXPECT_EQ(input->text(), "500");
    input->setText("2005");
    press("CompoSetting/btnSetup");
    EXPECT_EQ(input->text(), "2,000");
    press("CompoSetting/btnSetup");
    until([&] { return global.getRoomBetCoin() == 2000; });
    EXPECT_FALSE(shows("CompoSetting"));
    EXPECT_EQ(textOf("compoHeaderBarInGame/bet"), "2,000");
}

TEST_F(HostTest, TheBackKeyClosesWhatLiesOnTopAndOnlyThenLeaves) {
    sitDown();
    press("btnEmo");
    press("btnMenu");
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    host->raise(HeaderEvent(HeaderEvent::viewMatchResult));
    host->globalComponents().compoChat().Show();
    host->showNotice("Bảo trì");
    advance(500ms);
    for (auto name : {"CompoNotify", "compoChat", "CompoMatchResult", "CompoSetting", "popupEmotion"}) {
        EXPECT_TRUE(shows(name)) << name;
        host->onBack();
        EXPECT_FALSE(shows(name)) << name;
    }
    EXPECT_TRUE(shows("menu_mc"));
    host->onBack();
    advance(600ms);
    EXPECT_FALSE(shows("menu_mc"));
    EXPECT_TRUE(host->isGame());
    host->onBack();
    until([&] { return shows("btnSortCuoc") && host->isLobby(); });
    host->onBack();
    EXPECT_EQ(menuMessage, "");
}

TEST_F(HostTest, OpenSettingsFollowWhoeverOwnsTheBoard) {
    sitDown();
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    auto input = host->find<stage::TextInput>("CompoSetting/betCoin");
    auto ok = host->find<stage::Button>("CompoSetting/btnSetup");
    input->setText("2,000");
    for (int owner : {2002, 1001}) {
        client.receive({0, 47, {{"r", 5}, {"u", owner}}});
        EXPECT_TRUE(shows("CompoSetting"));
        EXPECT_EQ(ok->isEnabled(), owner == 1001);
        EXPECT_EQ(input->text(), "500");
    }
}

TEST_F(HostTest, AnOfferedBetLeavesTheTurnTimeAndTheLeastBetAsTheyAre) {
    sitDown();
    ASSERT_EQ(global.getRoomBetTime(), 20);
    host->offerSettings({.bet = 500, .rules = "1", .visible = true});
    press("CompoSetting/btnSetup");
    EXPECT_EQ(host->find<stage::TextInput>("CompoSetting/betCoin")->text(), "1,000");
    press("CompoSetting/btnSetup");
    until([&] { return global.getRoomBetCoin() == 1000; });
    EXPECT_EQ(global.getRoomBetTime(), 20);
}

TEST_F(HostTest, ACutLineIsWaitedForAndTakenUp) {
    sitDown();
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(1s);
    EXPECT_TRUE(shows("CompoNotify/btnQuit"));
    host->showNotice("Bảo trì");
    client.tell(net::VeskServerEvent::CONNECTION_ERROR); // a try that failed brings it back
    advance(1s);
    EXPECT_TRUE(shows("CompoNotify/btnQuit"));
    advance(1s);
    until([&] { return !shows("CompoNotify"); });
    EXPECT_TRUE(seat(1) && seat(2));

    // He may also give up; then nothing tries any more, and nothing of this table comes back.
    press("btnMenu");
    press("caidat_btn");
    EXPECT_TRUE(shows("CompoSetting"));
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(1s);
    press("CompoNotify/btnQuit");
    advance(500ms);
    press("CompoNotify/mask"); // beside the question: he waits on
    press("CompoNotify/btnQuit");
    press("CompoNotify/btnAgree");
    EXPECT_EQ(menuMessage, "");
    advance(1min);
    EXPECT_FALSE(client.isConnected(club.key()));
    EXPECT_FALSE(host->isGame() && seat(1));
    launch();
    EXPECT_FALSE(shows("CompoSetting"));
}

TEST_F(HostTest, WhoLeavesWhileTheLineIsAwayHearsNoMoreOfIt) {
    sitDown();
    club.cut();
    until([&] { return !client.isConnected(club.key()); });
    advance(1s);
    host->onBack(); // he has to answer
    press("CompoNotify/btnQuit");
    press("CompoNotify/btnAgree");
    EXPECT_EQ(menuMessage, "");
    menuMessage = "-";
    advance(2min);
    EXPECT_EQ(menuMessage, "-");
}

TEST_F(HostTest, WhoIsSignedInElsewhereIsToldUntilHeLeaves) {
    sitDown();
    client.receive({1, 0, {{"c", "los"}, {"p", nullptr}}});
    client.receive({0, 18, {{"r", 5}, {"id", 1001}, {"p", 1}}}); // the other device has his seat
    club.cut();
    until([&] { return shows("CompoNotify/btnQuit"); });
    press("CompoNotify/btnQuit");
    press("CompoNotify/btnAgree");
    EXPECT_EQ(menuMessage, "");
    EXPECT_FALSE(shows("CompoNotify"));
}

TEST_F(HostTest, TheLockShowsWhatTheServerSays) {
    sitDown();
    auto lock = host->find<stage::Clip>("OKhoa_mc");
    until([&] { return lock->isShown(); }); // so that he can lock it
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    EXPECT_FALSE(shows("BoardPassWord"));
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    press("OKhoa_mc");
    until([&] { return lock->currentFrame() == 2; });
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    EXPECT_TRUE(shows("BoardPassWord"));
    host->find<stage::TextInput>("BoardPassWord")->setText("1234");
    host->find<stage::TextInput>("CompoSetting/betCoin")->setText("2,000");
    press("CompoSetting/btnSetup");
    until([&] { return RoomInfo(global.joinedRoom()).hasPassword() && global.isPlaying(); });
    // Changing something else keeps it, until he takes it away.
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    EXPECT_TRUE(shows("btnNoPassword"));
    host->find<stage::TextInput>("CompoSetting/betCoin")->setText("3,000");
    press("CompoSetting/btnSetup");
    until([&] { return std::ranges::count(club.heard, "asfnm") == 1; });
    EXPECT_EQ(std::ranges::count(club.heard, "pwb"), 1);
    host->raise(HeaderEvent(HeaderEvent::SETTING));
    press("btnNoPassword");
    press("CompoSetting/btnSetup");
    until([&] { return !RoomInfo(global.joinedRoom()).hasPassword(); });
    press("OKhoa_mc"); // the owner opens his board
    until([&] { return lock->currentFrame() == 1; });
    EXPECT_TRUE(lock->isShown());
}

TEST_F(HostTest, LeavingEndsInTheMenuAndTheNextLaunchBeginsAnew) {
    sitDown();
    press("btnMenu");
    press("roiban_btn");
    EXPECT_TRUE(host->isLobby());
    press("back_btn"); // before the lobby has anything to show
    EXPECT_EQ(menuMessage, "");
    EXPECT_FALSE(client.isConnected(club.key()));
    EXPECT_FALSE(seat(1) || seat(2));
    launch();
    sitDown();
    EXPECT_EQ(seat(1)->NickName(), "An");
}

TEST_F(HostTest, WhoeverInvitesMayBeGoneBeforeThePlayerAgrees) {
    signIn();
    until([&] { return shows("compoReceiveInviteJoinBoard"); });
    press("compoReceiveInviteJoinBoard/btnCancel");
    auto agree = [&] {
        client.receive({1, 0, {{"c", "iv"}, {"p", {{"uid", 999}, {"nn", "Chi"}, {"bc", 1000}, {"to", 15}}}}});
        press("compoReceiveInviteJoinBoard/btnAgree");
    };
    auto asked = std::ranges::count(club.heard, "umb");
    agree();
    until([&] { return std::ranges::count(club.heard, "umb") > asked; });
    advance(4s);
    EXPECT_EQ(textOf("CompoNotify/txt_Notify"), stage::Clip::caption("not-let-in"));
    host->onBack();
    club.stall(true); // now it is the line
    agree();
    advance(21s);
    EXPECT_FALSE(shows("CompoNotify") || shows("listBoard/loading"));
}

TEST_F(HostTest, AFullTableRestsAndItsClocksSendNoPixels) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    stage::Window window(*root, "test");
    playOffline();
    advance(3s);
    int frames = window.framesDrawn();
    advance(20s);
    EXPECT_EQ(window.framesDrawn(), frames);

    press("btnStart");
    advance(500ms);
    auto uploaded = stage::Page::uploaded;
    advance(1s); // through the change to red, whose ring is painted once
    EXPECT_GT(window.framesDrawn(), frames + 30);
    EXPECT_LT(stage::Page::uploaded - uploaded, 200 * 200);
}

TEST_F(HostTest, OfflineTheTableIsThereAtOnce) {
    playOffline();
    ASSERT_TRUE(host->isGame());
    for (int i = 1; i <= 4; ++i) EXPECT_TRUE(seat(i));
    EXPECT_FALSE(shows("btnChat") || shows("btnEmo"));
    press("btnStart");
    EXPECT_TRUE(global.isPlaying());
    advance(6s);
    EXPECT_FALSE(global.isPlaying());
    press("btnMenu");
    EXPECT_FALSE(shows("caidat_btn"));
    press("roiban_btn");
    EXPECT_EQ(menuMessage, "");
    EXPECT_FALSE(seat(1));
}

TEST_F(HostTest, WhoLeavesAnOfflineTableAfterTheMatchSeesItsEnd) {
    playOffline();
    press("btnStart");
    host->onBack();
    press("standUpPopUp_mc/dongY_btn");
    EXPECT_TRUE(textOf("notice_MC/txt").starts_with("Bạn sẽ rời bàn"));
    advance(6s);
    EXPECT_FALSE(global.isPlaying());
    EXPECT_TRUE(host->isGame());
    advance(6s);
    EXPECT_EQ(menuMessage, "");
}

} // namespace
