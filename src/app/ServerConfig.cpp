#include "app/ServerConfig.h"
#include "base/Text.h"
#include "device/Device.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"

namespace app {

using shell::LanguageManager;

ServerConfig::ServerConfig(shell::WebserviceInfo& api, shell::URLGamePath& paths) : api(api), paths(paths) {
    api.on(shell::WebserviceInfo::LOAD_CONFIG_WS, this, &ServerConfig::onLoadConfigWS);
}

void ServerConfig::loadWebserviceConfig() { api.init(paths.apiConfig()); }

void ServerConfig::onLoadConfigWS() {
    if (config) config->destroy();
    if (!api.isReady() || !device::isConnected()) return failConfig();
    configTime.restart();
    config.emplace(api.wsPath());
    config->callWebService({api.templateOf("CONFIG")}, {this, &ServerConfig::takeConfig},
                           {this, &ServerConfig::failConfig});
}

void ServerConfig::failConfig() {
    configTime.stop();
    if (config) config->destroy();
    onLoadWebConfigError();
}

void ServerConfig::takeConfig(const std::string& answer) {
    configTime.stop();
    Json parsed = base::parseJson(answer).value_or(Json());
    if (base::integer(parsed, "status") != 1) return onCompleteLoadWebConfig(false);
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
        country.emplace(api.text("LinkCheckLocation"), onCountry, api.flag("CheckLocationConditionTypeAND"));
    }
    return country->isLoaded() && country->isShow();
}

void ServerConfig::setOffline() {
    api.setApiConfigOffline();
    paths.imagePath = api.text("ImagePath");
    features = {};
}

void ServerConfig::loadGLConfig(bool isNoNetwork) {
    std::string address = paths.gameLoaderConfig(api.text("GLConfigPath"), LanguageManager::languageId);
    if (isNoNetwork || address.empty()) return takeTexts(std::nullopt);
    textsTime.restart();
    texts = device::Http::current().send(
        {.address = address}, {this, [this](const device::HttpAnswer& answer) {
                                   takeTexts(answer.isGood() ? base::parseJson(answer.body) : std::nullopt);
                               }});
}

void ServerConfig::takeTexts(std::optional<Json> downloaded) {
    textsTime.stop();
    texts.reset();
    bool isGood = downloaded && base::member(*downloaded, "config").is_object();
    configObj = isGood ? std::move(*downloaded)
                       : shell::Settings::packaged(
                             "glconfig-" + LanguageManager::packaged(LanguageManager::languageId) + ".json");
    const Json& icons = base::listOf(base::member(configObj, "resources"), "gameCategory");
    if (!icons.empty()) paths.setGameIconPath(icons);
    shell::TextContentConstants::updateValueWithLanguage(base::member(configObj, "config"));
    onLoadedGLConfig();
}

std::string ServerConfig::text(std::string_view key) const {
    return base::text(base::member(base::member(configObj, "config"), key));
}

} // namespace app
