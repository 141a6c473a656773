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

void Account::takeRenewal(const std::string& newToken, const Json& answer) {
    onRenewal(answer);
    if (!newToken.empty() && newToken != token) setLoginToken(newToken); // else the club has refused him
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
    // Nothing of the account for offline play is stored: what is there belongs to whoever signed in before.
    if (isLoginLocalGame) return;
    Stored::clearSaveInfo();
    Stored::resetDataGiftAds();
    if (isSocial) Stored::clearNickNameAndRawPass(); // the form can't sign him in
}

void Account::logOut() {
    endSignIn();
    if (!isLoginLocalGame) Stored::clearNickNameAndRawPass();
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

std::optional<ApiRequest> Account::getInfoReToken() const {
    if (!loginInfo) return std::nullopt;
    if (loginInfo->isLoginWithOpenID) {
        return ApiRequest{configuration.templateOf("RENEW_TOKEN_OPENID"),
                          {std::to_string(loginInfo->userId), Stored::getTokenOpenID()}};
    }
    return ApiRequest{configuration.templateOf("LOGINOPENID_2"),
                      {base::escape(Stored::getNick()),
                       ui::StringUtils::encodeToByteString(Stored::getPass()), "0", loginInfo->openIDDomain,
                       pushToken}};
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
