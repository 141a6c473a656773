#pragma once
#include "device/Device.h"
#include "device/Http.h"
#include "shell/URLGamePath.h"

namespace app {

// Asks once, on a phone, whether the stores have another version of the program, and offers to go there.
class CheckVersion : public base::Tied {
public:
    explicit CheckVersion(const shell::URLGamePath& paths) : paths(paths) {}
    void checkVersion();
    bool mustUpgradeVersion = false; // then no game starts

    base::Call<const device::Alert&> showNativeAlert;
    // The buttons' captions, once there are texts.
    std::string yes = "OK", later = "Later";

private:
    void take(const device::HttpAnswer& answer);

    const shell::URLGamePath& paths;
    device::Http::Handle loading;
};

} // namespace app
