#include "club/Phone.h"
#include "kit/Kit.h"

using namespace device;
using testing::ElementsAre;

namespace {

// What a player does with each service, as the screens ask for it.
std::vector<std::string> useAll() {
    std::vector<std::string> heard;
    auto hear = [&](const std::string& text) { heard.push_back(text); };
    Mobile& phone = mobile();
    phone.app->start([&](bool present) { hear(present ? "services" : "no services"); });
    phone.billing->pay("coins", "T1", [&](const Billing::Payment& payment) {
        hear(payment.purchase ? "paid " + payment.purchase->token : "not paid");
    });
    phone.facebook->signIn({"email"}, [&](const std::string& token) { hear("token " + token); });
    phone.google->onFail = [&] { hear("no account"); };
    phone.google->signIn();
    auto page = phone.makeWebView();
    page->onFail = [&] { hear("no page"); };
    page->load("https://club.example/");
    hear(std::to_string(phone.notifications->schedule({.id = 4})));
    hear(phone.simCountry().value_or("no SIM"));
    return heard;
}

TEST(MobileTest, ADesktopAnswersThatItHasNothing) {
    EXPECT_THAT(useAll(),
                ElementsAre("no services", "not paid", "token ", "no account", "no page", "-1", "no SIM"));
}

TEST(MobileTest, ATestsPhoneNotesWhatItIsAskedAndAnswersAsTold) {
    {
        club::Phone phone(Kind::ios);
        phone.facebook->token = "F";
        EXPECT_TRUE(kind().isPhone());
        EXPECT_THAT(useAll(), ElementsAre("services", "token F", "no account", "0", "vn"));
        EXPECT_THAT(phone.asked,
                    ElementsAre("app.start", "billing.pay coins T1", "facebook.signIn email", "google.signIn",
                                "web.load https://club.example/", "notifications.schedule 4"));
        int answer = -1;
        phone.alertAnswer = 1;
        alert({"club", "new version", {"OK", "LATER"}, [&](int place) { answer = place; }});
        EXPECT_EQ(answer, 1);
    }
    EXPECT_FALSE(kind().isPhone());
    EXPECT_FALSE(mobile().simCountry());
}

} // namespace
