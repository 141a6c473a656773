#include "club/Phone.h"
#include "base/Loop.h"
#include "base/Text.h"

namespace club {

Phone::Phone(device::Kind::System system) {
    device::kind() = {.system = system, .version = "1"};
    auto& mobile = device::mobile();
    mobile = {.app = app,
              .ads = ads,
              .billing = billing,
              .notifications = notifications,
              .pictures = pictures,
              .facebook = facebook,
              .google = google};
    mobile.makeWebView = [this] { return webViews.emplace_back(std::make_shared<WebView>(*this)); };
    mobile.simCountry = [this] { return simCountry; };
    mobile.simOperator = [this] { return simOperator; };
    mobile.deviceId = [this](auto& salt) { return deviceId + salt; };
    device::setVibrator([this](int milliseconds) { note("vibrate", milliseconds); });
    device::setAlerter([this](const device::Alert& alert) {
        note("alert", alert.text, alert.buttons);
        alert.onAnswer(alertAnswer);
    });
    device::setOpener([this](const Text& address) { note("open", address); });
}

Phone::~Phone() {
    device::kind() = before;
    device::mobile() = {};
    device::setVibrator({});
    device::setAlerter({});
    device::setOpener({});
}

void Phone::answerAlone() {
    isAlone = true;
    facebook->token = "facebook-token";
    facebook->answer = R"({"id": "7", "name": "Thu Hà", "email": "thuha@facebook.example"})";
    pictures->chosen = CLUB_PICTURES "/first-coins.jpg";
    google->account = {"minhkhoi@google.example", "google-token"};
}

Phone::Text Phone::written(const std::vector<Text>& list) { return base::join(list, ","); }

void Phone::AppServices::start(base::Call<bool> done) {
    phone.note("app.start");
    done(isPresent);
}
void Phone::AppServices::startAnalytics() { phone.note("app.startAnalytics"); }
void Phone::AppServices::logEvent(const Text& event, const std::map<Text, Text>& values) {
    std::vector<Text> pairs;
    for (auto& [name, value] : values) pairs.push_back(name + "=" + value);
    phone.note("app.logEvent", event, pairs);
}
void Phone::AppServices::startCrashReports() { phone.note("app.startCrashReports"); }
void Phone::AppServices::logStep(const Text& name, const Text& value) {
    phone.note("app.logStep", name, value);
}
void Phone::AppServices::fetchConfig(std::chrono::seconds oldest, base::Call<bool> done) {
    phone.note("app.fetchConfig", static_cast<int>(oldest.count()));
    phone.isAlone ? done(false) : void(fetched = std::move(done));
}
void Phone::AppServices::activateConfig() { phone.note("app.activateConfig"); }
void Phone::AppServices::startMessaging() { phone.note("app.startMessaging"); }

void Phone::Ads::start(const Text& app) { phone.note("ads.start", app); }
void Phone::Ads::load(Kind kind, const Text& unit) {
    phone.note("ads.load", kind, unit);
    if (!phone.isAlone) return;
    ready.insert(kind);
    onLoad(kind);
}
bool Phone::Ads::isReady(Kind kind) { return ready.contains(kind); }
void Phone::Ads::show(Kind kind) {
    phone.note("ads.show", kind);
    if (!phone.isAlone || kind == banner) return;
    ready.erase(kind);
    if (kind == rewarded) onReward(1);
    onClose(kind);
}
void Phone::Ads::dispose(Kind kind) { phone.note("ads.dispose", kind); }

void Phone::Billing::start(const Text&, const std::vector<Text>& products, base::Call<bool> done) {
    phone.note("billing.start", products);
    done(isPresent);
}
void Phone::Billing::pay(const Text& product, const Text& transaction, base::Call<const Payment&> done) {
    phone.note("billing.pay", product, transaction);
    phone.isAlone ? answer(product, transaction, std::move(done)) : void(paid = std::move(done));
}
void Phone::Billing::decide(Player how) {
    player = how;
    std::exchange(decided, {})();
}
void Phone::Billing::answer(const Text& product, const Text& transaction, base::Call<const Payment&> done) {
    if (player == thinks) return void(decided = [=, this] { answer(product, transaction, done); });
    if (player == cancels || player == owns) return done({.isOwned = player == owns});
    done({.purchase = Purchase{product, "receipt-" + transaction}});
    if (player == leaves) base::Loop::current().stop();
}
void Phone::Billing::consume(const Text& product) { phone.note("billing.consume", product); }
void Phone::Billing::clearCache() { phone.note("billing.clearCache"); }

void Phone::Notifications::start() { phone.note("notifications.start"); }
void Phone::Notifications::addChannel(const Text& id, const Text&, const Text&) {
    phone.note("notifications.addChannel", id);
}
int Phone::Notifications::schedule(const device::Notification& notification) {
    phone.note("notifications.schedule", notification.id);
    scheduled[notification.id] = notification;
    return 0;
}
void Phone::Notifications::cancel(int id) {
    phone.note("notifications.cancel", id);
    scheduled.erase(id);
}

void Phone::PicturePicker::askPermission(base::Call<Permission> done) {
    phone.note("pictures.askPermission");
    permitted = answer;
    done(answer);
}
void Phone::PicturePicker::openSettings() { phone.note("pictures.openSettings"); }
void Phone::PicturePicker::choose(const Text& title, base::Call<const Text&> done) {
    phone.note("pictures.choose", title);
    if (!chosen.empty()) done(chosen);
}

void Phone::Facebook::start(const Text& app) { phone.note("facebook.start", app); }
void Phone::Facebook::signIn(const std::vector<Text>& permissions, base::Call<const Text&> done) {
    phone.note("facebook.signIn", permissions);
    done(token);
}
void Phone::Facebook::signOut() { phone.note("facebook.signOut"); }
void Phone::Facebook::ask(const Text& path, const Text& method, const Text& form,
                          base::Call<const Text&> done) {
    phone.note("facebook.ask", method, path, form);
    done(answer);
}
void Phone::Facebook::inviteFriends(const Text& text, base::Call<> done) {
    phone.note("facebook.inviteFriends", text);
    done();
}

void Phone::GoogleSignIn::start(const Text& android, const Text& ios) {
    phone.note("google.start", android, ios);
}
void Phone::GoogleSignIn::askPermission(base::Call<bool> done) {
    phone.note("google.askPermission");
    permitted = true;
    done(permitted);
}
void Phone::GoogleSignIn::signIn() {
    phone.note("google.signIn");
    signedIn = !account.email.empty();
    signedIn ? onSignIn(account) : onFail();
}
void Phone::GoogleSignIn::signOut() {
    phone.note("google.signOut");
    signedIn = false;
    onSignOut();
}

void Phone::WebView::place(const Area& area) {
    phone.note("web.place", area.x, area.y, area.width, area.height);
}
void Phone::WebView::setVisible(bool visible) { phone.note(visible ? "web.show" : "web.hide"); }
void Phone::WebView::load(const Text& address) {
    phone.note("web.load", address);
    if (!address.starts_with("javascript:")) loaded = address;
}

} // namespace club
