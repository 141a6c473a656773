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

void Shop::showExchange() {
    if (!exchangeScreen) {
        exchangeScreen = root.addNew<ExchangeScreen>("exchangeScreen", host);
        exchangeScreen->onExchanged = onExchanged;
    }
    exchangeScreen->show();
}

void Shop::openBank(const std::string& url) {
    if (exchangeScreen) exchangeScreen->loadURL(url);
}

std::vector<Ref<ui::Popup>> Shop::pages() const {
    std::vector<Ref<ui::Popup>> all{napGoldScreen, exchangeScreen};
    std::erase(all, nullptr);
    return all;
}

bool Shop::closeOne() {
    for (auto& page : pages()) {
        if (!page->isOpen()) continue;
        page->hide();
        return true;
    }
    return false;
}

void Shop::putAway() {
    for (auto& page : pages()) page->putAway();
}

void Shop::reLoadGUI() {
    for (auto& page : pages()) page->reLoadGUI();
}

} // namespace support
