#include "shell/PushNotifications.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"

namespace shell {

namespace {
constexpr auto channel = "my_channel_01"; // on Android every notice belongs to one
bool isAndroid() { return device::kind().system == device::Kind::android; }
} // namespace

void PushNotifications::initialize() {
    auto& service = *device::mobile().notifications;
    service.start();
    if (isAndroid()) service.addChannel(channel, "my_channel_01_name", "my_channel_01_description");
}

void PushNotifications::pushNotification(device::Notification notification) {
    if (isAndroid()) {
        notification.channel = channel;
        notification.vibrates = true;
    }
    device::mobile().notifications->schedule(notification);
}

} // namespace shell
