#include "shell/Account.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "net/VeskClient.h"
#include "shell/InfoStoredOnClientManager.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "shell/UserOfflineInfoManager.h"
#include "ui/Format.h"

namespace shell {

using Stored = InfoStoredOnClientManager;

void Account::setLoginToken(const std::string& newToken) {
    token = newToken;
    Stored::setTokenOpenID(token);
    while (!token.empty() && !listWSCallAfterLogin.empty()) {
        Later what = listWSCallAfterLogin.front();
        listWSCallAfterLogin.erase(listWSCallAfterLogin.begin());
        onToken(what);
    }
}

std::optional<ApiRequest> Account::takeRenewal(const std::string& newToken, const Json& answer) {
    if (!ways.empty()) {
        const SignInChange::Known way = ways.front();
        bool isRefused = change.isRefused(Stored::getKnown(), way, answer);
        ways.erase(ways.begin());
        if (isRefused && !ways.empty()) return signInBy(ways.front());
        if (!newToken.empty()) {
            if (isRefused) return std::nullopt; // it is for another account
            if (way != Stored::getKnown()) takeNames(base::element(base::member(answer, "data"), 0));
            change.settle(way);
        }
    }
    if (!newToken.empty()) takeIssuedPass(base::text(base::element(base::member(answer, "data"), 0), "pass"));
    onRenewal(answer);
    if (!newToken.empty() && newToken != token) setLoginToken(newToken); // else the club has refused him
    return std::nullopt;
}

// What comes with another name.
void Account::takeNames(const Json& signIn) {
    loginInfo->displayName = base::text(signIn, "disname");
    Stored::setDisplayName(loginInfo->displayName);
}

void Account::takeIssuedPass(const std::string& issued) {
    if (issued.empty() || !loginInfo) return;
    loginInfo->pass = issued;
    Stored::savePass(issued);
    onIssuedPass(issued);
}

bool Account::getIsLoginLocal() const {
    return isLoginLocalGame || UserOfflineInfoManager::isOnlyLocalGame();
}

bool Account::checkValidCallWS(Later what) { return !getIsLoginLocal() && checkValidCallWS2(what); }

bool Account::checkValidCallWS2(Later what) {
    if (!token.empty()) return true;
    if (std::ranges::find(listWSCallAfterLogin, what) == listWSCallAfterLogin.end()) {
        listWSCallAfterLogin.push_back(what);
    }
    return false;
}

void Account::initializeUserAcountOffline() {
    isLoginLocalGame = net::VeskClient::isConnectLocal = true;
    LoginInfo info;
    info.userId = localUserId;
    info.nickName = info.displayName = TextContentConstants::APP_NAME;
    info.coin = 100000;
    info.message = "[]";
    loginInfo = info;
}

void Account::endSignIn() {
    bool isSocial = loginInfo && loginInfo->isLoginWithOpenID;
    loginInfo.reset();
    setLoginToken("");
    change.forget();
    // Nothing of the account for offline play is stored: what is there belongs to whoever signed in before.
    if (isLoginLocalGame) return;
    Stored::clearSaveInfo();
    Stored::resetDataGiftAds();
    if (isSocial) Stored::clearNickNameAndRawPass(); // the form can't sign him in
}

void Account::logOut() {
    endSignIn();
    if (isLoginLocalGame) return;
    Stored::clearNickNameAndRawPass();
    change.forget();
}

Account::Device Account::getDeviceInfo() const {
    auto& kind = device::kind();
    static const char* const systems[]{"Desktop", "Android", "iOS"};
    std::string maker = systems[kind.system],
                info = maker + "|" + Settings::VERSION + "|" + maker + kind.version + "|" + maker;
    if (kind.isPhone()) info += std::string("|") + Settings::VERSION;
    return {.DeviceInfo = info,
            .version = Settings::VERSION,
            .did = getUniqueId(),
            .token = token,
            .packagename = Settings::PACKAGE_NAME,
            .platform = kind.isPhone() ? kind.system + 1 : 0};
}

std::string Account::languageID() const { return LanguageManager::languageId; }

std::string Account::getUserLoginID() const {
    return loginInfo && loginInfo->userId != -1 ? std::to_string(loginInfo->userId) : "";
}

std::optional<ApiRequest> Account::getInfoReToken() {
    ways.clear();
    if (!loginInfo) return std::nullopt;
    if (loginInfo->isLoginWithOpenID) {
        return ApiRequest{configuration.templateOf("RENEW_TOKEN_OPENID"),
                          {std::to_string(loginInfo->userId), Stored::getTokenOpenID()}};
    }
    ways = change.ways(Stored::getKnown());
    return signInBy(ways.front());
}

ApiRequest Account::signInBy(const SignInChange::Known& way) const {
    return {configuration.templateOf("LOGINOPENID_2"),
            {base::escape(way.name), ui::StringUtils::encodeToByteString(way.password), "0",
             loginInfo->openIDDomain, pushToken}};
}

std::string Account::getUniqueId() {
    if (device::kind().system != device::Kind::android) return Stored::getUniqeID();
    std::string id = device::mobile().deviceId(Settings::text("deviceIdSalt"));
    return id.empty() ? Stored::getUniqeID() : id;
}

std::string Account::getOSAndVersionInfo() {
    switch (device::kind().system) {
    case device::Kind::android: return std::string("A_") + Settings::VERSION;
    case device::Kind::ios: return std::string("I_") + Settings::VERSION;
    default: return "";
    }
}

} // namespace shell
