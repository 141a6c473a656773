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
    return host.pages().raised<NapGoldScreen>("napGoldScreen", host, inAppPurchase);
}

void Shop::showNapGold() {
    if (!host.features().isOpenNapGold) return;
    isRedirected = isSoldOnWeb();
    if (!isRedirected) return screen().show();
    ui::WebViewController::getInstance().hide();
    host.openLink(host.features().linkDoiThuongWeb);
}

void Shop::loadURL(const std::string& url) {
    auto page = host.pages().made<NapGoldScreen>("napGoldScreen");
    if (page && page->isOpen()) return page->loadURL(url);
    if (isRedirected) screen().show(url);
}

void Shop::onLinkAnswered() {
    auto page = host.pages().made<NapGoldScreen>("napGoldScreen");
    if (!std::exchange(isRedirected, false) && page) page->onLinkAnswered();
}

void Shop::showExchange() {
    auto& page = host.pages().raised<ExchangeScreen>("exchangeScreen", host);
    page.onExchanged = onExchanged;
    page.show();
}

void Shop::openBank(const std::string& url) {
    if (auto page = host.pages().made<ExchangeScreen>("exchangeScreen")) page->loadURL(url);
}

} // namespace support
