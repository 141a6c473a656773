#include "account/CompoUpdateProfileWithOTP.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "shell/LanguageManager.h"
#include "ui/Root.h"

namespace account {

namespace {
constexpr device::WebView::Area area{60, 160, 680, 380}; // on the panel
} // namespace

CompoUpdateProfileWithOTP::CompoUpdateProfileWithOTP(AccountHost& host)
    : UpdateProfilePanel(800), host(host) {}

void CompoUpdateProfileWithOTP::show(const std::string& address, base::Call<> onDone) {
    callBackFinish = std::move(onDone);
    warn(host.text("msgWarningUpdateMyInfo"));
    slideIn(600, {this, [this, address] { openPage(address); }});
}

void CompoUpdateProfileWithOTP::openPage(const std::string& address) {
    host.coverScreen();
    page = device::mobile().makeWebView();
    page->onLoad = [] { ui::Root::current().endLoad(); };
    page->onFail = {this, [this] {
                        ui::Root::current().endLoad();
                        page->setVisible(false); // or it would cover the notice
                        host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
                    }};
    page->onMessage = {this, &CompoUpdateProfileWithOTP::onMessage};
    page->place(
        {static_cast<int>(panel->x) + area.x, static_cast<int>(panel->y) + area.y, area.width, area.height});
    page->setVisible(true);
    page->load(address);
}

// A call as text, with whatever arguments: its name is the first word. The page may make this one only.
void CompoUpdateProfileWithOTP::onMessage(const std::string& message) {
    auto isLetter = [](char each) { return std::isalnum(static_cast<unsigned char>(each)) || each == '_'; };
    auto start = std::ranges::find_if(message, isLetter);
    auto end = std::find_if_not(start, message.end(), isLetter);
    if (std::string(start, end) != "closeUpdateProfileWithOTP") return;
    auto calling = page;
    auto finished = std::exchange(callBackFinish, {});
    hide();
    finished();
}

void CompoUpdateProfileWithOTP::hide() {
    page = nullptr;
    auto finished = std::exchange(callBackFinish, {});
    UpdateProfilePanel::hide();
    if (!device::kind().isPhone()) finished(); // a page in the browser can't say that he is done
}

void CompoUpdateProfileWithOTP::putAway() {
    page = nullptr;
    UpdateProfilePanel::putAway();
}

} // namespace account
