#include "menu/AdsHelper.h"
#include "base/Log.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "ui/Root.h"

namespace menu {

void AdsHelper::initialize(const base::Json& settings) {
    if (!device::kind().isPhone() || isTaken) return;
    const base::Json& own =
        base::member(settings, device::kind().system == device::Kind::ios ? "ios" : "android");
    if (!own.is_object()) return;
    isTaken = true;
    active = base::flag(own, "isActive");
    if (!active) return;
    units = {{device::Ads::banner, base::text(own, "bannerUnitID")},
             {device::Ads::interstitial, base::text(own, "interstitialUnitID")},
             {device::Ads::rewarded, base::text(own, "rewardedUnitID")}};
    auto& ads = *device::mobile().ads;
    ads.onLoad = {this, &AdsHelper::onLoad};
    ads.onFail = {this, [this](Kind kind, const std::string& reason) {
                      base::log("ads: " + reason);
                      onFail(kind);
                  }};
    ads.onReward = {this, [this](double amount) { rewardAmount = amount; }};
    ads.onClose = {this, &AdsHelper::onClose};
    ads.start(base::text(own, "appId"));
}

void AdsHelper::show(int session, int number) {
    auto kind = static_cast<Kind>(number);
    if (!active || !units.contains(kind)) return onNothing(false);
    host.coverScreen();
    patience.restart();
    sessionID = session;
    wanted = kind;
    auto& ads = *device::mobile().ads;
    if (!loaded.insert(kind).second) {
        if (ads.isReady(kind)) onLoad(kind);
        return; // else it is on its way
    }
    countReload = 1;
    rewardAmount = 0;
    ads.load(kind, units[kind]);
}

void AdsHelper::onLoad(Kind kind) {
    if (wanted != kind) return; // nobody waits for it any more
    registering =
        host.ask("CREATE_REWARD_ADS", {std::to_string(sessionID)}, {this, &AdsHelper::onRegistered});
}

void AdsHelper::onRegistered(const base::Json& answer) {
    if (!wanted) return;
    Kind kind = *wanted;
    end();
    const base::Json& data = base::member(answer, "Data");
    if (base::integer(answer, "Result") != 1 || !data.is_object()) {
        onNothing(true);
        return host.say(base::text(answer, "Message"));
    }
    tokenAds = base::integer(data, "LogID");
    watcher = host.account().getUserLoginID();
    device::mobile().ads->show(kind);
}

// It is tried once more.
void AdsHelper::onFail(Kind kind) {
    auto& ads = *device::mobile().ads;
    if (countReload-- > 0) return ads.load(kind, units[kind]);
    ads.dispose(kind);
    loaded.erase(kind);
    if (wanted == kind) giveUp();
}

void AdsHelper::onClose(Kind kind) {
    device::mobile().ads->dispose(kind);
    loaded.erase(kind);
    bool isHis = watcher == host.account().getUserLoginID();
    onClosed(isHis ? tokenAds : 0, kind == device::Ads::rewarded ? std::exchange(rewardAmount, 0) : 0);
}

void AdsHelper::giveUp() {
    end();
    onNothing(false);
}

void AdsHelper::end() {
    wanted.reset();
    patience.stop();
    if (registering) registering->destroy();
    registering.reset();
    ui::Root::current().endLoad();
}

} // namespace menu
