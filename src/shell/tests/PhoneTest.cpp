#include "club/Phone.h"
#include "shell/MAnalytics.h"
#include "shell/PushNotifications.h"
#include <gmock/gmock.h>

using namespace shell;
using testing::ElementsAre;

namespace {

TEST(PhoneTest, WhereAPlayerGoesIsToldOnAPhoneOnly) {
    {
        club::Phone phone;
        MAnalytics::init();
        MAnalytics::trackingScreen("Login", "Show");
        MAnalytics::trackingBuyCoin("", "5000", "gold");
        EXPECT_THAT(phone.asked,
                    ElementsAre("app.startAnalytics",
                                "app.logEvent content_selection screen_name=Login,screen_view=Show",
                                "app.logStep Login Show",
                                "app.logEvent purchase currency=gold,source=,value=5000"));
    }
    MAnalytics::trackingScreen("Login", "Show"); // nobody is asked
}

TEST(PhoneTest, OnAndroidNoticesTrembleInTheirChannel) {
    for (auto system : {device::Kind::android, device::Kind::ios}) {
        club::Phone phone(system);
        PushNotifications::initialize();
        PushNotifications::pushNotification({.id = PushNotifications::IDLE_TIME});
        bool isAndroid = system == device::Kind::android;
        EXPECT_EQ(phone.asked[1] == "notifications.addChannel my_channel_01", isAndroid);
        EXPECT_EQ(phone.notifications->scheduled[4].vibrates, isAndroid);
        EXPECT_EQ(phone.notifications->scheduled[4].channel, isAndroid ? "my_channel_01" : "");
    }
}

} // namespace
