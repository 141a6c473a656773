#pragma once
#include "device/mobile/Ads.h"
#include "device/mobile/AppServices.h"
#include "device/mobile/Billing.h"
#include "device/mobile/Facebook.h"
#include "device/mobile/GoogleSignIn.h"
#include "device/mobile/Notifications.h"
#include "device/mobile/PicturePicker.h"
#include "device/mobile/WebView.h"
#include <functional>
#include <memory>
#include <optional>

namespace device {

// What phones offer to their apps beyond Device.h. As it stands it is a desktop's, whose services do nothing
// and answer so; a phone's own, or a test's, are put in their places.
struct Mobile {
    std::shared_ptr<AppServices> app = std::make_shared<AppServices>();
    std::shared_ptr<Ads> ads = std::make_shared<Ads>();
    std::shared_ptr<Billing> billing = std::make_shared<Billing>();
    std::shared_ptr<Notifications> notifications = std::make_shared<Notifications>();
    std::shared_ptr<PicturePicker> pictures = std::make_shared<PicturePicker>();
    std::shared_ptr<Facebook> facebook = std::make_shared<Facebook>();
    std::shared_ptr<GoogleSignIn> google = std::make_shared<GoogleSignIn>();
    std::function<std::shared_ptr<WebView>()> makeWebView = [] { return std::make_shared<WebView>(); };
    // The country of the SIM card, as "vn"; nothing where it can't be told.
    std::function<std::optional<std::string>()> simCountry = [] { return std::nullopt; };
    // Whose card it is, as "VIETTEL", "MOBIFONE" or "VINAPHONE"; nothing for others.
    std::function<std::optional<std::string>()> simOperator = [] { return std::nullopt; };
    // The same for each start on this device, and another for another salt; empty where the system has none.
    std::function<std::string(const std::string& salt)> deviceId = [](auto&) { return ""; };
};
inline Mobile& mobile() {
    static Mobile value;
    return value;
}

} // namespace device
