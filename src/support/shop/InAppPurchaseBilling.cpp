#include "support/shop/InAppPurchaseBilling.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/mobile/Mobile.h"
#include "shell/Settings.h"
#include "stage/Clip.h"
#include "ui/Format.h"

namespace support {

using stage::Clip;
using ui::StringUtils;

namespace {
// What the server answers about a purchase. Anything else may only mean that it is busy.
constexpr int credited = 1, creditedBefore = 2;
constexpr auto testProduct = "android.test.purchased"; // the store's own: it stays owned
} // namespace

InAppPurchaseBilling::InAppPurchaseBilling(account::AccountHost& host) : host(host) {
    device::mobile().billing->onReported = {this, [this](const device::Billing::Purchase& purchase) {
                                                keep({purchase, "", account(), true});
                                                clearCache();
                                            }};
}

int InAppPurchaseBilling::account() const {
    const auto& info = host.account().loginInfo;
    return info ? info->userId : 0;
}

// --- The store.

void InAppPurchaseBilling::setInappProduct(const std::string& id) {
    if (std::ranges::find(products, id) == products.end()) products.push_back(id);
}

void InAppPurchaseBilling::InitBilling() {
    if (!device::kind().isPhone() || std::exchange(isStarted, true)) return;
    // What had begun when the program ended, and hasn't been reported by then, was cancelled.
    device::mobile().billing->start(shell::Settings::text("storeKey"), products,
                                    {this, [this, begun = kept.begun()](bool isReady) {
                                         if (!isReady) return clearCache();
                                         for (auto& each : begun) kept.cancel(each);
                                     }});
}

void InAppPurchaseBilling::purchaseProduct(const std::string& id, const std::string& /*name*/,
                                           const std::string& transactionId) {
    Purchase purchase{{id, ""}, transactionId, account()};
    kept.begin(purchase);
    kept.whenWritten(
        {this, [this, purchase](bool isWritten) { isWritten ? pay(purchase) : refuse(purchase); }});
}

void InAppPurchaseBilling::pay(const Purchase& purchase) {
    device::mobile().billing->pay(
        purchase.product, purchase.transaction,
        {this, [this, purchase](const device::Billing::Payment& payment) { onPaid(purchase, payment); }});
}

// Should the program end while he pays, nobody would know who it was.
void InAppPurchaseBilling::refuse(const Purchase& purchase) {
    kept.cancel(purchase);
    host.say(Clip::caption("purchase-no-room"));
}

void InAppPurchaseBilling::clearCache() {
    if (!device::kind().isPhone()) return;
    KeptPurchases().whenWritten([](bool isWritten) {
        if (isWritten) device::mobile().billing->clearCache();
    });
}

void InAppPurchaseBilling::onPaid(Purchase purchase, const device::Billing::Payment& payment) {
    if (payment.purchase) {
        purchase.token = payment.purchase->token;
        purchase.product = payment.purchase->product;
        purchase.isOwned = payment.isOwned;
        keep(purchase);
    } else {
        kept.cancel(purchase);
        if (payment.isOwned) onOwned(purchase);
    }
    clearCache();
}

void InAppPurchaseBilling::keep(const Purchase& purchase) {
    kept.add(purchase);
    awaited.insert(purchase.token);
    // Who plays offline has to sign in first.
    host.account().isLoginLocalGame ? onDelay(purchase.token) : claim();
}

// It can't be bought while an earlier purchase of it is open.
void InAppPurchaseBilling::onOwned(const Purchase& wanted) {
    auto open = kept.markOwned(wanted.product);
    if (wanted.account != account()) return;
    auto own = std::ranges::find(open, wanted.account, &Purchase::account);
    if (own == open.end())
        return host.say(Clip::caption(open.empty() ? "purchase-unknown" : "purchase-of-another"));
    awaited.insert(own->token);
    own->token.empty() ? onDelay(own->token) : claim();
}

// --- The server.

void InAppPurchaseBilling::claim() {
    mayAskAgain = true;
    askServer();
}

void InAppPurchaseBilling::askServer() {
    if (host.account().loginToken().empty()) return;
    for (auto& purchase : kept.of(account())) {
        auto last = deposits.find(purchase.token);
        if (last == deposits.end() || !last->second.isUnderWay()) depositInApp(purchase);
    }
}

void InAppPurchaseBilling::depositInApp(const Purchase& purchase) {
    auto& api = host.webserviceInfo();
    base::Call<> fail{this, [this, token = purchase.token] { onDelay(token); }};
    std::string pattern = api.templateOf("IAP_VALIDATE_TRANS");
    if (pattern.empty()) return fail();
    shell::WebServiceControler call(api.wsPath());
    call.callWebServiceIAP(
        StringUtils::formatString(pattern, {shell::Settings::PACKAGE_NAME, purchase.product, purchase.token}),
        {this,
         [this, purchase, fail](const std::string& answer) {
             auto parsed = base::parseJson(answer);
             parsed ? onAnswer(purchase, *parsed) : fail();
         }},
        [fail] { fail(); }, purchase.token);
    deposits.insert_or_assign(purchase.token, call);
}

void InAppPurchaseBilling::onAnswer(const Purchase& purchase, const base::Json& answer) {
    auto status = base::readInteger(base::member(answer, "status"));
    std::string message = base::text(answer, "message");
    if (status == credited) {
        settle(purchase);
        const base::Json& credit = base::element(base::member(answer, "data"), 0);
        std::string coins = ui::Format::amount(base::text(credit, "gold"));
        onNews(base::member(credit, "goldReal"),
               StringUtils::formatString(host.text("msgSepositSuccess"), {coins}));
    } else if (status == creditedBefore) {
        settle(purchase);
        onNews({}, message);
    } else if (status && kept.refuse(purchase.token)) {
        onNews({}, message); // there is no hope left
    } else {
        onDelay(purchase.token);
    }
}

// Used up first: should the program end in between, the server says once more that it has credited it.
void InAppPurchaseBilling::settle(const Purchase& purchase) {
    awaited.erase(purchase.token);
    auto own = kept.of(account());
    auto known = std::ranges::find(own, purchase.token, &Purchase::token);
    bool isOwned = purchase.isOwned || (known != own.end() && known->isOwned); // perhaps only since then
    if (isOwned && purchase.product != testProduct) device::mobile().billing->consume(purchase.product);
    kept.remove(purchase.token);
}

// Whoever has just paid must not pay again. The answer may have got lost on the way back, with the coins in
// his account.
void InAppPurchaseBilling::onDelay(const std::string& token) {
    if (std::exchange(mayAskAgain, false)) again.restart();
    if (awaited.erase(token) > 0) onNews({}, Clip::caption("purchase-noted"));
}

} // namespace support
