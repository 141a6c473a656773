#pragma once
#include "base/Timer.h"
#include "device/mobile/Ads.h"
#include "menu/MenuHost.h"

namespace menu {

using namespace std::chrono_literals;

// Shows the ads that a phone's service has, and registers each with the club before it shows. Whatever comes
// of a wish to see one, exactly one of the two calls tells it.
class AdsHelper : public base::Tied {
public:
    explicit AdsHelper(MenuHost& host) : host(host) {}

    // By system: {isActive, appId, bannerUnitID, interstitialUnitID, rewardedUnitID}. The first that holds
    // this one decides for the whole run.
    void initialize(const base::Json& settings);
    bool isActive() const { return active; }
    // For the club's number of who pays for it.
    void show(int sessionID, int kind);

    base::Call<int, double> onClosed; // seen: the club's number of it, and what the service gives
    base::Call<bool> onNothing;       // none came; true: the club refused it

private:
    using Kind = device::Ads::Kind;
    void onLoad(Kind kind);
    void onRegistered(const base::Json& answer);
    void onFail(Kind kind);
    void onClose(Kind kind);
    void giveUp();
    void end();

    MenuHost& host;
    std::map<Kind, std::string> units;
    bool isTaken = false, active = false;
    // The one that is wished for, from the tap until it shows.
    std::optional<Kind> wanted;
    std::optional<shell::WebServiceControler> registering;
    std::set<Kind> loaded; // asked for and not yet closed
    int sessionID = 0, tokenAds = 0, countReload = 1;
    std::string watcher; // the account that the ad is registered for
    double rewardAmount = 0;
    base::Timer patience{30s, this, &AdsHelper::giveUp, 1};
};

} // namespace menu
