#include "account/SocialNetworks.h"
#include "account/AccountHost.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "shell/Settings.h"
#include "ui/Root.h"

namespace account {

using shell::OpenIDDomain;
using shell::Settings;

// --- Facebook.

FaceBookController::FaceBookController(AccountHost& host) : host(host) {
    auto& facebook = *device::mobile().facebook;
    facebook.onReady = {this, [this](const std::string& remembered) { accessToken = remembered; }};
    facebook.start(Settings::text("facebookApp"));
}

void FaceBookController::withToken(base::Call<> then) {
    if (!accessToken.empty()) return then();
    device::mobile().facebook->signIn({"public_profile", "email"},
                                      {this, [this, then](const std::string& token) {
                                           accessToken = token;
                                           token.empty() ? ui::Root::current().endLoad() : then();
                                       }});
}

void FaceBookController::handleLogin(base::Call<const SocialPlayer&> whom) {
    onPlayer = std::move(whom);
    withToken({this, &FaceBookController::requestGetMEInfo});
}

void FaceBookController::requestGetMEInfo() {
    device::mobile().facebook->ask("me", "GET", "fields=id,name,email,picture",
                                   {this, &FaceBookController::onMEInfo});
}

void FaceBookController::onMEInfo(const std::string& answer) {
    const base::Json me = base::parseJson(answer).value_or(base::Json());
    SocialPlayer player{.domain = OpenIDDomain::FaceBookDomain,
                        .email = base::text(me, "email"),
                        .token = accessToken,
                        .fullName = base::text(me, "name"),
                        .avatar = base::text(base::member(base::member(me, "picture"), "data"), "url")};
    // One that Facebook doesn't take any more would lead here each time.
    if (!me.is_object()) accessToken.clear();
    onPlayer(player);
}

void FaceBookController::handleLogOut() {
    if (std::exchange(accessToken, "").empty()) return;
    device::mobile().facebook->ask("me/permissions", "POST", "method=delete",
                                   [](const std::string&) { device::mobile().facebook->signOut(); });
}

void FaceBookController::sendGameRequest() {
    if (!device::kind().isPhone()) return;
    host.coverScreen();
    withToken({this, [this] {
                   device::mobile().facebook->inviteFriends(host.text("msgGameRequestFaceBook"),
                                                            [] { ui::Root::current().endLoad(); });
               }});
}

// --- Google.

GoogleSignInController::GoogleSignInController() {
    auto& google = *device::mobile().google;
    google.onSignIn = {
        this, [this](const device::GoogleSignIn::Account& account) {
            onPlayer({.domain = OpenIDDomain::GoogleDomain, .email = account.email, .token = account.token});
        }};
    google.onFail = {this, [this] { onPlayer({}); }};
    google.start(Settings::text("googleClientAndroid"), Settings::text("googleClientIOS"));
}

void GoogleSignInController::handleLogin(base::Call<const SocialPlayer&> whom) {
    onPlayer = std::move(whom);
    auto& google = *device::mobile().google;
    if (google.hasPermission()) return google.signIn();
    google.askPermission({this, [](bool isGranted) {
                              isGranted ? device::mobile().google->signIn() : ui::Root::current().endLoad();
                          }});
}

void GoogleSignInController::handleLogOut() {
    if (device::mobile().google->isSignedIn()) device::mobile().google->signOut();
}

} // namespace account
