#include "Start.h"
#include "club/Phone.h"
#include "session/VariableKeys.h"
#include <future>

namespace {

// Somebody signed in at the club, in its menu.
class ProfileTest : public StartTest {
protected:
    static constexpr base::Id binh = 1002, mai = 2002, cuc = 2003;

    void open(base::Id user) {
        root->profiles().showPopupUserInfo(user);
        until([&] { return !root->isLoading; });
        advance(1s);
    }
    long asked(const char* api) { return std::ranges::count(portal.calls(), api); }
};

TEST_F(ProfileTest, OffersWhatMakesSenseWithThatPlayer) {
    portal.accounts[0].friends = {binh};
    enter();
    struct {
        base::Id user;
        const char *name, *coins;
        bool canBefriend, canWrite;
    } cases[] = {{mai, "Mai", "500,000", true, true},
                 {binh, "Bình", "90,000", false, true},
                 {1001, "An", "250,000", false, false}};
    for (auto& each : cases) {
        open(each.user);
        EXPECT_EQ(text("popupUserInfo/lblNickName"), each.name);
        EXPECT_EQ(text("popupUserInfo/lblGold"), each.coins);
        EXPECT_EQ(shows("popupUserInfo/btnAddFriend"), each.canBefriend) << each.name;
        EXPECT_EQ(shows("popupUserInfo/btnSendMessage"), each.canWrite) << each.name;
    }
    open(7);
    EXPECT_FALSE(shows("popupUserInfo"));
    EXPECT_EQ(text("txt_Notify"), "Không tìm thấy người chơi này");
}

TEST_F(ProfileTest, AFriendshipIsAskedForAndKnownTheNextTime) {
    enter();
    open(cuc);
    press("popupUserInfo/btnAddFriend");
    until([&] { return shows("_compoNotify"); });
    EXPECT_TRUE(shows("popupUserInfo"));
    open(cuc);
    EXPECT_FALSE(shows("popupUserInfo/btnAddFriend"));
}

TEST_F(ProfileTest, AtATableItIsTheTableThatAsksForAFriendship) {
    enter();
    auto user = stage::make<net::User>(cuc, "");
    user->setVariable(session::VariableKeys::NICK_NAME, "Cúc");
    int requests = 0;
    auto tap = [&] {
        root->showOtherUserInfoGame(session::UserInfo(user), [&] { ++requests; });
        advance(1s);
    };
    tap();
    EXPECT_EQ(text("popupUserInfo/lblNickName"), "Cúc");
    press("popupUserInfo/btnAddFriend");
    advance(1s);
    EXPECT_EQ(requests, 1);
    EXPECT_FALSE(shows("popupUserInfo"));
    session::Global::getInstance().addFriend(cuc);
    tap();
    EXPECT_FALSE(shows("popupUserInfo/btnAddFriend"));
    EXPECT_TRUE(shows("popupUserInfo/btnSendMessage"));
    back();
    net::VeskClient::isConnectLocal = true;
    tap();
    EXPECT_FALSE(shows("popupUserInfo"));
}

TEST_F(ProfileTest, AMessageArrivesWholeAndAnEmptyOneIsNotSent) {
    enter();
    open(mai);
    press("popupUserInfo/btnSendMessage");
    advance(1s);
    press("popUpSendMessageByWS/btnSendMessage");
    EXPECT_TRUE(shows("_compoNotify"));
    back();
    EXPECT_TRUE(shows("popUpSendMessageByWS"));
    screen->find<stage::TextInput>("lblMessage")->setText(" 2&messsend=5 \n=7");
    press("popUpSendMessageByWS/btnSendMessage");
    until([&] { return shows("_compoNotify"); });
    advance(1s);
    EXPECT_FALSE(shows("popUpSendMessageByWS"));
    ASSERT_EQ(portal.lettersNow().size(), 1u);
    EXPECT_EQ(portal.lettersNow()[0].to + portal.lettersNow()[0].text, "2002 2&messsend=5 \n=7");

    root->profiles().showPopUpSendMessageByWS(cuc, "Cúc");
    EXPECT_EQ(text("lblUserReceive"), "Cúc");
    auto message = screen->find<stage::TextInput>("lblMessage");
    EXPECT_EQ(message->text(), "");
    advance(1s);
    message->setText("Chơi không?");
    portal.web.put("/mobile/api", {.status = 500});
    press("popUpSendMessageByWS/btnSendMessage");
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(message->text(), "Chơi không?");
}

TEST_F(ProfileTest, TheBackKeyClosesWhatLiesOnTopAndAnotherScreenAll) {
    enter();
    press("menuGame/ProfilePanel");
    advance(1s);
    press("menuGame/XepHangPanel");
    advance(1s);
    open(mai);
    press("popupUserInfo/btnSendMessage");
    advance(1s);
    for (auto page : {"popUpSendMessageByWS", "popupUserInfo", "compoEvent", "compoMyProfile"}) {
        EXPECT_TRUE(shows(page));
        screen->pressKey("Escape");
        advance(200ms);
        screen->pressKey("Escape"); // impatience closes no other one
        advance(1s);
        EXPECT_FALSE(shows(page));
    }
    press("menuGame/ProfilePanel");
    root->logOut();
    advance(40s);
    EXPECT_FALSE(shows("compoMyProfile"));
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(ProfileTest, ATableAsksAboveAPageThatStaysOpen) {
    enter();
    root->loadGame(table::GameLauncher::OFFLINE + 40);
    until([&] { return shows("dealCards_btn"); });
    advance(1s);
    root->showMyProfile();
    advance(1s);
    auto& global = session::Global::getInstance();
    global.isCanPlay = false;
    global.isMaintaining(); // which it tells
    auto& above = *screen->find("questions");
    auto& below = *screen->find("compoMyProfile");
    EXPECT_TRUE(shows("CompoNotify"));
    EXPECT_GT(above.parent()->indexOf(&above), above.parent()->indexOf(below.parent()));
    back();
    EXPECT_FALSE(shows("CompoNotify"));
    EXPECT_TRUE(shows("compoMyProfile"));
}

TEST_F(ProfileTest, WhoHasGivenUpIsShownNobody) {
    std::promise<void> givenUp;
    portal.serve("userinfo", [hasGivenUp = givenUp.get_future().share()](auto&) {
        hasGivenUp.wait();
        return club::Portal::row({{"nick", "Mai"}});
    });
    enter();
    root->profiles().showPopupUserInfo(mai);
    advance(16s);
    EXPECT_TRUE(shows("_compoNotify")); // it couldn't be loaded
    givenUp.set_value();
    settle();
    advance(1s);
    EXPECT_FALSE(shows("popupUserInfo"));
}

TEST_F(ProfileTest, ThePageOfTheClubCompletesAnAccount) {
    portal.accounts[0].tellsOnPage = true;
    enter();
    club::Phone phone;
    press("menuGame/ProfilePanel");
    advance(1s);
    until([&] { return shows("compoMyProfile/btnUpdateProfile"); });
    EXPECT_EQ(text("compoMyProfile/lbVipInfo"), "BẠC");
    press("compoMyProfile/btnUpdateProfile");
    advance(1s);
    screen->pressKey("Escape");
    advance(900ms); // it rises
    press("compoMyProfile/btnUpdateProfile");
    advance(1s);
    ASSERT_EQ(phone.webViews.size(), 1u);
    auto page = phone.webViews[0];
    EXPECT_EQ(page->loaded, portal.web.address("/portal/phone-number"));
    page->onLoad();
    page->onMessage("logOut()");
    EXPECT_EQ(asked("userinfo"), 1);
    bool isTold = false;
    auto visit = http.send({.address = page->loaded}, {root.get(), [&] { isTold = true; }});
    until([&] { return isTold; });
    page->onMessage("closeUpdateProfileWithOTP()");
    until([&] { return !shows("compoMyProfile/btnUpdateProfile"); });
    advance(2s);
    EXPECT_FALSE(shows("compoUpdateProfileWithOTP"));
}

TEST_F(ProfileTest, WhoHasPlayedAtOnceKeepsHisAccountByANameOfHisOwn) {
    using shell::InfoStoredOnClientManager;
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("playnow"); });
    press("playnow");
    until([&] { return shows("menuGame"); });
    advance(1s);
    until([&] { return root->account().loginInfo->isRandomUserAccount; });
    root->slideToTable();
    advance(1s);
    http.disturb("GetUserBaseInfo", UnsteadyLine::late); // then it tells what he was called before
    root->slideToMenu();
    advance(1s);
    press("_compoNotify/btnAgree");
    advance(1s);
    until([&] { return shows("compoMyProfile/btnUpdateProfile"); });
    press("compoMyProfile/btnUpdateProfile");
    advance(1s);
    auto type = [&](const char* field, const char* text) {
        screen->find<stage::TextInput>(std::string("compoUpdateProfile/") + field)->setText(text);
    };
    type("txtNickName", "binh"); // somebody else's
    type("txtDisplayName", "Tâm Đan");
    type("txtPassword", "a%41 &");
    press("compoUpdateProfile/btnUpdateProfile");
    until([&] { return !root->isLoading; });
    back(); // the notice
    EXPECT_TRUE(shows("compoUpdateProfile"));
    type("txtNickName", "tâm");
    press("compoUpdateProfile/btnUpdateProfile");
    screen->pressKey("Escape"); // the answer comes when the dialog is open again, with empty fields
    advance(1s);
    EXPECT_FALSE(root->isLoading);
    press("compoMyProfile/btnUpdateProfile");
    until([&] { return root->account().loginInfo->isUpdateProfile; });
    advance(20s);
    EXPECT_TRUE(root->account().loginInfo->isUpdateProfile);

    EXPECT_EQ(portal.accountsNow().back().nick, "Tâm Đan");
    EXPECT_EQ(text("menuGame/ProfilePanel/textField"), "Tâm Đan");
    EXPECT_FALSE(InfoStoredOnClientManager::getInstantAccount());
    startAtPortal();
    until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
    EXPECT_EQ(root->account().loginInfo->nickName, "tâm");
    EXPECT_EQ(root->account().loginInfo->pass, "game-tâm"); // of the game servers, issued anew
}

TEST_F(ProfileTest, ANameForASocialSignInLeavesTheSignOutOfAnotherWindow) {
    enter();
    root->account().loginInfo->isLoginWithOpenID = true;
    device::waitForDisk();
    device::writeFile(device::dataFolder() + "/InfoLoginByEmailAndPass.json", "{}");
    root->profiles().showPopupUpdateProfileOpenID({});
    advance(1s);
    screen->find<stage::TextInput>("compoUpdateProfileOpenID/txtNickName")->setText("tam");
    screen->find<stage::TextInput>("compoUpdateProfileOpenID/txtPhone")->setText("0901234567");
    press("compoUpdateProfileOpenID/btnUpdateProfile");
    until([&] { return root->account().loginInfo->nickName == "tam"; });
    device::Store::reopen();
    EXPECT_FALSE(shell::InfoStoredOnClientManager::getInfoLoginByEmailAndPass());
    EXPECT_EQ(shell::InfoStoredOnClientManager::getNick(), "");
}

TEST_F(ProfileTest, TellsHowToReachHim) {
    enter();
    press("menuGame/ProfilePanel");
    advance(1s);
    until([&] { return shows("compoMyProfile/btnUpdateProfile"); });
    press("compoMyProfile/btnUpdateProfile");
    advance(1s);
    press("compoUpdateProfile/btnUpdateProfile");
    EXPECT_EQ(text("txt_Notify"), "Số điện thoại không hợp lệ");
    back();
    screen->find<stage::TextInput>("txtPhone")->setText("0901234567");
    screen->find<stage::TextInput>("txtEmail")->setText("an+1@club.example");
    press("compoUpdateProfile/btnUpdateProfile");
    until([&] { return !shows("compoMyProfile/btnUpdateProfile"); });
    advance(2s);
    EXPECT_FALSE(shows("compoUpdateProfile"));
    EXPECT_EQ(portal.accountsNow()[0].email, "an+1@club.example");
    EXPECT_FALSE(shows("_compoNotify"));
}

} // namespace
