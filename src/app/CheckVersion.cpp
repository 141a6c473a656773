#include "app/CheckVersion.h"
#include "base/Text.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"

namespace app {

void CheckVersion::checkVersion() {
    std::string address = paths.versionConfig();
    if (!device::kind().isPhone() || !device::isConnected() || !shell::isSafeAddress(address)) return;
    loading = device::Http::current().send({.address = address}, {this, &CheckVersion::take});
}

void CheckVersion::take(const device::HttpAnswer& answer) {
    net::Json versionData =
        answer.isGood() ? base::parseJson(answer.body).value_or(net::Json()) : net::Json();
    if (!versionData.is_object()) return;
    bool isIOS = device::kind().system == device::Kind::ios;
    if (base::text(versionData, isIOS ? "versionIOS" : "versionAndroid") == shell::Settings::VERSION) return;
    mustUpgradeVersion = base::flag(versionData, "mustUpgrade");
    message = base::text(versionData, "message" + shell::LanguageManager::languageId);
    if (message.empty()) message = base::text(versionData, "message");
    store = base::text(versionData, isIOS ? "iOSLink" : "androidLink");
    offer();
}

void CheckVersion::offer() {
    if (message.empty()) return;
    device::Alert alert{shell::TextContentConstants::APP_NAME, message, {base::capitals(yes)}};
    if (!mustUpgradeVersion) alert.buttons.push_back(base::capitals(later));
    alert.onAnswer = {this, [this](int button) {
                          if (button == 0) device::openAddress(store, {"market", "itms-apps"});
                      }};
    showNativeAlert(alert);
}

} // namespace app
