#include "support/shop/InAppPurchaseBilling.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/mobile/Mobile.h"
#include "shell/LanguageManager.h"
#include "shell/Settings.h"
#include "ui/Format.h"
#include <ctime>

namespace support {

using ui::StringUtils;

namespace {
// What the server answers about a purchase. Anything else may only mean that it is busy.
constexpr int credited = 1, creditedBefore = 2;
constexpr auto testProduct = "android.test.purchased"; // the store's own: it stays owned
} // namespace

InAppPurchaseBilling::InAppPurchaseBilling(account::AccountHost& host) : host(host) {
    device::mobile().billing->onPromoted = {this, [this](const device::Billing::Purchase& purchase) {
                                                onPaid(account(), {.purchase = purchase});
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
    device::mobile().billing->start(shell::Settings::text("storeKey"), products, [](bool isReady) {
        if (!isReady) clearCache();
    });
}

void InAppPurchaseBilling::purchaseProduct(const std::string& id, const std::string& /*name*/,
                                           const std::string& transactionId) {
    device::mobile().billing->pay(id, transactionId,
                                  {this, [this, payer = account()](const device::Billing::Payment& payment) {
                                       onPaid(payer, payment);
                                   }});
}

void InAppPurchaseBilling::clearCache() {
    if (device::kind().isPhone()) device::mobile().billing->clearCache();
}

void InAppPurchaseBilling::onPaid(int payer, const device::Billing::Payment& payment) {
    if (payment.purchase) kept.add({*payment.purchase, payer, payment.isOwned, std::time(nullptr)});
    device::afterWriting(&InAppPurchaseBilling::clearCache); // now the device keeps it
    if (payment.purchase || payment.isOwned) claim(true);
}

// --- The server.

void InAppPurchaseBilling::claim(bool isAwaited) {
    if (host.account().loginToken().empty()) return;
    for (auto& purchase : kept.of(account())) {
        auto last = deposits.find(purchase.token);
        if (last == deposits.end() || !last->second.isUnderWay()) depositInApp(purchase, isAwaited);
    }
}

void InAppPurchaseBilling::depositInApp(const Purchase& purchase, bool isAwaited) {
    auto& api = host.webserviceInfo();
    base::Call<> fail{this, [this, isAwaited] {
                          if (isAwaited) host.say(shell::TextContentConstants::CANNOT_LOAD_WS);
                      }};
    std::string pattern = api.templateOf("IAP_VALIDATE_TRANS");
    if (pattern.empty()) return fail();
    shell::WebServiceControler call(api.wsPath());
    call.callWebServiceIAP(
        StringUtils::formatString(pattern, {shell::Settings::PACKAGE_NAME, purchase.product, purchase.token}),
        {this,
         [this, purchase, isAwaited, fail](const std::string& answer) {
             auto parsed = base::parseJson(answer);
             parsed ? onAnswer(purchase, *parsed, isAwaited) : fail();
         }},
        [fail] { fail(); }, purchase.token);
    deposits.insert_or_assign(purchase.token, call);
}

void InAppPurchaseBilling::onAnswer(const Purchase& purchase, const base::Json& answer, bool isAwaited) {
    int status = base::integer(answer, "status");
    std::string message = base::text(answer, "message");
    if (status == credited) {
        settle(purchase);
        const base::Json& credit = base::element(base::member(answer, "data"), 0);
        std::string coins = ui::Format::Coin(base::text(credit, "gold"));
        onCredited(base::member(credit, "goldReal"),
                   StringUtils::formatString(host.text("msgSepositSuccess"), {coins}));
    } else if (status == creditedBefore) {
        settle(purchase);
        onCredited({}, message);
    } else if (isAwaited) {
        host.say(message.empty() ? shell::TextContentConstants::CANNOT_LOAD_WS : message);
    }
}

void InAppPurchaseBilling::settle(const Purchase& purchase) {
    kept.remove(purchase.token);
    if (purchase.isOwned && purchase.product != testProduct)
        device::mobile().billing->consume(purchase.product);
}

} // namespace support
