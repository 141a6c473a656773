#pragma once
#include "base/Call.h"
#include <map>
#include <string>

namespace device {

// The suite of services that one vendor gives an app on a phone: what it tells of its use and its crashes,
// values that can be changed from afar, and the address for messages to this device. A desktop has none of
// it.
class AppServices {
public:
    virtual ~AppServices() = default;

    // Starts the suite from the settings packaged with the app. False where they or the suite are missing:
    // then nothing else here is to be called.
    virtual void start(base::Call<bool> done) { done(false); }

    virtual void startAnalytics() {}
    // The suite's own names for what it counts specially.
    static constexpr auto contentSelection = "content_selection", purchase = "purchase",
                          spending = "spend_virtual_currency", signUp = "sign_up";
    static constexpr auto currency = "currency", source = "source", value = "value",
                          virtualCurrency = "virtual_currency_name", signUpMethod = "method";
    virtual void logEvent(const std::string& /*event*/,
                          const std::map<std::string, std::string>& /*values*/) {}

    virtual void startCrashReports() {}
    virtual void logStep(const std::string& /*name*/, const std::string& /*value*/) {}

    // False when nothing new could be had. Fetched values hold from activateConfig() on.
    virtual void fetchConfig(std::chrono::seconds /*oldest*/, base::Call<bool> done) { done(false); }
    virtual void activateConfig() {}

    virtual void startMessaging() {}
    base::Call<const std::string&> onToken; // the device's address for messages, and each new one
};

} // namespace device
