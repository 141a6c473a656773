#include "app/ServerConfig.h"
#include "base/Text.h"
#include "device/Device.h"
#include "device/Store.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"

namespace app {

using shell::LanguageManager;
using shell::Settings;

ServerConfig::ServerConfig(shell::WebserviceInfo& api, shell::URLGamePath& paths) : api(api), paths(paths) {
    api.on(shell::WebserviceInfo::LOAD_CONFIG_WS, this, &ServerConfig::onLoadConfigWS);
}

void ServerConfig::loadWebserviceConfig() {
    secondTry.restart();
    askAgain();
}

void ServerConfig::askAgain() {
    configPlace.clear();
    if (!api.isReady()) askAhead();
    api.init(paths.apiConfig());
}

void ServerConfig::askAhead() {
    const device::Store places("places");
    std::string webApi = base::text(places.get("webApi")), texts = base::text(places.get("texts"));
    bool isSameClub = base::text(places.get("configServer")) == Settings::text("configServer");
    if (!isSameClub || !shell::isSafeAddress(webApi) || !device::isConnected()) return;
    askConfig(webApi, base::text(places.get("request")));
    if (shell::isSafeAddress(texts)) askTexts(texts);
}

void ServerConfig::keepPlaces() {
    device::Store("places").set({{"configServer", Settings::text("configServer")},
                                 {"webApi", api.wsPath()},
                                 {"request", api.templateOf("CONFIG")},
                                 {"texts", api.text("GLConfigPath")}});
}

void ServerConfig::onLoadConfigWS() {
    if (!api.isReady() || !device::isConnected()) return failConfig();
    configTime.restart();
    if (configPlace != api.wsPath() + api.templateOf("CONFIG")) {
        askConfig(api.wsPath(), api.templateOf("CONFIG"));
    } else if (configAnswer) {
        takeConfig();
    }
}

void ServerConfig::askConfig(const std::string& webApi, const std::string& request) {
    if (config) config->destroy();
    configPlace = webApi + request;
    configAnswer.reset();
    config.emplace(webApi);
    config->callWebService({request}, {this, &ServerConfig::onConfig}, {this, &ServerConfig::onConfigError});
}

void ServerConfig::onConfig(const std::string& answer) {
    configAnswer = answer;
    if (configTime.isRunning()) takeConfig();
}

void ServerConfig::onConfigError() {
    configPlace.clear();
    if (configTime.isRunning()) failConfig();
}

void ServerConfig::failConfig() {
    configTime.stop();
    if (config) config->destroy();
    if (!secondTry.isRunning()) return onLoadWebConfigError();
    secondTry.stop();
    askAgain();
}

void ServerConfig::takeConfig() {
    configTime.stop();
    keepPlaces();
    Json parsed = base::parseJson(*std::exchange(configAnswer, {})).value_or(Json());
    bool isRefused = base::integer(parsed, "status") != 1;
    refusals = isRefused ? refusals + 1 : 0;
    if (isRefused) return onCompleteLoadWebConfig(false);
    const Json& data = base::element(base::member(parsed, "data"), 0);
    for (auto key : {"PhoneNumber", "SupportLink", "Viber"}) {
        if (auto text = base::text(data, key); !text.empty()) api.set(key, text);
    }
    api.set("IsShowPopUpEvents", base::flag(data, "IsShowPopUpEvents"));
    if (auto numbers = base::text(data, "HotLine"); !numbers.empty())
        api.set("HotLine", base::split(numbers, ","));
    auto games = base::parseJson(base::text(data, "GameAndConfigPath"));
    if (games && games->is_object()) paths.setGameAndConfigPath(std::move(*games));
    paths.imagePath = api.text("ImagePath");
    if (isCountryGood()) api.set("IsActiveCheckLocation", false); // what costs money is open there
    features.apply(api, data);
    onCompleteLoadWebConfig(true);
}

// The first configuration that asks for it lets it be looked up.
bool ServerConfig::isCountryGood() {
    if (!api.flag("IsActiveCheckLocation")) return true;
    if (country) {
        country->load();
    } else {
        country.emplace(api.text("LinkCheckLocation"), base::Call<bool>(this, &ServerConfig::onCountry),
                        api.flag("CheckLocationConditionTypeAND"));
    }
    return country->isShow();
}

// What was closed until it was known where the player is opens with another configuration.
void ServerConfig::onCountry(bool isGood) {
    if (isGood && api.flag("IsActiveCheckLocation")) loadWebserviceConfig();
}

void ServerConfig::setOffline() {
    forgetTexts();
    configTime.stop();
    if (config) config->destroy();
    api.setApiConfigOffline();
    paths.imagePath = api.text("ImagePath");
    features = {};
}

void ServerConfig::loadGLConfig(bool isNoNetwork) {
    std::string base = api.text("GLConfigPath");
    if (isNoNetwork || base.empty()) {
        forgetTexts();
        return takeTexts(std::nullopt);
    }
    textsTime.restart();
    if (textsPlace != base + LanguageManager::languageId) {
        askTexts(base);
    } else if (textsAnswer) {
        takeTexts(std::exchange(textsAnswer, {}));
    }
}

void ServerConfig::askTexts(const std::string& base) {
    textsPlace = base + LanguageManager::languageId;
    textsAnswer.reset();
    textsRetry.stop();
    texts =
        device::Http::current().send({.address = paths.gameLoaderConfig(base, LanguageManager::languageId)},
                                     {this, &ServerConfig::onTexts});
}

void ServerConfig::onTexts(const device::HttpAnswer& answer) {
    bool isMissing = answer.status >= 400 && answer.status < 500; // the server is well, and hasn't got them
    textsAnswer = answer.isGood() ? base::parseJson(answer.body) : std::nullopt;
    if (!textsAnswer) textsPlace.clear();
    if (!textsAnswer && !isMissing && api.isReady()) {
        // Once nobody waits for them any more, they are asked for less and less often.
        base::Time later = std::clamp<base::Time>(textsRetry.period * 2, 15s, 1min);
        return textsRetry.restart(textsTime.isRunning() ? 1s : later);
    }
    if (textsTime.isRunning()) takeTexts(std::exchange(textsAnswer, {}));
}

void ServerConfig::takeTexts(std::optional<Json> downloaded) {
    textsTime.stop();
    useTexts(std::move(downloaded));
    onLoadedGLConfig();
}

bool ServerConfig::takeLateTexts() {
    if (!textsAnswer) return false;
    useTexts(std::exchange(textsAnswer, {}));
    return true;
}

void ServerConfig::forgetTexts() {
    textsPlace.clear();
    textsAnswer.reset();
    textsRetry.stop();
    texts.reset();
}

void ServerConfig::useTexts(std::optional<Json> downloaded) {
    if (downloaded) textsPlace.clear(); // the next ones are asked for anew
    configObj =
        Settings::packaged("glconfig-" + LanguageManager::packaged(LanguageManager::languageId) + ".json");
    if (downloaded && base::member(*downloaded, "config").is_object()) {
        // A club may not know all texts that this program has.
        Json known = std::move(configObj["config"]);
        known.update((*downloaded)["config"]);
        configObj = std::move(*downloaded);
        configObj["config"] = std::move(known);
    }
    Json icons = base::listOf(base::member(configObj, "resources"), "gameCategory");
    base::completeAddresses(icons);
    if (!icons.empty()) paths.setGameIconPath(std::move(icons));
    shell::TextContentConstants::updateValueWithLanguage(base::member(configObj, "config"));
}

std::string ServerConfig::text(std::string_view key) const {
    return base::text(base::member(base::member(configObj, "config"), key));
}

} // namespace app
