#pragma once
#include "device/mobile/Notifications.h"

namespace shell {

// Notices that a phone shows later, to bring the player back. Each has a number, and a newer one with the
// same number takes its place.
struct PushNotifications {
    static constexpr int DAILY_LOGIN = 2, COUNT_DOWN_ADS = 3, IDLE_TIME = 4;

    static void initialize();
    static void pushNotification(device::Notification notification);
};

} // namespace shell
