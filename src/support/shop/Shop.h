#pragma once
#include "support/shop/NapGoldScreen.h"

namespace support {

// Coins for money. Its screen lies over the menu or a table, and is made when it first shows.
class Shop : public base::Tied {
public:
    Shop(ui::CompoWithLoading& root, menu::MenuHost& host, InAppPurchaseBilling& inAppPurchase)
        : root(root), host(host), inAppPurchase(inAppPurchase) {}

    // Some clubs sell on a page of theirs instead, whose address the link service hands out.
    void showNapGold();
    // An answer of that service: an address for the shop's screen, and then that it has been dealt with.
    void loadURL(const std::string& url);
    void onLinkAnswered();

    bool closeOne(); // for the back key
    void putAway();
    void reLoadGUI();

private:
    bool isSoldOnWeb() const;
    NapGoldScreen& screen();

    ui::CompoWithLoading& root;
    menu::MenuHost& host;
    InAppPurchaseBilling& inAppPurchase;
    Ref<NapGoldScreen> napGoldScreen;
    bool isRedirected = false; // until the page's address has come
};

} // namespace support
