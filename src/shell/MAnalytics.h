#pragma once
#include <string>

namespace shell {

// Tells a phone's own services where players go, for the club's statistics and for the story of a crash.
// Before those services run, and on a desktop, nobody hears of it.
struct MAnalytics {
    static void init(); // the services have started

    static void trackingScreen(const std::string& screen, const std::string& view);
    static void trackingBuyCoin(const std::string& source, const std::string& value,
                                const std::string& currency);

private:
    inline static bool isRunning = false;
};

} // namespace shell
