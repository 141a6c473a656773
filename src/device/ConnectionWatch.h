#pragma once
#include "base/Timer.h"
#include "device/Device.h"

namespace device {

// Tells when the network goes and when it comes back, for as long as it lives.
class ConnectionWatch : public base::Tied {
public:
    explicit ConnectionWatch(base::Call<bool> onChange) : onChange(std::move(onChange)) { timer.start(); }

private:
    void look() {
        if (connected == isConnected()) return;
        connected = !connected;
        onChange(connected);
    }

    base::Call<bool> onChange;
    bool connected = isConnected();
    base::Timer timer{std::chrono::seconds(2), this, &ConnectionWatch::look};
};

} // namespace device
