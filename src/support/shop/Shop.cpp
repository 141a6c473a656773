#include "support/shop/Shop.h"
#include "device/Device.h"
#include "ui/WebViewController.h"

namespace support {

bool Shop::isSoldOnWeb() const {
    auto system = device::kind().system;
    if (system == device::Kind::desktop || host.features().isCloseNapGold) return false;
    return host.webserviceInfo().flag(system == device::Kind::ios ? "IsRedirectNapGoldIOS"
                                                                  : "IsRedirectNapGoldAndroid");
}

NapGoldScreen& Shop::screen() {
    if (!napGoldScreen) napGoldScreen = root.addNew<NapGoldScreen>("napGoldScreen", host, inAppPurchase);
    return *napGoldScreen;
}

void Shop::showNapGold() {
    if (!host.features().isOpenNapGold) return;
    isRedirected = isSoldOnWeb();
    if (!isRedirected) return screen().show();
    ui::WebViewController::getInstance().hide();
    host.openLink(host.features().linkDoiThuongWeb);
}

void Shop::loadURL(const std::string& url) {
    if (napGoldScreen && napGoldScreen->isOpen()) return napGoldScreen->loadURL(url);
    if (isRedirected) screen().show(url);
}

void Shop::onLinkAnswered() {
    if (!std::exchange(isRedirected, false) && napGoldScreen) napGoldScreen->onLinkAnswered();
}

bool Shop::closeOne() {
    bool isOpen = napGoldScreen && napGoldScreen->isOpen();
    if (isOpen) napGoldScreen->hide();
    return isOpen;
}

void Shop::putAway() {
    if (napGoldScreen) napGoldScreen->putAway();
}

void Shop::reLoadGUI() {
    if (napGoldScreen) napGoldScreen->reLoadGUI();
}

} // namespace support
