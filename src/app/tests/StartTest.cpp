#include "Start.h"
#include "base/Text.h"
#include "club/GameServer.h"
#include "club/Phone.h"
#include "shell/UserOfflineInfoManager.h"
#include <future>
#include <set>

using app::PreLoader;
using shell::InfoStoredOnClientManager;
using stage::Ref;

namespace {

TEST_F(StartTest, TheOfferToPlayOfflineStaysUntilItIsTaken) {
    start();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
    EXPECT_FALSE(root->isLoading);
    screen->pressKey("Escape");
    screen->pressPointer({20, 20});
    screen->releasePointer({20, 20});
    advance(300s);
    press("playOfflineOffer/btnPlayOffline");
    until([&] { return shows("menuGame/game_40"); });
    EXPECT_EQ(coins(), "100,000");
    EXPECT_FALSE(shows("splashScreen"));
}

// A few lost answers show nobody the offer, and more of them only until the club answers.
TEST_F(StartTest, LostAnswersKeepNobodyOut) {
    storeSignIn("matkhau");
    const char* configuration = "/global/config/apiconfig_online.txt";
    for (auto& [what, fault, times, isOffered] : {std::tuple(configuration, UnsteadyLine::lost, 1, false),
                                                  {configuration, UnsteadyLine::hotspot, 1, false},
                                                  {configuration, UnsteadyLine::hotspot, 3, true},
                                                  {configuration, UnsteadyLine::late, 1, true},
                                                  {"config", UnsteadyLine::lost, 1, false},
                                                  {"config", UnsteadyLine::hotspot, 1, false},
                                                  {"config", UnsteadyLine::lost, 3, true},
                                                  {"config", UnsteadyLine::late, 1, true}}) {
        SCOPED_TRACE(std::string(what) + " " + std::to_string(fault) + " " + std::to_string(times));
        device::Store("places").set("webApi", nullptr); // a first start asks for one after the other
        http.disturb(what, fault, times);
        startAtPortal();
        settle();
        if (fault == UnsteadyLine::late) advance(10s);
        EXPECT_EQ(shows("playOfflineOffer"), isOffered);
        if (isOffered) advance(5s);
        until([&] { return shows("menuGame"); });
        EXPECT_FALSE(shows("splashScreen"));
    }
}

TEST_F(StartTest, WhoHasTakenTheOfferToPlayOfflineHearsNothingOfTheClubUntilHeSignsIn) {
    storeSignIn("matkhau");
    http.disturb("/global/config/apiconfig_online.txt", UnsteadyLine::late, 2);
    startAtPortal();
    settle();
    advance(10s);
    advance(5s); // it is asked again behind the offer
    settle();
    press("playOfflineOffer/btnPlayOffline");
    until([&] { return shows("menuGame"); });
    auto asked = http.asked.size();
    advance(60s);
    root->slideToTable();
    advance(1s);
    root->slideToMenu();
    advance(1s);
    settle();
    EXPECT_EQ(http.asked.size(), asked);
    EXPECT_FALSE(root->webserviceInfo().isReady());
    EXPECT_FALSE(shows("categoryGame"));
    root->logOut();
    until([&] { return root->features().isOpenNapGold; });
}

TEST_F(StartTest, WhoSignsOutOfOfflinePlayWithoutALineComesInAtTheFirstTapOnceItIsBack) {
    InfoStoredOnClientManager::setLanguage("vi");
    http.disturb("/global/config/apiconfig_online.txt", UnsteadyLine::lost, 4);
    startAtPortal();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
    press("playOfflineOffer/btnPlayOffline");
    until([&] { return shows("menuGame"); });
    root->logOut();
    settle();
    advance(5s);
    settle();
    press("playnow");
    until([&] { return shows("menuGame"); });
}

TEST_F(StartTest, AClubThatDoesntAnswerIsAskedLessAndLessOften) {
    storeSignIn("matkhau");
    for (auto& [what, fault] : {std::pair("/global/config/apiconfig_online.txt", UnsteadyLine::lost),
                                {"/glconfig/vi/glconfig.txt", UnsteadyLine::hotspot}}) {
        http.disturb(what, fault, 1000);
        startAtPortal();
        auto askedIn = [&, what = what](int seconds) {
            auto before = std::ranges::count(http.asked, what);
            for (int i = 0; i < seconds; ++i) {
                settle();
                advance(1s);
            }
            return std::ranges::count(http.asked, what) - before;
        };
        askedIn(200);
        EXPECT_LE(askedIn(300), 10) << what; // twice a minute
        http.disturb(what, fault, 0);
        EXPECT_GT(askedIn(60), 0);
        EXPECT_TRUE(shows("menuGame"));
    }
}

// Nobody waits longer than before, and nothing on the screen changes under his eyes.
TEST_F(StartTest, TheClubsOwnTextsComeHoweverBadTheLineIs) {
    const std::string texts = "/glconfig/vi/glconfig.txt";
    net::Json icons{{{"gameId", 40}, {"kindGame", 2}}, {{"gameId", 1001}, {"kindGame", 2}}};
    portal.web.put(texts, {net::Json{{"resources", {{"gameCategory", icons}}},
                                     {"config", {{"msgSIGN_OUT", "the club's"}, {"lbNickName", "Who?"}}}}
                               .dump()});
    auto areTheClubs = [&] {
        return shell::TextContentConstants::SIGN_OUT == "the club's" && shows("game_1001") &&
               !shows("game_41");
    };
    for (auto fault : {UnsteadyLine::lost, UnsteadyLine::hotspot}) {
        storeSignIn("matkhau");
        http.disturb(texts, fault, 2);
        startAtPortal();
        for (int i = 0; i < 2; ++i) {
            settle();
            advance(1s);
        }
        until([&] { return shows("menuGame"); });
        EXPECT_TRUE(areTheClubs());
    }
    for (auto fault : {UnsteadyLine::lost, UnsteadyLine::late}) {
        for (bool isSignedIn : {true, false}) {
            if (!isSignedIn) root->logOut();
            http.disturb(texts, fault, fault == UnsteadyLine::late ? 1 : 11);
            startAtPortal();
            settle();
            for (int i = 0; i < 10; ++i) {
                advance(1s);
                settle();
            }
            until([&] { return shows(isSignedIn ? "menuGame" : "btnLogin"); });
            advance(15s);
            settle();
            EXPECT_FALSE(areTheClubs());
            if (isSignedIn) {
                root->slideToTable();
                advance(1s);
                root->slideToMenu();
            } else {
                signIn("an");
            }
            EXPECT_FALSE(shows("splashScreen"));
            advance(1s);
            EXPECT_TRUE(areTheClubs());
        }
    }
    root->logOut();
    EXPECT_EQ(text("txtNickName/placeholder"), "Who?");
}

TEST_F(StartTest, AMessageOutlivesTheSlideThatItComesWith) {
    startOffline();
    root->slideToTable();
    advance(1s);
    root->slideToMenu();
    root->notice("no table there");
    advance(1s);
    EXPECT_TRUE(shows("_compoNotify"));
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), "no table there");
}

TEST_F(StartTest, WhoAgreesToWaitForASlowNetworkWaits) {
    start();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
    bool waits = false;
    root->startUp().askToWait([&] { waits = true; });
    press("_compoNotify/btnAgree");
    EXPECT_TRUE(waits);
}

TEST_F(StartTest, TheFirstStartAsksForTheLanguageAndNoOtherDoes) {
    startAtPortal();
    until([&] { return shows("LanguageSelectPopup"); });
    EXPECT_FALSE(shows("LanguageSelectPopup/btnClose"));
    press("LanguageSelectPopup/btnOk");
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_TRUE(device::fileExists(device::cacheFolder() + "/vi/1.0/atlasGeneral.png"));
    startAtPortal();
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_FALSE(shows("LanguageSelectPopup"));
}

TEST_F(StartTest, ALaterStartAsksForAllAtOnceAndAnewForWhatHasMoved) {
    const std::string first = "/global/config/apiconfig_online.txt", texts = "/glconfig/vi/glconfig.txt",
                      moved = "/moved/vi/glconfig.txt";
    auto asked = [&](const std::string& path) {
        return std::ranges::count(portal.web.asked(), path, &club::Asked::path);
    };
    auto configs = [&] { return std::ranges::count(portal.calls(), "config"); };
    std::string api;
    auto call = http.send({.address = portal.web.address(first)},
                          [&](const device::HttpAnswer& answer) { api = answer.body; });
    until([&] { return !api.empty(); });
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    for (bool isMoved : {false, true}) {
        settle();
        std::promise<void> go;
        std::string now = isMoved ? base::replaceAll(api, "/glconfig/", "/moved/") : api;
        portal.web.put(first, [now, isGone = go.get_future().share()](const club::Asked&) {
            isGone.wait();
            return club::Answer{now};
        });
        portal.web.put(moved, {R"({"config": {"msgSIGN_OUT": "moved"}})"});
        auto before = std::pair(configs(), asked(texts));
        startAtPortal();
        until([&] {
            return std::pair(configs(), asked(texts)) == std::pair(before.first + 1, before.second + 1);
        });
        EXPECT_FALSE(shows("menuGame"));
        go.set_value();
        until([&] { return shows("menuGame"); });
        EXPECT_EQ(asked(texts), before.second + 1);
        EXPECT_EQ(asked(moved), isMoved);
        EXPECT_EQ(shell::TextContentConstants::SIGN_OUT == "moved", isMoved);
    }
}

TEST_F(StartTest, ADeviceThatSpeaksAnotherLanguageStartsInEnglish) {
    device::setLanguages({"zh-CN"});
    start();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
    press("playOfflineOffer/btnPlayOffline");
    until([&] { return shows("menuGame/game_40"); });

    startAtPortal();
    until([&] { return shows("LanguageSelectPopup"); });
    press("LanguageSelectPopup/btnOk");
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_EQ(InfoStoredOnClientManager::getLanguage(), "en");
}

TEST_F(StartTest, WithoutAChoiceOfLanguagesItIsOneThatShips) {
    device::setLanguages({"zh-CN"});
    portal.web.put("/global/config/apiconfig_online.txt",
                   {R"({"APIWebServicePath": ")" + portal.web.address("/mobile/api") +
                    R"(", "APIServiceTemplate": {"CONFIG": "config"}})"});
    startAtPortal();
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_EQ(root->languageId(), "en");
}

TEST_F(StartTest, ALanguageThatIsNoPlainNameIsNotOffered) {
    auto offered = account::LanguageSelectPopup::languagesOf(
        {{"l_menu", {{{"name", "x"}, {"value", "../x"}}, {{"name", "ไทย"}, {"value", "th"}}}}});
    ASSERT_EQ(offered.size(), 1u);
    EXPECT_EQ(offered[0].value, "th");
}

TEST_F(StartTest, AStoredSignInLeadsToTheMenuAndIsRenewed) {
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    until([&] { return coins() == "250,000" && !root->account().loginToken().empty(); });

    // The portal knows him now, and refuses what comes without a token.
    shell::UserOfflineInfoManager::unlockLocalGame(false);
    startAtPortal();
    until([&] { return shows("categoryGame") && !root->account().loginToken().empty(); });
    EXPECT_EQ(std::ranges::count(portal.calls(), "login"), 2);

    root->logOut();
    EXPECT_TRUE(shows("loginScreen"));
    EXPECT_FALSE(InfoStoredOnClientManager::getInfoLoginByEmailAndPass());
    EXPECT_EQ(InfoStoredOnClientManager::getNick() + InfoStoredOnClientManager::getPass(), "");
}

TEST_F(StartTest, WhatAFastPlayerAsksForWaitsUntilHeIsSignedIn) {
    std::promise<void> go;
    portal.beforeAnswer = [end = go.get_future().share()](const club::Asked& asked) {
        if (asked.form.at("apiName") == "login") end.wait();
    };
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->load(*root, "FRIEND", {"1001"}, {});
    root->endLoad(); // he leaves that again
    root->openLink("DienDan");
    go.set_value();
    until([&] { return !root->account().listVipInfo.empty(); });
    settle();
    auto calls = portal.calls();
    EXPECT_EQ(std::ranges::count(calls, "login"), 1);
    EXPECT_EQ(std::ranges::count(calls, "getListFriend"), 0);
    EXPECT_EQ(std::ranges::count(calls, "getlinkbytype"), 1);
    EXPECT_FALSE(std::ranges::any_of(calls, [](auto& call) { return call.starts_with("!"); }));
}

TEST_F(StartTest, ALostSignInIsTriedAgainByItself) {
    portal.lose("login");
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    settle();
    EXPECT_EQ(root->account().loginToken(), "");
    advance(15s);
    until([&] { return coins() == "250,000"; });
    settle();
    advance(60s);
    EXPECT_EQ(std::ranges::count(portal.calls(), "login"), 2);
}

TEST_F(StartTest, ALostSignInIsMadeUpForWithTheFirstTokenThatComes) {
    portal.gives = true;
    portal.lose("login");
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return std::ranges::count(portal.calls(), "login") == 1; });
    root->openLink("DienDan"); // whatever asks the club for something
    until([&] { return coins() == "250,000"; });
    EXPECT_EQ(root->account().loginInfo->pub, 1041001);
    until([&] { return std::ranges::count(portal.calls(), "GetInfoOfUserBonusDailyDay") == 1; });
}

TEST_F(StartTest, ARefusedSignInLeadsToTheLoginScreen) {
    storeSignIn("sai");
    startAtPortal();
    until([&] { return shows("loginScreen"); });
    EXPECT_FALSE(root->account().loginInfo);
    EXPECT_FALSE(InfoStoredOnClientManager::getInfoLoginByEmailAndPass());
    // The form has them: the club may only have been busy.
    auto password = screen->find<stage::TextInput>("txtPassword");
    EXPECT_EQ(screen->find<stage::TextInput>("txtNickName")->text() + password->text(), "ansai");
    password->setText("matkhau");
    press("login_btn");
    until([&] { return !root->account().loginToken().empty(); });
    screen->pressKey("Escape"); // too late: he is on his way
    advance(1s);
    EXPECT_EQ(coins(), "250,000");
    root->logOut();
    EXPECT_EQ(password->text(), "");
}

TEST_F(StartTest, WhosePasswordWasChangedElsewhereIsAskedForTheNewOne) {
    enter();
    {
        auto held = portal.hold();
        portal.accounts[0].password = "moi";
    }
    portal.expireTokens();
    press("XepHangPanel");
    advance(1s);
    until([&] { return shows("loginScreen"); });
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), "Sai tên đăng nhập hoặc mật khẩu");
    back();
    EXPECT_FALSE(shows("_compoNotify")); // nor does the page say that there is no server
    screen->find<stage::TextInput>("txtPassword")->setText("moi");
    press("login_btn");
    until([&] { return !root->account().loginToken().empty(); });
}

TEST_F(StartTest, WhomASocialNetworkSignsInFindsAnEmptyForm) {
    shell::LoginInfo info;
    info.nickName = info.rawPass = "thuha";
    info.isLoginWithOpenID = true;
    InfoStoredOnClientManager::saveInfoLoginByEmailAndPass(info);
    startOffline();
    root->logOut();
    EXPECT_EQ(screen->find<account::Field>("txtNickName")->text(), "");
}

TEST_F(StartTest, ASignInBySocialNetworkIsRenewedWithTheFieldsThatTheClubNames) {
    enter();
    auto templates = root->webserviceInfo().get("APIServiceTemplate");
    templates["RENEW_TOKEN_OPENID"] = "renewtoken&player={0}&token={1}";
    root->webserviceInfo().set("APIServiceTemplate", templates);
    root->account().loginInfo->isLoginWithOpenID = true;
    root->account().setLoginToken("");
    root->checkRefeshGoldInfo();
    settle();
    auto asked = portal.web.asked();
    auto renewal = std::ranges::find_if(
        asked, [](auto& each) { return each.body.find("apiName=renewtoken") != std::string::npos; });
    ASSERT_NE(renewal, asked.end());
    EXPECT_EQ(renewal->form.at("player"), "1001");
    EXPECT_FALSE(renewal->form.contains("uid"));
}

TEST_F(StartTest, WhoseSocialSignInIsAnsweredWithATokenAloneKeepsTheClubsGames) {
    portal.serveStrangers("renewtoken", [this](const club::Portal::Call& call) {
        return club::Portal::row({{"token", portal.signedIn(*call.account)["token"]}});
    });
    enter();
    root->account().loginInfo->isLoginWithOpenID = true;
    root->account().setLoginToken("");
    root->checkRefeshGoldInfo();
    until([&] { return !root->account().loginToken().empty(); });
    EXPECT_FALSE(root->account().getIsLoginLocal());
}

TEST_F(StartTest, WhoSignsUpWhereTheConfigurationWasRefusedFindsTheFieldForTheDigits) {
    InfoStoredOnClientManager::setLanguage("vi");
    for (int refusals : {1, 3}) {
        portal.serveStrangers("config", [refusals](auto&) mutable {
            return refusals-- > 0 ? club::Portal::refusal("") : club::Portal::row({{"IsOpenExchange", true}});
        });
        startAtPortal();
        until([&] { return shows("BtnPlayOffline"); });
        back();
        press("btnLogin");
        press("register_btn");
        until([&] { return shows("capcha/picture"); });
        settle();
        EXPECT_FALSE(shows("_compoNotify"));
        EXPECT_EQ(root->features().isOpenExchange, refusals == 1);
    }
}

TEST_F(StartTest, SigningUpSaysWhatIsWrongFirst) {
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("BtnPlayOffline"); });
    press("btnLogin");
    press("register_btn");
    struct Case {
        std::string name, password, seenAs, digits, wrong, reason;
    };
    for (auto& [name, password, seenAs, digits, wrong, reason] :
         std::vector<Case>{{"", "", "", "", "txtUserName", "Tên đăng nhập không hợp lệ"},
                           {"tâm", "", "Tâm", "1", "txtPassword", "Mật khẩu không hợp lệ"},
                           {"tâm", "ế", "", "1", "txtDisplayName", "Tên hiển thị không hợp lệ"},
                           {"À", "ế", "Tâm", "1", "txtUserName", "Tên đăng nhập không được có dấu"},
                           {"tam¿", "ế", "Tâm", "1", "txtPassword", "Mật khẩu phải là chữ không dấu"},
                           {"tam¿", "%41=&", "Tâm & Tí", "", "txtCapcha", ""}}) {
        std::map<std::string, std::string> typed{{"txtUserName", name},
                                                 {"txtPassword", password},
                                                 {"txtDisplayName", seenAs},
                                                 {"txtCapcha", digits}};
        auto field = [&](const std::string& each) {
            return screen->find<account::Field>("containerRegister/" + each);
        };
        for (auto& [each, text] : typed) field(each)->reset(text);
        press("btnRegister");
        bool isTold = shows("_compoNotify");
        EXPECT_EQ(isTold ? screen->find<stage::Text>("txt_Notify")->text() : "", reason);
        for (auto& [each, text] : typed)
            EXPECT_EQ(field(each)->child("note")->visible, each == wrong) << each;
        if (isTold) back();
    }
    EXPECT_EQ(std::ranges::count(portal.calls(), "register_v3"), 0);
}

class SignUpTest : public StartTest {
protected:
    struct Form {
        std::string name, password = "bimat", nick = "Tâm", digits = ""; // else those on the picture
    };
    void signUp(const Form& form) {
        InfoStoredOnClientManager::setLanguage("vi");
        startAtPortal();
        until([&] { return shows("BtnPlayOffline"); });
        press("btnLogin");
        press("register_btn");
        until([&] { return shows("capcha/picture"); });
        settle();
        type("txtUserName", form.name);
        type("txtPassword", form.password);
        type("txtDisplayName", form.nick);
        type("txtCapcha", form.digits.empty() ? std::to_string(portal.digits) : form.digits);
        press("btnRegister");
    }
    void type(const char* field, const std::string& text) {
        screen->find<account::Field>(std::string("containerRegister/") + field)->reset(text);
    }
};

TEST_F(SignUpTest, AnAccountThatIsMadeAfterAllSignsInAndKeepsItsPassword) {
    signUp({"tam¿", "%41=&", "Tâm & Tí=1", "1"});
    until([&] { return shows("_compoNotify"); });
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), "Mã xác nhận không đúng");
    EXPECT_EQ(screen->find<account::Field>("txtUserName")->text(), "tam¿");
    until([&] { return shows("capcha/picture"); });
    back();
    type("txtCapcha", std::to_string(portal.digits));
    press("btnRegister");
    screen->pressKey("Escape"); // the form closes, the answer still comes
    EXPECT_FALSE(root->isLoading);
    until([&] { return !root->account().loginToken().empty(); });
    EXPECT_EQ(portal.accountsNow().back().nick, "Tâm & Tí=1");
    for (auto& asked : portal.web.asked()) {
        if (asked.body.find("register_v3") == std::string::npos) continue;
        EXPECT_EQ(asked.form.at("channelId") + "/" + asked.form.at("supchannelId"), "18/0");
    }
    EXPECT_EQ(InfoStoredOnClientManager::getPass(), "%41=&");
    advance(1s);
    EXPECT_TRUE(shows("menuGame"));
}

// The club has heard it, or may have: else he would try again, and read that his name is taken.
TEST_F(SignUpTest, WhoseNewAccountIsntConfirmedIsOfferedToSignInWithIt) {
    for (auto fault : {UnsteadyLine::lost, UnsteadyLine::hotspot}) {
        std::string name = "tam" + std::to_string(fault);
        http.disturb("register_v3", fault);
        signUp({name});
        until([&] { return shows("_compoNotify"); });
        EXPECT_THAT(text("txt_Notify"), testing::HasSubstr("có thể tài khoản " + name + " đã được tạo"));
        advance(1s);
        press("_compoNotify/btnFirst");
        until([&] { return !root->account().loginToken().empty(); });
        EXPECT_EQ(root->account().loginInfo->nickName, name);
        root->logOut();
    }
}

TEST_F(SignUpTest, WhoseNewAccountIsConfirmedLateIsNoLongerAskedToSignInWithIt) {
    std::promise<void> late;
    portal.beforeAnswer = [isLate = late.get_future().share()](const club::Asked& asked) {
        if (asked.form.at("apiName") == "register_v3") isLate.wait();
    };
    signUp({"tam"});
    until([&] { return portal.accountsNow().back().name == "tam"; });
    advance(25s);
    EXPECT_TRUE(shows("_compoNotify/btnFirst"));
    late.set_value();
    until([&] { return !root->account().loginToken().empty(); });
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(StartTest, ASocialNetworkSignsInOrSaysWhyNot) {
    struct Case {
        const char *key, *token, *answer, *email, *notice;
        int asked; // how often the club is
    };
    const char *me = R"({"name": "Thu Hà", "email": "thuha@example.org"})", *failed = "Đăng nhập thất bại!";
    for (auto& [key, token, answer, email, notice, asked] :
         {Case{"facebook", "", me, "", "", 0}, // he has closed Facebook's own dialog
          Case{"facebook", "F", R"({"name": "Thu Hà"})", "", failed, 0},
          Case{"facebook", "F", "", "", failed, 0}, Case{"google", "", "", "", failed, 0},
          Case{"google", "", "", "x@example.org", "Sai tên đăng nhập hoặc mật khẩu", 1},
          Case{"facebook", "F", me, "", "", 2}}) {
        SCOPED_TRACE(std::string(key) + token + answer + email);
        club::Phone phone;
        phone.answerAlone();
        phone.facebook->token = token;
        phone.facebook->answer = answer;
        phone.google->account.email = email;
        InfoStoredOnClientManager::setLanguage("vi");
        startAtPortal();
        until([&] { return shows("SocialKeys"); });
        auto signIns = [&] {
            return std::ranges::count_if(
                portal.calls(), [](auto& call) { return call == "login" || call == "register_openid"; });
        };
        auto before = signIns();
        press(key);
        until([&] { return !root->isLoading; });
        EXPECT_EQ(shows("_compoNotify") ? screen->find<stage::Text>("txt_Notify")->text() : "", notice);
        EXPECT_EQ(signIns() - before, asked);
        if (asked == 2) {
            EXPECT_EQ(root->account().loginInfo->email, "thuha@example.org");
            EXPECT_EQ(InfoStoredOnClientManager::getPass(), ""); // the network's token is none
            root->logOut();
            EXPECT_THAT(phone.asked, testing::Contains("facebook.signOut"));
            EXPECT_EQ(screen->find<account::Field>("txtNickName")->text(), "");
        }
        root = nullptr;
        screen = nullptr; // before the phone
    }
}

TEST_F(StartTest, WhoIsntSignedInReadsWhetherTheClubHasRefusedHim) {
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("playnow"); });
    settle();
    for (auto& [status, reason] :
         {std::pair(502, "Không thể kết nối máy chủ"), {403, "Đăng nhập thất bại!"}}) {
        portal.web.put("/mobile/api", {.status = status});
        press("playnow");
        until([&] { return shows("_compoNotify"); });
        EXPECT_EQ(text("txt_Notify"), reason);
        back();
    }
}

TEST_F(StartTest, WhoPlaysAtOnceKeepsHisAccount) {
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    std::set<int> players;
    for (int i = 0; i < 2; ++i) {
        until([&] { return shows("playnow"); });
        press("playnow");
        until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
        players.insert(root->account().loginInfo->userId);
        root->logOut();
    }
    EXPECT_EQ(players.size(), 1u);
    EXPECT_EQ(std::ranges::count(portal.calls(), "RegisterInstantPlayApi"), 1);
}

TEST_F(StartTest, WhoSignsInAfterOfflinePlayHasTheWholeMenu) {
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("BtnPlayOffline"); });
    press("BtnPlayOffline");
    advance(1s);
    EXPECT_TRUE(shows("menuGame"));
    EXPECT_FALSE(shows("categoryGame"));
    root->logOut();
    until([&] { return root->features().IsActiveRegCapcha; });
    press("btnLogin");
    press("register_btn");
    until([&] { return shows("capcha/picture"); });
    root->logOut();
    press("playnow");
    until([&] { return shows("menuGame"); });
    until([&] {
        advance(100ms); // the splash stands for a while
        return !shows("splashScreen");
    });
    EXPECT_TRUE(shows("categoryGame"));
    auto asked = portal.web.asked();
    EXPECT_EQ(std::ranges::count(asked, "/glconfig/vi/glconfig.txt", &club::Asked::path), 2);
    EXPECT_FALSE(net::VeskClient::isConnectLocal);
}

TEST_F(StartTest, WhoSignsInAfterOfflinePlayMayTryAgain) {
    InfoStoredOnClientManager::setLanguage("vi");
    startAtPortal();
    until([&] { return shows("BtnPlayOffline"); });
    press("BtnPlayOffline");
    advance(1s);
    root->logOut();
    settle();
    device::setConnected(false);
    press("playnow");
    until([&] { return shows("_compoNotify/btnOK"); });
    EXPECT_FALSE(shows("playOfflineOffer"));
    back(); // tries again as well
    until([&] { return shows("_compoNotify/btnOK"); });
    press("_compoNotify/btnOK");
    until([&] { return shows("_compoNotify/btnOK"); });
    device::setConnected({});
    press("_compoNotify/btnOK");
    until([&] {
        advance(100ms);
        return shows("categoryGame") && !shows("splashScreen");
    });
}

TEST_F(StartTest, AnAnswerWithoutSenseRefusesNobody) {
    for (std::string body : {"5", R"({"status": 1})"}) {
        auto signIns = std::make_shared<std::atomic<int>>(0);
        portal.web.put("/mobile/api", [=](const club::Asked& asked) {
            if (asked.form.at("apiName") == "config") return club::Answer{R"({"status": 1, "data": [{}]})"};
            ++*signIns;
            return club::Answer{body};
        });
        storeSignIn("matkhau");
        startAtPortal();
        until([&] { return *signIns > 0 && !loop.isPending(); });
        EXPECT_TRUE(shows("menuGame")) << body;
        EXPECT_TRUE(InfoStoredOnClientManager::getInfoLoginByEmailAndPass()) << body;
        EXPECT_EQ(*signIns, 1) << body;
    }
}

TEST_F(StartTest, ARefusedSignInTakesNobodyFromATable) {
    std::promise<void> seated;
    portal.web.put("/mobile/api", [isSeated = seated.get_future().share()](const club::Asked& asked) {
        if (asked.form.at("apiName") == "config") return club::Answer{R"({"status": 1, "data": [{}]})"};
        isSeated.wait();
        return club::Answer{R"({"status": 0})"};
    });
    storeSignIn("sai");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->slideToTable();
    advance(1s);
    seated.set_value();
    settle();
    EXPECT_TRUE(root->account().loginInfo);
    root->slideToMenu();
    advance(1s);
    until([&] { return shows("loginScreen"); });
}

// The club lets him play online from today on.
TEST_F(StartTest, WhoIsSignedInWhileHePlaysOfflineCanLeaveHisTable) {
    std::promise<void> seated;
    portal.beforeAnswer = [isSeated = seated.get_future().share()](const club::Asked& asked) {
        if (asked.form.at("apiName") == "login") isSeated.wait();
    };
    storeSignIn("matkhau");
    shell::UserOfflineInfoManager::unlockLocalGame(false);
    startAtPortal();
    until([&] { return shows("games/game_40"); });
    press("games/game_40");
    until([&] { return shows("dealCards_btn"); });
    advance(1s);
    seated.set_value();
    until([&] { return !root->account().loginToken().empty(); });
    screen->pressKey("Escape");
    advance(1s);
    EXPECT_TRUE(shows("categoryGame"));
}

// A club may issue a new password for its game servers with each sign-in.
TEST_F(StartTest, WhoPlaysWhileHeIsStillBeingSignedInGetsToHisTableAndBack) {
    club::GameServer server;
    std::vector<std::string> tried;
    std::promise<void> refused;
    server.onMessage = [&](const net::Message& message) {
        if (message.controllerId != 0 || message.requestId != 1) return;
        tried.push_back(message.content["pw"]);
        if (tried.size() > 1)
            return server.send({0, 1, {{"id", 1001}, {"un", "1001"}, {"zn", "ZVoro"}, {"ep", 0}}});
        server.send({0, 1, {{"ec", 1}, {"ep", 1}}});
        refused.set_value();
    };
    portal.beforeAnswer = [isRefused = refused.get_future().share()](const club::Asked& asked) {
        if (asked.form.at("apiName") == "login") isRefused.wait();
    };
    portal.accounts[0].signIns = 1;
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->urlGamePath().servers[40] = server.key();
    root->loadGame(40);
    until([&] { return net::VeskClient::getInstance().getME() != nullptr; });
    EXPECT_EQ(tried, (std::vector<std::string>{"game-an", "game-an-1"}));
    EXPECT_EQ(InfoStoredOnClientManager::getInfoLoginByEmailAndPass()->pass, "game-an-1");

    // His token is renewed while he sits there, and then his line breaks.
    server.send({0, 49, {{"st", "session"}}});
    {
        auto still = portal.hold();
        portal.accounts[0].signIns = 2;
    }
    bool isRenewed = false;
    root->signInAnew([&] { isRenewed = true; });
    until([&] { return isRenewed; });
    server.cut();
    until([&] { return !server.isConnected(); });
    advance(3s);
    until([&] { return server.isConnected(); });
    server.send({0, 49, {{"rs", false}, {"st", "another"}}});
    until([&] { return tried.size() == 3; });
    EXPECT_EQ(tried.back(), "game-an-2");
}

TEST_F(StartTest, WhatABoardPaysAfterHeHasLeftItShowsInTheMenu) {
    club::GameServer server;
    server.onMessage = [&](const net::Message& message) {
        if (message.controllerId == 0 && message.requestId == 1)
            server.send({0, 1, {{"id", 1001}, {"un", "1001"}, {"zn", "ZVoro"}, {"ep", 0}}});
    };
    enter();
    root->urlGamePath().servers[40] = server.key();
    root->loadGame(40);
    until([&] { return net::VeskClient::getInstance().getME() != nullptr; });
    advance(1s);
    screen->pressKey("Escape");
    advance(1s);
    until([&] { return coins() == "250,000"; });
    settle();
    portal.setCoin(1001, 750000);
    advance(21s);
    until([&] { return coins() == "750,000"; });
}

TEST_F(StartTest, WhoIsRefusedBeforeTheTableHasArrivedReadsWhy) {
    startOffline();
    root->slideToTable();
    advance(100ms);
    screen->find("gameLoader")
        ->raise(session::CustomEvent(session::CustomEvent::REMOVE_GAME, {.message = "Login Fail!"}));
    advance(1s);
    EXPECT_TRUE(shows("menuGame"));
    EXPECT_TRUE(shows("_compoNotify"));
}

TEST_F(StartTest, ASignOutEndsTheWayToATable) {
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->loadGame(40);
    root->logOut();
    until([&] { return !ui::DynamicAssetsManager::atlases("40").empty(); });
    advance(1s);
    EXPECT_TRUE(shows("loginScreen"));
}

// He was asked whether to sign out before the table was ready.
TEST_F(StartTest, WhoSignsOutWhileATableSlidesInDoesntSitThere) {
    club::GameServer server;
    server.onMessage = [](auto&) {};
    portal.serve("roomgame", [&](auto&) { return club::Portal::row({{"serverid", server.key()}}); });
    enter();
    root->loadGame(40);
    screen->find<menu::MenuGame>("menuGame")->onSignOut();
    until([&] { return shows("gameLoader") && server.isConnected(); });
    press("btnAgree");
    advance(1s);
    EXPECT_TRUE(shows("loginScreen"));
    EXPECT_FALSE(shows("gameLoader"));
    until([&] { return !server.isConnected(); });
}

TEST_F(StartTest, TheLookForAGamesServerEndsAfterAWhileAndWhenThePlayerGoesBack) {
    portal.web.put("/global/config/apiconfig_online.txt",
                   {R"({"APIWebServicePath": ")" + portal.web.address("/mobile/api") +
                    R"(", "APIServiceTemplate": {"CONFIG": "config", "ROOM_GAME": "roomgame&uid={0}"}})"});
    std::promise<void> left;
    std::atomic<bool> isAsked = false;
    portal.web.put("/mobile/api", [&, hasLeft = left.get_future().share()](const club::Asked& asked) {
        std::string name = asked.form.at("apiName");
        if (name == "config") return club::Answer{R"({"status": 1, "data": [{}]})"};
        if (name != "roomgame")
            return club::Answer{R"({"status": 1, "data": [{"token": "t", "islocalgame": "0"}]})"};
        isAsked = true;
        hasLeft.wait();
        return club::Answer{R"({"status": 0, "message": "late"})"};
    });
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->loadGame(48);
    until([&] { return isAsked.load(); });
    advance(24s);
    EXPECT_TRUE(shows("gameLoader/btnMenu"));
    advance(2s);
    EXPECT_TRUE(shows("menuGame"));
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), shell::TextContentConstants::CANNOT_LOAD_WS);
    screen->pressKey("Escape");

    isAsked = false;
    root->loadGame(40);
    until([&] { return isAsked.load(); });
    advance(1s);
    EXPECT_TRUE(shows("gameLoader/back_btn"));
    screen->pressKey("Escape");
    advance(1s);
    left.set_value();
    settle();
    EXPECT_TRUE(shows("menuGame"));
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(StartTest, NothingElseOpensWhileAGameIsOnItsWay) {
    startOffline();
    root->loadGame(40);
    EXPECT_TRUE(root->isLoading);
    until([&] { return shows("dealCards_btn"); });
    EXPECT_FALSE(root->isLoading);
}

TEST_F(StartTest, TheMenuAndTheNextTableHaveTheCoinsThatAnOfflineTableHasLeft) {
    startOffline();
    root->loadGame(40);
    until([&] { return shows("dealCards_btn"); });
    advance(1s);
    net::VeskClient::getInstance().getME()->setVariable("c", 92000);
    screen->pressKey("Escape");
    advance(1s);
    EXPECT_EQ(coins(), "92,000");
    root->loadGame(40);
    until([&] { return shows("dealCards_btn"); });
    EXPECT_EQ(screen->find<stage::Text>("gameLoader/txtCoin")->text(), "92,000");
}

TEST_F(StartTest, TheAccountOfTheLocalBoardNeedsNoServer) {
    storeSignIn("matkhau", 111111);
    startAtPortal();
    until([&] { return shows("menuGame"); });
    root->loadGame(40);
    until([&] { return shows("dealCards_btn"); });
}

TEST_F(StartTest, AnAnswerForSomebodyWhoHasLeftIsDropped) {
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return std::ranges::count(portal.calls(), "login") == 1; });
    root->logOut();
    settle();
    EXPECT_EQ(root->account().loginToken(), "");
    EXPECT_TRUE(shows("loginScreen"));
}

TEST_F(StartTest, WhatTheClubHasToSayGreetsThePlayer) {
    portal.web.put("/mobile/api", [](const club::Asked& asked) {
        if (asked.form.at("apiName") == "config") return club::Answer{R"({"status": 1, "data": [{}]})"};
        return club::Answer{
            R"({"status": 1, "data": [{"token": "t", "islocalgame": "0", "message": [{"mess": "hello"}]}]})"};
    });
    storeSignIn("matkhau");
    startAtPortal();
    until([&] { return shows("_compoNotify/txt_Notify"); });
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), "hello");
}

TEST_F(StartTest, APhoneWhoseServicesReportLateStartsOnce) {
    club::Phone phone;
    InfoStoredOnClientManager::setLanguage("vi");
    portal.web.put("/global/config/version_online.txt",
                   {R"({"versionAndroid": "99", "messagevi": "new", "message": "-"})"});
    startAtPortal();
    until([&] { return bool(phone.app->fetched); });
    advance(10s);
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_THAT(phone.asked, testing::Contains(testing::StartsWith("alert new ")));
    phone.app->fetched(false);
    settle();
    EXPECT_EQ(std::ranges::count(portal.calls(), "config"), 1);
    root->setShakeOn(true);
    EXPECT_EQ(phone.asked.back(), "vibrate 1000");
}

TEST_F(StartTest, WhoeverMustUpgradeIsToldSoWheneverHeWantsToPlay) {
    club::Phone phone;
    phone.app->isPresent = false;
    portal.web.put("/global/config/version_online.txt",
                   {R"({"versionAndroid": "99", "mustUpgrade": true, "androidLink": "market://details"})"});
    enter();
    std::string alert = "alert " + stage::Clip::caption("must-upgrade");
    auto told = [&] {
        return std::ranges::count_if(phone.asked, [&](auto& each) { return each.starts_with(alert); });
    };
    EXPECT_EQ(told(), 1);
    root->loadGame(40);
    EXPECT_EQ(told(), 2);
    advance(1s);
    EXPECT_TRUE(shows("menuGame"));
}

TEST_F(StartTest, APhoneThatStartsWithoutANetworkIsToldSo) {
    club::Phone phone;
    phone.app->isPresent = false;
    device::setConnected(false);
    start();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
    press("playOfflineOffer/btnPlayOffline");
    until([&] { return shows("menuGame/game_40"); });
    device::setConnected({});
    EXPECT_THAT(phone.asked,
                testing::Contains("alert " + shell::TextContentConstants::CHECK_CONNECTION + " OK"));
}

TEST_F(StartTest, WithoutAMessageBoxOfItsOwnTheDeviceShowsOurs) {
    club::Phone phone;
    phone.app->isPresent = false;
    device::setAlerter({});
    device::setConnected(false);
    startOffline();
    device::setConnected({});
    EXPECT_TRUE(shows("nativeAlert/btnFirst"));
    advance(500ms);
    screen->pressKey("Escape");
    EXPECT_FALSE(shows("nativeAlert"));
    EXPECT_TRUE(shows("menuGame/game_40"));
}

TEST_F(StartTest, NoAnswerIsWaitedForLongerThanTenSeconds) {
    InfoStoredOnClientManager::setLanguage("vi");
    std::promise<void> end;
    auto isEnded = end.get_future().share();
    // What comes last first: it needs those before it.
    for (auto& [path, next] : {std::pair("/glconfig/vi/glconfig.txt", "BtnPlayOffline"),
                               {"/mobile/api", "playOfflineOffer/btnPlayOffline"},
                               {"/global/config/apiconfig_online.txt", "playOfflineOffer/btnPlayOffline"}}) {
        auto isAsked = std::make_shared<std::atomic<bool>>(false);
        portal.web.put(path, [=](const club::Asked&) {
            *isAsked = true;
            isEnded.wait();
            return club::Answer{};
        });
        device::Store("places").set("webApi", nullptr); // a first start asks for one after the other
        startAtPortal();
        until([&] { return isAsked->load(); });
        advance(10s);
        until([&] { return shows(next); });
    }
    end.set_value();
}

TEST_F(StartTest, BrokenAnswersDontHoldUpTheStart) {
    InfoStoredOnClientManager::setLanguage("vi");
    for (auto& [path, answer] : std::vector<std::pair<std::string, club::Answer>>{
             {"/glconfig/vi/glconfig.txt", {.status = 404}},
             {"/glconfig/vi/glconfig.txt", {.body = "<html>"}},
             {"/mobile/api", {.body = R"({"status": 1, "data": [{}]})"}},
             {"/mobile/api", {.body = R"({"status": 0, "message": ""})"}}}) {
        portal.web.put(path, answer);
        startAtPortal();
        settle();
        advance(10s); // texts may have got lost
        until([&] { return shows("BtnPlayOffline"); });
    }
    // An answer that can't be read is none.
    portal.web.put("/mobile/api", {.body = "<html>"});
    startAtPortal();
    until([&] { return shows("playOfflineOffer/btnPlayOffline"); });
}

TEST_F(StartTest, AFailedStartSpeaksThePlayersLanguage) {
    InfoStoredOnClientManager::setLanguage("en");
    portal.web.put("/mobile/api", {.body = R"({"status": 0})"});
    startAtPortal();
    until([&] { return shows("txt_Notify"); });
    EXPECT_EQ(screen->find<stage::Text>("txt_Notify")->text(), "Can't connect to the server");
    until([&] { return shows("BtnPlayOffline"); });
    EXPECT_TRUE(shows("txt_Notify")); // the club's art has come meanwhile, and he may not have read it
}

} // namespace
