#include "menu/BangHoiWeb.h"
#include "device/mobile/Mobile.h"
#include "shell/URLGamePath.h"

namespace menu {

using namespace std::chrono_literals;

BangHoiWeb::BangHoiWeb(MenuHost& host) : host(host) { addHeader(static_cast<int>(shell::Action::BANG_HOI)); }

void BangHoiWeb::show(const std::string& address) {
    urlPath = address;
    slideIn({this, &BangHoiWeb::loadURL});
}

// The page shows when it has come. What is no address is something that the club has to say.
void BangHoiWeb::loadURL() {
    if (urlPath.empty() || !isOpen()) return;
    if (!urlPath.starts_with("http")) {
        hide();
        return host.compoNotify().Show(urlPath);
    }
    startLoad({0, 100, 1280, 620}, -1, 30s, 0);
    web = device::mobile().makeWebView();
    web->onLoad = {this, &BangHoiWeb::onLoad};
    web->onFail = {this, [this] { endLoad(); }};
    web->place({.x = 255, .y = 140, .width = 890, .height = 515});
    web->load(urlPath);
}

void BangHoiWeb::onLoad() {
    endLoad();
    if (isOpen() && isShown()) web->setVisible(true);
}

void BangHoiWeb::hide() {
    closePage();
    slideOut();
}

void BangHoiWeb::putAway() {
    closePage();
    Popup::putAway();
}

void BangHoiWeb::closePage() {
    if (web) web->setVisible(false);
    web.reset();
}

} // namespace menu
