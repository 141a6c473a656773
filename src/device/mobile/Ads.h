#pragma once
#include "base/Call.h"
#include <string>

namespace device {

// The ads service of a phone, which holds at most one ad of each kind. A desktop has none.
class Ads {
public:
    enum Kind { banner = 1, interstitial = 2, rewarded = 3 };

    virtual ~Ads() = default;

    virtual void start(const std::string& /*app*/) {}
    // Ends in onLoad or onFail.
    virtual void load(Kind /*kind*/, const std::string& /*unit*/) {}
    virtual bool isReady(Kind) { return false; }
    // A banner shows by itself, in the middle of the screen.
    virtual void show(Kind) {}
    virtual void dispose(Kind) {}

    base::Call<Kind> onLoad;
    base::Call<Kind, const std::string&> onFail; // with the reason, for the log
    base::Call<double> onReward;                 // the amount, before the rewarded ad closes
    base::Call<Kind> onClose;
};

} // namespace device
