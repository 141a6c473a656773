#include "app/CheckVersion.h"
#include "base/Text.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "stage/Clip.h"

namespace app {

namespace {
bool isIOS() { return device::kind().system == device::Kind::ios; }
} // namespace

void CheckVersion::checkVersion() {
    std::string address = paths.versionConfig();
    if (!device::kind().isPhone() || !device::isConnected() || !shell::isSafeAddress(address)) return;
    loading = device::Http::current().send({.address = address}, {this, &CheckVersion::take});
}

void CheckVersion::take(const device::HttpAnswer& answer) {
    versionData = answer.isGood() ? base::parseJson(answer.body).value_or(net::Json()) : net::Json();
    if (!versionData.is_object()) return;
    if (base::text(versionData, isIOS() ? "versionIOS" : "versionAndroid") == shell::Settings::VERSION)
        return;
    mustUpgradeVersion = base::flag(versionData, "mustUpgrade");
    offer();
}

void CheckVersion::offer() {
    std::string message = base::text(versionData, "message" + shell::LanguageManager::languageId);
    if (message.empty()) message = base::text(versionData, "message");
    if (message.empty() && mustUpgradeVersion) message = stage::Clip::caption("must-upgrade");
    if (message.empty()) return;
    device::Alert alert{shell::TextContentConstants::APP_NAME, message, {base::capitals(yes)}};
    if (!mustUpgradeVersion) alert.buttons.push_back(base::capitals(later));
    alert.onAnswer = {this, [this](int button) {
                          std::string store = base::text(versionData, isIOS() ? "iOSLink" : "androidLink");
                          if (button == 0) device::openAddress(store, {"market", "itms-apps"});
                      }};
    showNativeAlert(alert);
}

} // namespace app
