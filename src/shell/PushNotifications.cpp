#include "shell/PushNotifications.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "stage/Clip.h"

namespace shell {

namespace {
constexpr auto channel = "my_channel_01"; // on Android every notice belongs to one
bool isAndroid() { return device::kind().system == device::Kind::android; }
} // namespace

void PushNotifications::initialize() {
    auto& service = *device::mobile().notifications;
    service.start();
    if (!isAndroid()) return;
    // The phone's settings list it by that name.
    service.addChannel(channel, stage::Clip::caption("reminders"), stage::Clip::caption("reminders-of"));
}

void PushNotifications::pushNotification(device::Notification notification) {
    if (isAndroid()) {
        notification.channel = channel;
        notification.vibrates = true;
    }
    device::mobile().notifications->schedule(notification);
}

} // namespace shell
