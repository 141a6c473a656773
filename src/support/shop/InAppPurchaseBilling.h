#pragma once
#include "account/AccountHost.h"
#include "support/shop/KeptPurchases.h"

namespace support {

// The way from a payment in the phone's app store to coins. Whatever has been paid for is kept on the device,
// with the account that paid, until the server has credited it: a cut line, a busy server or the end of the
// program delay coins, and lose none. Where there is no store nothing happens.
class InAppPurchaseBilling : public base::Tied {
public:
    // From now on it hears of purchases that players make in the store itself.
    explicit InAppPurchaseBilling(account::AccountHost& host);

    // Each time that products are shown: all of them, then the start, of which only the first counts.
    void setInappProduct(const std::string& id);
    void InitBilling();
    // The store asks the player for the money. The server has given out the number for this product.
    void purchaseProduct(const std::string& id, const std::string& name, const std::string& transactionId);
    static void clearCache();

    // Somebody has signed in: what he is still owed is asked for again. Refusals aren't told then.
    void onSignIn() { claim(false); }
    // The server has credited coins: the player's balance, if it has told that, and what to tell him.
    base::Call<const base::Json&, const std::string&> onCredited;

private:
    using Purchase = KeptPurchases::Purchase;
    int account() const; // 0 when nobody is signed in
    void onPaid(int account, const device::Billing::Payment& payment);
    void claim(bool isAwaited);
    void depositInApp(const Purchase& purchase, bool isAwaited);
    void onAnswer(const Purchase& purchase, const base::Json& answer, bool isAwaited);
    void settle(const Purchase& purchase);

    account::AccountHost& host;
    KeptPurchases kept;
    std::map<std::string, shell::WebServiceControler> deposits; // the last one of each purchase, by its token
    std::vector<std::string> products;
    bool isStarted = false;
};

} // namespace support
