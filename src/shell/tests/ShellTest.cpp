#include "base/Package.h"
#include "base/Text.h"
#include "club/Portal.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/Store.h"
#include "kit/Kit.h"
#include "net/VeskClient.h"
#include "shell/Account.h"
#include "shell/Answer.h"
#include "shell/Features.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "shell/RC4.h"
#include "shell/Settings.h"
#include "shell/URLGamePath.h"
#include "shell/UserOfflineInfoManager.h"
#include <filesystem>
#include <fstream>

using namespace shell;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using Stored = InfoStoredOnClientManager;

namespace {

class ShellTest : public LoopTest {
protected:
    ShellTest() {
        device::waitForDisk(); // from the test before
        std::filesystem::remove_all(home);
        std::filesystem::create_directories(home);
        device::setHome(home);
        device::Store::reopen();
        Settings::load();
        LanguageManager::languageId = "vi";
    }
    std::string home = std::filesystem::temp_directory_path() / ("shell-" + std::to_string(getpid()));
};

TEST_F(ShellTest, StoredTextsKeepTheirForm) {
    for (std::string text : {"", "an", "café", "Bình Định 😀"}) EXPECT_EQ(decipher(encipher(text)), text);
    EXPECT_EQ(encipher("café"), "7550f8ea"); // as devices hold it already
    EXPECT_EQ(decipher("0x" + base::replaceAll(encipher("an"), "a", "A")), "an");
}

TEST(AnswerTest, AZeroMayBeLeftOut) {
    const std::pair<const char*, std::optional<int>> verdicts[]{
        {R"({"status": "1", "message": "ok"})", 1},
        {R"({"Result": 1, "Data": {}})", 1},
        {R"({"status": 0, "message": ""})", 0},
        {R"({"message": "Sai mật khẩu"})", 0},
        {"{}", std::nullopt},
        {R"({"error": "busy"})", std::nullopt}, // from something before the club
        {"[]", std::nullopt}};
    for (auto& [answer, meant] : verdicts) EXPECT_EQ(verdictOf(Json::parse(answer)), meant) << answer;

    const std::pair<const char*, bool> records[]{
        {R"({"key": 0, "nick": ""})", true},
        {R"({"key": "0"})", true},
        {R"({"key": 1})", false},
        {R"({"nick": "an", "uid": 7})", true},
        {R"({"nick": "an", "guild": ""})", false}, // whoever says that would say 0, too
        {"null", false}};
    for (auto& [record, isMeant] : records) EXPECT_EQ(isZero(Json::parse(record), "key"), isMeant) << record;
}

TEST_F(ShellTest, TheSignInIsThereAfterANewStart) {
    LoginInfo info = LoginInfo::parse(Json::parse(R"({"uid": "77", "nick": "an", "disname": "Ân", "pass": "p",
        "coin": "100.000", "friends": "12,34", "isowner": "1", "isregister": 1})"));
    EXPECT_EQ(info.coin, 100000);
    EXPECT_EQ(info.listFriendsID, ",12,34,");
    EXPECT_TRUE(info.isRegister && info.isOwner);
    EXPECT_EQ(LoginInfo::parse({{"coin", 1234.5}}).coin, 1234.5);
    info.rawPass = "mật=khẩu&";
    Stored::saveInfoLoginByEmailAndPass(info);
    Stored::setTokenOpenID("t");
    Stored::setTokenOpenID("");
    device::Store::reopen();
    auto found = Stored::getInfoLoginByEmailAndPass();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->userId, 77);
    EXPECT_EQ(found->displayName, "Ân");
    EXPECT_EQ(Stored::getPass(), "mật=khẩu&");
    EXPECT_EQ(Stored::getTokenOpenID(), "t");
    std::string file;
    for (auto& each : std::filesystem::recursive_directory_iterator(home)) {
        if (each.is_regular_file()) file += *device::readFile(each.path());
    }
    EXPECT_EQ(file.find("khẩu"), file.npos);

    WebserviceInfo configuration;
    Account offline(configuration);
    offline.initializeUserAcountOffline();
    net::VeskClient::isConnectLocal = false;
    offline.logOut();
    EXPECT_TRUE(Stored::getInfoLoginByEmailAndPass());
    Account(configuration).logOut();
    EXPECT_FALSE(Stored::getInfoLoginByEmailAndPass());
    Stored::saveNickNameAndPass("an", "x");
    EXPECT_FALSE(Stored::getInfoLoginByEmailAndPass());
}

TEST_F(ShellTest, SmallThingsAreKept) {
    EXPECT_FALSE(Stored::getIsShowSetLanguage());
    Stored::setLanguage("my");
    EXPECT_EQ(Stored::getLanguage(), "my");
    std::string id = Account::getUniqueId();
    EXPECT_EQ(id.size(), 39u);
    device::Store::reopen();
    EXPECT_EQ(Account::getUniqueId(), id);

    EXPECT_TRUE(Stored::setCampainIDReturnChangeOrNotBranch("a"));
    EXPECT_FALSE(Stored::setCampainIDReturnChangeOrNotBranch(""));
    EXPECT_FALSE(Stored::setCampainIDReturnChangeOrNotBranch("a"));
    EXPECT_TRUE(Stored::setCampainIDReturnChangeOrNot("a"));
    EXPECT_FALSE(Stored::setCampainIDReturnChangeOrNot(""));
    EXPECT_TRUE(Stored::setCampainIDReturnChangeOrNot("a"));

    for (int game : {40, 34, 40}) UserOfflineInfoManager::addRecentGame(game);
    EXPECT_THAT(UserOfflineInfoManager::getRecentGameList(), ElementsAre(40, 34));
    EXPECT_EQ(UserOfflineInfoManager::getGameCount()[0].count, 2);

    Stored::setResourcesInfo("1;5#40;7");
    EXPECT_EQ(Stored::getCurrentResourcesInfo().at("40"), "7");
    Stored::setDataGiftAds({1, 2, 1.7e12, 500});
    EXPECT_EQ(Stored::getDataGiftAds()->adsDateTime, 1.7e12);
    Stored::resetDataGiftAds();
    EXPECT_FALSE(Stored::getDataGiftAds());
}

TEST_F(ShellTest, TheDeviceSuggestsALanguage) {
    std::pair<std::string, const char*> cases[]{
        {"en-US", "en"}, {"vi-VN", "vi"}, {"fr-FR", "km"}, {"en", "km"}, {"th-TH", "th"}};
    for (auto& [tag, expected] : cases) {
        device::setLanguages({tag, "vi-VN"});
        LanguageManager::Init();
        EXPECT_EQ(LanguageManager::languageId, expected) << tag;
    }
    device::setLanguages({});
}

TEST_F(ShellTest, GamesAndTheirPlaces) {
    URLGamePath paths;
    EXPECT_EQ(paths.getGameConfig(1000)->linkKey, "Lucky");
    EXPECT_EQ(paths.GameIconOfflinePath().size(), 2u);
    EXPECT_EQ(paths.MenuFunctionLeftReview().size(), 1u);
    EXPECT_EQ(paths.apiConfig(), ""); // no server is set
    paths.setGameAndConfigPath(Json::parse(R"({"40": {"gamePath": "x", "configPath": "../../x"}})"));
    EXPECT_EQ(paths.getGameConfig(40)->configPath, "");
    EXPECT_EQ(paths.packagedConfigPath(40), "tlmn.txt");
    EXPECT_FALSE(paths.getGameConfig(34));
}

TEST_F(ShellTest, AStoresReviewClosesWhatThatStoreAsksFor) {
    using device::Kind;
    WebserviceInfo configuration;
    Features features;
    auto closed = [&](Kind::System system) {
        device::kind().system = system;
        features.apply(configuration, {{"IsOpenExchange", true}});
        std::vector<bool> result{!features.isOpenExchange, features.isCloseNapGold,
                                 features.IsCloseNapGoldForAndroid()};
        device::kind() = {};
        return result;
    };
    for (std::string store : {"IOs_", "Android_"})
        configuration.set("IsCloseNapGoldPass" + store + Settings::VERSION, true);
    EXPECT_THAT(closed(Kind::desktop), ElementsAre(false, false, false));
    EXPECT_THAT(closed(Kind::android), ElementsAre(true, true, true));
    EXPECT_THAT(closed(Kind::ios), ElementsAre(true, true, false));

    EXPECT_TRUE(features.isOpenNapGold);
    configuration.set("IsActiveCheckLocation", true);
    EXPECT_THAT(closed(Kind::desktop), ElementsAre(true, true, false));
    EXPECT_FALSE(features.isOpenNapGold);
}

TEST_F(ShellTest, OnlyNamesAndNumbersAreTheSameInTwoLanguages) {
    std::map<std::string, Json> texts;
    for (std::string language : {"vi", "en", "km"}) {
        texts[language] = Settings::packaged("glconfig-" + language + ".json")["config"];
        EXPECT_EQ(texts[language].size(), texts["vi"].size());
        for (auto question : {"ConfirmStartMatchMessage", "ConfirmStartMatchMessageWithRules"}) {
            EXPECT_NE(base::text(texts[language], question).find("{1}"), std::string::npos) << "no bet";
        }
    }
    std::vector<std::string> same;
    for (auto& [key, text] : texts["vi"].items()) {
        ASSERT_TRUE(texts["en"].contains(key) && texts["km"].contains(key)) << key;
        bool isText = key.starts_with("msg") || key.starts_with("lb") || key.ends_with("Message") ||
                      key.starts_with("Rule") || key.starts_with("Title");
        if (isText && text != "" &&
            (text == texts["en"][key] || text == texts["km"][key] || texts["en"][key] == texts["km"][key])) {
            same.push_back(key);
        }
    }
    EXPECT_THAT(same, testing::IsEmpty());
}

// Tells when it is asked for a new token: then one is under way, and further calls have to wait.
struct RenewedAccount : Account {
    using Account::Account;
    std::function<void()> onRenewal;
    std::optional<ApiRequest> getInfoReToken() override {
        if (onRenewal) onRenewal();
        return Account::getInfoReToken();
    }
};

// Signed in at the portal.
class ApiTest : public ShellTest {
protected:
    ApiTest() {
        Settings::load(portal.writeSettings(home));
        configuration.init(URLGamePath().apiConfig());
        until([&] { return configuration.isReady(); });
    }
    WebServiceControler::Complete note(std::string name) {
        return [this, name](const std::string& answer) {
            heard.push_back(name);
            last = Json::parse(answer);
        };
    }
    void signIn(const std::string& password = "matkhau") {
        WebServiceControler call(configuration.wsPath());
        call.isAppendUID = false;
        call.callWebService(
            {configuration.templateOf("LOGINOPENID_2"),
             {"an", base::join({"109", "97", "116", "107", "104", "97", "117"}, ","), "0", "", ""}},
            note("login"));
        until([&] { return !heard.empty(); });
        account.loginInfo = LoginInfo::parse(last["data"][0]);
        account.loginInfo->rawPass = password;
        Stored::saveInfoLoginByEmailAndPass(*account.loginInfo);
        account.setLoginToken(last["data"][0]["token"]);
        heard.clear();
    }
    void ask(const std::string& name) {
        WebServiceControler(configuration.wsPath())
            .callWebService({name}, note(name),
                            [this, name](auto&, auto& error) { heard.push_back(name + ": " + error); });
    }

    device::Http http;
    club::Portal portal;
    WebserviceInfo configuration;
    RenewedAccount account{configuration};
    WebApi api{account};
    std::vector<std::string> heard;
    Json last;
};

TEST_F(ApiTest, AnExpiredTokenIsRenewedOnceAndAnswersComeInOrder) {
    signIn();
    ask("GetUserBaseInfo");
    until([&] { return heard.size() == 1; });
    EXPECT_EQ(last["Data"]["Gold"], 250000);
    portal.expireTokens();
    heard.clear();
    account.onRenewal = [&] {
        ask("EventLobby");
        ask("hotnews");
    };
    ask("VipInfoUser");
    until([&] { return heard.size() == 3; });
    EXPECT_THAT(heard, ElementsAre("VipInfoUser", "EventLobby", "hotnews"));
    auto calls = portal.calls();
    EXPECT_EQ(std::ranges::count(calls, "login"), 2); // the second one renewed the token
    EXPECT_EQ(last["Data"]["echo"], "1001");
}

TEST_F(ApiTest, ATokenThatAnotherSignInHasReplacedIsRenewed) {
    signIn();
    portal.signedIn(portal.accounts[0]); // in another window
    ask("hotnews");
    until([&] { return heard.size() == 1; });
    EXPECT_EQ(last["Data"]["echo"], "1001");
    account.setLoginToken("forgotten"); // by the club: its signature looks wrong there
    ask("hotnews");
    until([&] { return heard.size() == 2; });
    EXPECT_EQ(last["Data"]["echo"], "1001");
}

TEST_F(ApiTest, ASignatureThatStaysWrongIsToldAfterOneRenewal) {
    signIn();
    portal.serve("hotnews", [](auto&) { return net::Json{{"status", 1003}}; });
    ask("hotnews");
    until([&] { return heard.size() == 1; });
    EXPECT_EQ(last["status"], 1003);
    EXPECT_EQ(std::ranges::count(portal.calls(), "login"), 2);
}

TEST_F(ApiTest, WhatWentOutBeforeANewTokenCameIsAskedAgainWithIt) {
    signIn();
    std::string token = account.getDeviceInfo().token;
    account.setLoginToken("");
    ask("hotnews");
    account.setLoginToken(token);
    until([&] { return heard.size() == 1; });
    EXPECT_EQ(last["Data"]["echo"], "1001");
    EXPECT_EQ(std::ranges::count(portal.calls(), "login"), 1);
}

TEST_F(ApiTest, ARenewalThatFailsIsToldToItsCaller) {
    signIn("sai");
    portal.expireTokens();
    ask("VipInfoUser");
    until([&] { return heard.size() == 1; });
    EXPECT_THAT(heard, ElementsAre("VipInfoUser: " + TextContentConstants::CANNOT_LOAD_WS));
}

TEST_F(ApiTest, ACancelledCallIsNeverSentAndHoldsNobodyUp) {
    signIn();
    portal.expireTokens();
    account.onRenewal = [&] {
        WebServiceControler dropped(configuration.wsPath());
        dropped.callWebService({"EventBoxTop"}, note("dropped"));
        ask("EventLobby");
        dropped.destroy();
    };
    ask("VipInfoUser");
    until([&] { return heard.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("VipInfoUser", "EventLobby"));
}

TEST_F(ApiTest, ASignOutEndsWhatWasAskedAndWhoeverComesNextIsSomebodyElse) {
    portal.web.put("/known", club::Answer{.headers = {{"Set-Cookie", "who=an; Path=/"}}});
    auto known = device::Http::current().send({.address = portal.web.address("/known")},
                                              [&](auto&) { heard.push_back("known"); });
    until([&] { return !heard.empty(); });
    heard.clear();
    signIn();
    EXPECT_TRUE(portal.web.asked().back().headers.contains("Cookie"));
    bool answered = false;
    WebServiceControler(configuration.wsPath())
        .callWebService(
            {"VipInfoUser"}, [&] { answered = true; }, [&] { answered = true; });
    account.logOut();
    api.forgetPlayer();
    signIn();
    ask("EventLobby");
    until([&] { return !heard.empty(); });
    EXPECT_FALSE(answered);
    EXPECT_FALSE(portal.web.asked().back().headers.contains("Cookie"));
}

TEST_F(ApiTest, ValuesGoInWhole) {
    signIn();
    WebServiceControler(configuration.wsPath())
        .callWebService({"sendofflinemessagetouser&uid={0}&uidreceive={1}&messsend={2}",
                         {"1001", "7", "a=b&uid=9 %41+đ"}},
                        note("message"));
    until([&] { return heard.size() == 1; });
    auto asked = portal.web.asked().back();
    EXPECT_EQ(asked.form["messsend"], "a=b&uid=9 %41+đ");
    EXPECT_EQ(asked.form["uid"], "1001");
    EXPECT_EQ(portal.calls().back(), "sendofflinemessagetouser");
}

TEST_F(ApiTest, TheSignatureCoversTheValuesInTheirOrder) {
    struct User : Account {
        using Account::Account;
        Device getDeviceInfo() const override { return {"d", "1.0.5", "abc", "T", "club", 0}; }
        std::string getUserLoginID() const override { return "123"; }
    } user(configuration);
    WebApi other(user);
    ask("getListFriend");
    until([&] { return heard.size() == 1; });
    // MD5 of "getListFriend" "123" "1.0.5" "abc" "T".
    EXPECT_EQ(portal.web.asked().back().form["sign"], "be20769fcf81f6b7d295099898908dff");
}

TEST_F(ApiTest, WhatTheServerAddsOutlivesOfflinePlay) {
    configuration.set("SupportLink", "https://example.org/chat");
    configuration.clearApiConfigOffline(); // as each sign-out does
    EXPECT_EQ(configuration.text("SupportLink"), "https://example.org/chat");
    configuration.setApiConfigOffline();
    EXPECT_EQ(configuration.text("SupportLink"), "https://127.0.0.1/");
    configuration.clearApiConfigOffline();
    EXPECT_EQ(configuration.text("SupportLink"), "https://example.org/chat");
}

TEST_F(ApiTest, AConfigurationThatHasMovedIsFound) {
    const std::string old = "/global/config/apiconfig_online.txt";
    portal.web.put("/moved", {R"({"APIWebServicePath": " https://example.org/api\n"})"});
    portal.web.put(old, club::Answer{"", 301, "text/html", false, {{"Location", "/moved"}}});
    configuration.init(URLGamePath().apiConfig());
    until([&] { return configuration.wsPath() == "https://example.org/api"; });
}

TEST_F(ApiTest, APasswordNeverGoesToAnUnsafePlace) {
    bool ended = false;
    configuration.on(WebserviceInfo::LOAD_CONFIG_WS, &configuration, [&] { ended = true; });
    for (auto place : {"http://example.org/api", "ftp://example.org/api"}) {
        portal.web.put("/global/config/apiconfig_online.txt",
                       {R"({"APIWebServicePath": ")" + std::string(place) + R"("})"});
        configuration.init(URLGamePath().apiConfig());
        until([&] { return std::exchange(ended, false); });
        EXPECT_EQ(configuration.wsPath(), "https://example.org/api"); // of the first one
    }
    EXPECT_FALSE(isSafeAddress("http://127.0.0.1.example.org/x"));
    EXPECT_FALSE(isSafeAddress("http://127.0.0.1:x@example.org/x"));
    EXPECT_FALSE(isSafeAddress("http://localhost:/x"));
    EXPECT_TRUE(isSafeAddress("http://127.0.0.1:8080/x"));
    EXPECT_TRUE(isSafeAddress("http://LocalHost"));
    EXPECT_TRUE(isSafeAddress("http://[::1]/" + std::string(100000, 'a')));
}

TEST_F(ShellTest, ASettingMayNameItself) {
    std::ofstream(home + "/settings.json") << R"({"images": "{images}/x"})";
    Settings::load(home + "/settings.json");
    EXPECT_EQ(Settings::packaged("apiconfig.json")["ImagePath"], "{images}/x");
}

} // namespace
