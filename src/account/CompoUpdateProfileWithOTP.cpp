#include "account/CompoUpdateProfileWithOTP.h"
#include "device/Device.h"
#include "ui/WebViewController.h"

namespace account {

namespace {
constexpr ui::WebViewController::Area area{300, 220, 680, 380};
} // namespace

CompoUpdateProfileWithOTP::CompoUpdateProfileWithOTP(AccountHost& host)
    : UpdateProfilePanel(800), host(host) {}

void CompoUpdateProfileWithOTP::show(const std::string& address, base::Call<> onDone) {
    callBackFinish = std::move(onDone);
    warn(host.text("msgWarningUpdateMyInfo"));
    slideIn(600, {this, [this, address] { openPage(address); }});
}

void CompoUpdateProfileWithOTP::openPage(const std::string& address) {
    ui::WebViewController::getInstance().reveal(page, area, address,
                                                {.onMessage = {this, &CompoUpdateProfileWithOTP::onMessage}});
}

// A call as text, with whatever arguments: its name is the first word. The page may make this one only.
void CompoUpdateProfileWithOTP::onMessage(const std::string& message) {
    auto isLetter = [](char each) { return std::isalnum(static_cast<unsigned char>(each)) || each == '_'; };
    auto start = std::ranges::find_if(message, isLetter);
    auto end = std::find_if_not(start, message.end(), isLetter);
    if (std::string(start, end) != "closeUpdateProfileWithOTP") return;
    auto finished = std::exchange(callBackFinish, {});
    hide();
    finished();
}

void CompoUpdateProfileWithOTP::closePage() {
    page->endLoad();
    ui::WebViewController::getInstance().hide(page);
}

void CompoUpdateProfileWithOTP::hide() {
    closePage();
    auto finished = std::exchange(callBackFinish, {});
    UpdateProfilePanel::hide();
    if (!device::kind().isPhone()) finished(); // a page in the browser can't say that he is done
}

void CompoUpdateProfileWithOTP::putAway() {
    closePage();
    UpdateProfilePanel::putAway();
}

} // namespace account
