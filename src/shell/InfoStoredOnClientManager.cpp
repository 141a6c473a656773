#include "shell/InfoStoredOnClientManager.h"
#include "base/Random.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Store.h"
#include "shell/LanguageManager.h"
#include "shell/RC4.h"
#include <nlohmann/json.hpp>

namespace shell {

using Manager = InfoStoredOnClientManager;

namespace {

// A store of enciphered texts. With a `key`, all that is written belongs to its value, see Store::setBeside.
class Secrets {
public:
    explicit Secrets(const char* name, const char* key = nullptr) : store(name), key(key) {}

    bool has(const char* name) const { return store.get(name).is_string(); }
    std::string get(const char* name) const { return decipher(base::text(store.get(name))); }
    double number(const char* name) const {
        double value = base::toNumber(get(name));
        return std::isfinite(value) ? value : 0;
    }
    int integer(const char* name) const {
        return static_cast<int>(std::clamp(number(name), -2147483648.0, 2147483647.0));
    }
    void set(const std::vector<std::pair<const char*, std::string>>& values) {
        Json stored;
        for (auto& [name, text] : values) stored[name] = encipher(text);
        write(stored);
    }
    void remove(const std::vector<const char*>& names) {
        Json stored;
        for (auto name : names) stored[name] = nullptr;
        write(stored);
    }

private:
    void write(const Json& values) { key ? store.setBeside(key, values) : store.set(values); }

    device::Store store;
    const char* key;
};

constexpr auto record = "InfoLoginByEmailAndPass";
Secrets login() { return Secrets(record); }
// What changes about the account that is signed in here. In another window the player may have signed out
// meanwhile, or in as somebody else.
Secrets ownLogin() { return Secrets(record, "userId"); }
Secrets gifts() { return Secrets("GifAds"); }
std::string bit(bool value) { return value ? "1" : "0"; }

bool storeCampaign(Secrets store, const char* key, const std::string& id, bool keepsWhenEmpty) {
    if (store.has(key) && (store.get(key) == id || (keepsWhenEmpty && id.empty()))) return false;
    store.set({{key, id}});
    return !id.empty();
}

} // namespace

void Manager::saveInfoLoginByEmailAndPass(const LoginInfo& info) {
    login().set({{"associationId", std::to_string(info.associationId)},
                 {"associationName", info.associationName},
                 {"associationNameId", info.associationNameId},
                 {"avatarPath", info.avatarPath},
                 {"coin", base::numberText(info.coin)},
                 {"email", info.email},
                 {"goldKhuyenMai", info.goldKhuyenMai},
                 {"goldLogin", info.goldLogin},
                 {"goldVipPoint", info.goldVipPoint},
                 {"messageUnread", std::to_string(info.messageUnread)},
                 {"nickName", info.nickName},
                 {"displayName", info.displayName},
                 {"pass", info.pass},
                 {"userId", std::to_string(info.userId)},
                 {"birth", info.birth},
                 {"rawPass", info.rawPass},
                 {"isLoginedWithOpenId", bit(info.isLoginWithOpenID)},
                 {"isOwner", bit(info.isOwner)},
                 {"openIDDomain", info.openIDDomain}});
}

std::optional<LoginInfo> Manager::getInfoLoginByEmailAndPass() {
    Secrets stored = login();
    if (!stored.has("email") || !stored.has("pass")) return std::nullopt;
    LoginInfo info;
    info.associationId = stored.integer("associationId");
    info.associationName = stored.get("associationName");
    info.associationNameId = stored.get("associationNameId");
    info.avatarPath = stored.get("avatarPath");
    info.coin = stored.number("coin");
    info.email = stored.get("email");
    info.goldKhuyenMai = stored.get("goldKhuyenMai");
    info.goldLogin = stored.get("goldLogin");
    info.goldVipPoint = stored.get("goldVipPoint");
    info.messageUnread = stored.integer("messageUnread");
    info.nickName = stored.get("nickName");
    info.displayName = stored.get("displayName");
    info.pass = stored.get("pass");
    info.userId = stored.integer("userId");
    info.birth = stored.get("birth");
    info.rawPass = stored.get("rawPass");
    info.isLoginWithOpenID = stored.get("isLoginedWithOpenId") == "1";
    info.isOwner = stored.get("isOwner") == "1";
    info.openIDDomain = stored.get("openIDDomain");
    return info;
}

void Manager::saveNickNameAndPass(const std::string& nick, const std::string& rawPass) {
    ownLogin().set({{"nickName", nick}, {"rawPass", rawPass}});
}
void Manager::savePass(const std::string& pass) { ownLogin().set({{"pass", pass}}); }
void Manager::saveStateUpdateInformation(const std::string& state) { ownLogin().set({{"birth", state}}); }
void Manager::setCoin(double coin) { ownLogin().set({{"coin", base::numberText(coin)}}); }
void Manager::setAvatarPath(const std::string& path) { ownLogin().set({{"avatarPath", path}}); }
void Manager::setDisplayName(const std::string& name) { ownLogin().set({{"displayName", name}}); }
void Manager::setTokenOpenID(const std::string& token) {
    if (!token.empty()) ownLogin().set({{"tokenopenid", token}});
}
std::string Manager::getTokenOpenID() { return login().get("tokenopenid"); }
std::string Manager::getNick() { return login().get("nickName"); }
std::string Manager::getPass() { return login().get("rawPass"); }
std::string Manager::getEmail() { return login().get("email"); }

void Manager::clearSaveInfo() {
    ownLogin().remove({"associationId", "associationName", "associationNameId", "avatarPath", "coin", "email",
                       "goldKhuyenMai", "goldLogin", "goldVipPoint", "messageUnread", "userId", "birth",
                       "pass", "isLoginedWithOpenId", "isOwner", "openIDDomain", "tokenopenid"});
}
void Manager::clearNickNameAndRawPass() { ownLogin().remove({"nickName", "rawPass"}); }

void Manager::saveInstantAccount(const Known& account) {
    Secrets("Instant").set({{"name", account.name}, {"password", account.password}});
}
std::optional<Manager::Known> Manager::getInstantAccount() {
    Secrets stored("Instant");
    if (!stored.has("name") || !stored.has("password")) return std::nullopt;
    return Known{stored.get("name"), stored.get("password")};
}

void Manager::forgetInstantAccount() { Secrets("Instant", "name").remove({"name", "password"}); }

std::string Manager::getUniqeID() {
    Secrets stored("LUD");
    if (!stored.has("lud")) {
        base::Random random;
        std::string id = "IOs_" + base::numberText(random.unit());
        if (!device::kind().isPhone()) {
            id.clear();
            for (int i = 0; i < 39; ++i) id += std::to_string(random.between(i == 0 ? 1 : 0, 9));
        }
        stored.set({{"lud", id}});
    }
    return stored.get("lud");
}

void Manager::setLanguage(const std::string& code) {
    Secrets("lang").set({{"language", code.empty() ? LanguageManager::DefaultLanguage : code}});
}
std::string Manager::getLanguage() {
    std::string code = Secrets("lang").get("language");
    return base::isPlainName(code) ? code : LanguageManager::DefaultLanguage;
}
bool Manager::getIsShowSetLanguage() { return Secrets("lang").has("language"); }

void Manager::setResourcesInfo(const std::string& versions) {
    Secrets("Resource").set({{"resourcesInfo", versions}});
}
std::map<std::string, std::string> Manager::getCurrentResourcesInfo() {
    std::map<std::string, std::string> versions;
    for (auto& entry : base::split(Secrets("Resource").get("resourcesInfo"), "#")) {
        auto parts = base::split(entry, ";");
        if (!parts[0].empty()) versions[parts[0]] = parts.size() > 1 ? parts[1] : "";
    }
    return versions;
}

bool Manager::setCampainIDReturnChangeOrNot(const std::string& id) {
    return storeCampaign(Secrets("CID"), "cid", id, false);
}
bool Manager::setCampainIDReturnChangeOrNotBranch(const std::string& id) {
    return storeCampaign(Secrets("CIDB"), "cidb", id, true);
}
std::string Manager::getCampainIDBranch() { return Secrets("CIDB").get("cidb"); }

void Manager::setDataGiftAds(const Gift& gift) {
    gifts().set({{"adsSessionID", std::to_string(gift.adsSessionID)},
                 {"adsType", std::to_string(gift.adsType)},
                 {"adsDateTime", base::numberText(gift.adsDateTime)},
                 {"rewardCoin", base::numberText(gift.rewardCoin)}});
}
void Manager::resetDataGiftAds() { gifts().remove({"adsSessionID", "adsType", "adsDateTime", "rewardCoin"}); }
std::optional<Manager::Gift> Manager::getDataGiftAds() {
    Secrets stored = gifts();
    for (auto key : {"adsSessionID", "adsType", "adsDateTime"}) {
        if (stored.get(key).empty()) return std::nullopt;
    }
    return Gift{stored.integer("adsSessionID"), stored.integer("adsType"), stored.number("adsDateTime"),
                stored.number("rewardCoin")};
}

} // namespace shell
