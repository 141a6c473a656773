#include "Start.h"
#include "menu/MenuGame.h"
#include "stage/TextInput.h"
#include "ui/Format.h"
#include <future>

namespace {

using Stored = shell::InfoStoredOnClientManager;

// Somebody whom the club has made an account for playing at once, and who wants a name and a password of his
// own, on a bad line.
class SignInChangeTest : public StartTest {
protected:
    SignInChangeTest() { Stored::setLanguage("vi"); }

    void untilSignedIn() {
        until([&] { return shows("menuGame"); });
        advance(1s);
        until([&] { return !root->account().listVipInfo.empty(); });
        advance(6s);
        settle();
    }
    void playNow() {
        until([&] { return shows("playnow"); });
        press("playnow");
        untilSignedIn();
    }
    void restart() {
        root = nullptr;
        screen = nullptr;
        device::Store::reopen();
        startAtPortal();
    }
    void startAgain() {
        restart();
        untilSignedIn();
    }
    void choose(const char* name, const char* password = "matkhau") {
        while (shows("_compoNotify")) back();
        if (!shows("compoUpdateProfile")) root->profiles().showPopupUpdateProfile({});
        advance(1s);
        for (auto& [field, text] :
             {std::pair{"txtNickName", name}, {"txtDisplayName", name}, {"txtPassword", password}})
            screen->find<stage::TextInput>(std::string("compoUpdateProfile/") + field)->setText(text);
        press("compoUpdateProfile/btnUpdateProfile");
    }
    std::string notice() {
        until([&] { return shows("_compoNotify"); });
        std::string said = text("txt_Notify");
        back();
        return said;
    }
    const std::string& name() { return root->account().loginInfo->nickName; }

    static constexpr auto change = "ChangeInstanceUserInfo";
};

TEST_F(SignInChangeTest, WhateverGetsLostHisAccountIsStillHis) {
    enum Answer { lost, missed, programEnded };
    enum Then { goesOn, startsAgain, anotherComes };
    int number = 0;
    for (auto& [answer, isCheckLost, then] : {std::tuple{lost, false, goesOn},
                                              {lost, true, goesOn},
                                              {lost, true, startsAgain},
                                              {lost, true, anotherComes},
                                              {missed, false, goesOn},
                                              {missed, true, startsAgain},
                                              {missed, true, anotherComes},
                                              {programEnded, false, startsAgain}}) {
        SCOPED_TRACE(testing::Message() << answer << " " << isCheckLost << " " << then);
        startAtPortal();
        playNow();
        const int id = root->account().loginInfo->userId;
        const std::string made = name(), wanted = "tam" + std::to_string(++number);
        std::promise<void> go;
        if (answer == lost) portal.lose(change);
        if (answer == missed) portal.miss(change);
        if (answer == programEnded) {
            portal.beforeAnswer = [end = go.get_future().share()](auto& asked) {
                if (asked.body.find(change) != asked.body.npos) end.wait();
            };
        }
        if (isCheckLost) portal.lose("login");
        choose(wanted.c_str());
        if (answer == programEnded) {
            until([&] { return std::ranges::count(portal.calls(), change) == number; });
            root = nullptr;
            go.set_value();
        } else {
            notice();
        }
        if (then == startsAgain) {
            portal.busy = 1;
            startAgain();
        }
        if (then == anotherComes) {
            root->logOut();
            advance(1s);
            signIn("an");
            EXPECT_EQ(name(), "an");
            root->logOut();
            advance(1s);
            portal.busy = 1;
            playNow();
        }
        if (isCheckLost && then == goesOn) advance(15s);
        settle();
        bool isHis = answer != missed;
        EXPECT_EQ(root->account().loginInfo->userId, id);
        EXPECT_EQ(name(), isHis ? wanted : made);
        EXPECT_EQ(Stored::getInstantAccount().has_value(), !isHis);
        root->logOut();
        Stored::forgetInstantAccount();
    }
}

// It may be that of another account of his, whose password he has chosen, too.
TEST_F(SignInChangeTest, ANameThatIsTakenLeavesHimHisOwnAccount) {
    startAtPortal();
    playNow();
    const int id = root->account().loginInfo->userId;
    choose("binh", "sai");
    EXPECT_EQ(notice(), "Tên đăng nhập này đã có người dùng");
    portal.lose(change);
    choose("an");
    EXPECT_EQ(notice(), ui::captioned("sign-in-undone"));
    portal.busy = 1;
    restart();
    until([&] { return shows("menuGame"); });
    settle();
    advance(15s);
    untilSignedIn();
    EXPECT_EQ(root->account().loginInfo->userId, id);
    for (auto& asked : portal.web.asked()) {
        auto name = asked.form.find("email");
        EXPECT_TRUE(name == asked.form.end() || name->second != "binh");
    }
}

TEST_F(SignInChangeTest, WhoChoosesAnotherNameMeanwhileHearsThatHeHasTheFirst) {
    startAtPortal();
    playNow();
    portal.lose(change);
    portal.lose("login");
    choose("tam");
    EXPECT_EQ(notice(), ui::captioned("sign-in-open"));
    device::waitForDisk();
    std::string kept = *device::readFile(device::dataFolder() + "/SignInChanges.json");
    EXPECT_EQ(kept.find("matkhau"), kept.npos);
    choose("tam2");
    EXPECT_EQ(notice(), ui::captioned("sign-in-changed", {"tam"}));
    EXPECT_FALSE(shows("compoUpdateProfile"));
    EXPECT_EQ(std::ranges::count(portal.calls(), change), 1);
}

TEST_F(SignInChangeTest, OneOfHisPasswordsHolds) {
    enter();
    for (bool isMissed : {false, true}) {
        screen->find<menu::MenuGame>("menuGame")->showPopupSetting();
        advance(1s);
        screen->find<stage::TextInput>("txtOldPass")->setText(isMissed ? "moi" : "matkhau");
        screen->find<stage::TextInput>("txtNewPass")->setText(isMissed ? "khac" : "moi");
        isMissed ? portal.miss("changepass") : portal.lose("changepass");
        press("btnChangePass");
        EXPECT_EQ(notice(),
                  isMissed ? ui::captioned("sign-in-undone") : ui::captioned("sign-in-changed", {"an"}));
        EXPECT_EQ(Stored::getPass(), "moi");
        startAgain();
    }
}

// Late texts or another language take the page away that has asked.
TEST_F(SignInChangeTest, TheGameServersKnowHimWhateverHasBecomeOfThePage) {
    startAtPortal();
    playNow();
    http.disturb(change, UnsteadyLine::late);
    choose("tam");
    settle();
    root->pages().removeAllChild();
    advance(20s);
    settle();
    EXPECT_EQ(root->account().loginInfo->pass, "game-tam");
    EXPECT_EQ(Stored::getKnown(), (Stored::Known{"tam", "matkhau"}));
}

} // namespace
