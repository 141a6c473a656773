#pragma once
#include <string>

namespace net {

// A log on the screen, for whoever looks for a fault on a device without a console. Until it is switched on
// it makes nothing and shows nothing. Never a password or a token.
class VF {
public:
    static bool isShowLog;

    // One more line, with the time of day; `clear` empties it first.
    static void showLog(const std::string& text, bool clear = false);
    // Where the log stands: at the bottom of the stage, or at x, y.
    static void setShowLogSize(float x, float y, float width, float height, bool atBottom = false);
    static std::string getCurrentTime();
};

} // namespace net
