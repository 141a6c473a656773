#pragma once
#include "account/AccountHost.h"
#include "base/Timer.h"
#include "support/shop/KeptPurchases.h"

namespace support {

using namespace std::chrono_literals;

// The way from a payment in the phone's app store to coins. Whatever has been paid for is kept on the device,
// with the account that paid, until the server has credited it: a cut line, a busy server or the end of the
// program delay coins, and lose none. Where there is no store nothing happens.
class InAppPurchaseBilling : public base::Tied {
public:
    // From now on it hears of payments that the program hasn't heard of before.
    explicit InAppPurchaseBilling(account::AccountHost& host);

    // Each time that products are shown: all of them, then the start, of which only the first counts.
    void setInappProduct(const std::string& id);
    void InitBilling();
    // Whether he has paid for such a pack already, and waits for the server to say something. He reads that.
    bool isAwaited(const std::string& id);
    // The store asks the player for the money. The server has given out the number for this product.
    void purchaseProduct(const std::string& id, const std::string& name, const std::string& transactionId);
    // The store forgets the payments it has reported, once the device has all of them.
    static void clearCache();

    // Asks for what the player is still owed, and once more soon if need be. He hears of coins, but not again
    // that they are still to come.
    void claim();
    // Coins have come, or may have: the player's balance, if the server has told that, and what to tell him.
    base::Call<const base::Json&, const std::string&> onNews;

private:
    using Purchase = KeptPurchases::Purchase;
    int account() const; // 0 when nobody is signed in
    void pay(const Purchase& purchase);
    void refuse(const Purchase& purchase);
    void onPaid(Purchase purchase, const device::Billing::Payment& payment);
    void onReported(const device::Billing::Purchase& purchase);
    void onMinute();
    void await(const std::string& token);
    void onOwned(const Purchase& wanted, const std::optional<device::Billing::Purchase>& owned);
    void askServer();
    void depositInApp(const Purchase& purchase);
    void onAnswer(const Purchase& purchase, const base::Json& answer);
    void onRefusal(const Purchase& purchase, const std::string& message);
    void settle(const Purchase& purchase);
    bool isSettled(const device::Billing::Purchase& purchase) const;
    static void useUp(const std::string& product);
    void onDelay();
    void tellWhoWaits();

    account::AccountHost& host;
    KeptPurchases kept;
    std::map<std::string, shell::WebServiceControler> deposits; // the last one of each purchase, by its token
    // The tokens of payments of which the player has heard nothing yet, and of those that have been credited.
    std::set<std::string> awaited, settled;
    std::vector<std::string> products;
    bool isStarted = false, mayAskAgain = false;
    base::Timer again{5s, this, &InAppPurchaseBilling::askServer, 1};
    base::Timer patience{3s, this, &InAppPurchaseBilling::tellWhoWaits, 1};
    int minutes = 0; // with a line, since the start
    base::Timer reports{1min, this, &InAppPurchaseBilling::onMinute};
};

} // namespace support
