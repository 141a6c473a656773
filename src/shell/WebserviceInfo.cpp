#include "shell/WebserviceInfo.h"
#include "base/Log.h"
#include "device/Device.h"
#include "shell/Settings.h"
#include <nlohmann/json.hpp>

namespace shell {

WebserviceInfo::WebserviceInfo() : online(Settings::packaged("apiconfig.json")) {}

void WebserviceInfo::init(const std::string& address) {
    giveUp.restart();
    dataLoader.reset();
    if (!isSafeAddress(address)) return end();
    dataLoader = device::Http::current().send({.address = address}, {this, &WebserviceInfo::take});
}

void WebserviceInfo::take(const device::HttpAnswer& answer) {
    auto parsed = answer.isGood() ? base::parseJson(answer.body) : std::nullopt;
    if (parsed) base::completeAddresses(*parsed);
    // Without the place of the web API it leads nowhere.
    if (parsed && !base::text(*parsed, "APIWebServicePath").empty()) {
        bool isSafe = true;
        for (auto key : {"APIWebServicePath", "GLConfigPath"}) {
            std::string place = base::text(*parsed, key);
            // Passwords go there. Whoever still names it as it was before https mostly has that by now.
            if (!isSafeAddress(place) && place.starts_with("http://")) (*parsed)[key] = place.insert(4, "s");
            isSafe = isSafe && (place.empty() || isSafeAddress(place));
        }
        if (isSafe) {
            online = std::move(*parsed);
            offline.reset();
            ready = true;
        } else {
            base::log("the API configuration names a place without https: refused");
        }
    }
    end();
}

void WebserviceInfo::end() {
    giveUp.stop();
    dataLoader.reset();
    raise(LOAD_CONFIG_WS);
}

void WebserviceInfo::setApiConfigOffline() {
    giveUp.stop();
    dataLoader.reset();
    offline = Settings::packaged("apiconfig-offline.json");
}
void WebserviceInfo::clearApiConfigOffline() {
    if (ready) offline.reset();
}

std::string WebserviceInfo::templateOf(std::string_view name) const {
    return base::text(get("APIServiceTemplate"), name);
}

bool WebserviceInfo::getIsCloseNapGold(const std::string& version) const {
    bool ios = device::kind().system == device::Kind::ios;
    return device::kind().isPhone() &&
           flag((ios ? "IsCloseNapGoldPassIOs_" : "IsCloseNapGoldPassAndroid_") + version);
}

} // namespace shell
