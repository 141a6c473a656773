#include "shell/MAnalytics.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"

namespace shell {

using device::AppServices;

void MAnalytics::init() {
    device::mobile().app->startAnalytics();
    isRunning = true;
}

void MAnalytics::trackingScreen(const std::string& screen, const std::string& view) {
    if (!isRunning || !device::kind().isPhone()) return;
    auto& app = *device::mobile().app;
    app.logEvent(AppServices::contentSelection, {{"screen_name", screen}, {"screen_view", view}});
    app.logStep(screen, view);
}

void MAnalytics::trackingBuyCoin(const std::string& source, const std::string& value,
                                 const std::string& currency) {
    if (!isRunning || !device::kind().isPhone()) return;
    device::mobile().app->logEvent(
        AppServices::purchase,
        {{AppServices::currency, currency}, {AppServices::source, source}, {AppServices::value, value}});
}

} // namespace shell
