#pragma once
#include "device/Device.h"
#include "device/Http.h"
#include "shell/URLGamePath.h"

namespace app {

// Asks once, on a phone, whether the stores have another version of the program, and offers to go there. What
// the club doesn't let anybody play without is offered again whenever he wants to play.
class CheckVersion : public base::Tied {
public:
    explicit CheckVersion(const shell::URLGamePath& paths) : paths(paths) {}
    void checkVersion();
    void offer();
    bool mustUpgradeVersion = false; // then no game starts

    base::Call<const device::Alert&> showNativeAlert;
    // The buttons' captions, once there are texts.
    std::string yes = "OK", later = "Later";

private:
    void take(const device::HttpAnswer& answer);

    const shell::URLGamePath& paths;
    device::Http::Handle loading;
    net::Json versionData; // what the club says of the other version, and where it is
};

} // namespace app
