#pragma once
#include "support/shop/ExchangeScreen.h"
#include "support/shop/NapGoldScreen.h"

namespace support {

// Coins for money, and prizes for coins. Its pages open over the menu or a table.
class Shop : public base::Tied {
public:
    Shop(menu::MenuHost& host, InAppPurchaseBilling& inAppPurchase)
        : host(host), inAppPurchase(inAppPurchase) {}

    // Some clubs sell on a page of theirs instead, whose address the link service hands out.
    void showNapGold();
    // An answer of that service: an address for the shop's screen, and then that it has been dealt with.
    void loadURL(const std::string& url);
    void onLinkAnswered();
    void showExchange();
    void openBank(const std::string& url); // an answer of that service for the page with the prizes
    base::Call<bool> onExchanged;          // see ExchangeScreen

private:
    bool isSoldOnWeb() const;
    NapGoldScreen& screen();

    menu::MenuHost& host;
    InAppPurchaseBilling& inAppPurchase;
    bool isRedirected = false; // until the page's address has come
};

} // namespace support
