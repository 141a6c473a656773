#include "support/shop/InAppPurchaseBilling.h"
#include "device/Device.h"
#include "device/Files.h"
#include "device/mobile/Mobile.h"
#include "shell/Answer.h"
#include "shell/Settings.h"
#include "stage/Clip.h"
#include "ui/Format.h"

namespace support {

using stage::Clip;
using ui::StringUtils;

namespace {
constexpr int credited = 1;                            // what the server answers about a purchase
constexpr auto testProduct = "android.test.purchased"; // the store's own: it stays owned
} // namespace

InAppPurchaseBilling::InAppPurchaseBilling(account::AccountHost& host) : host(host) {
    if (!device::kind().isPhone()) return;
    kept.leaveBegun();
    reports.start();
    device::mobile().billing->onReported = {this, &InAppPurchaseBilling::onReported};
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
    device::mobile().billing->start(shell::Settings::text("storeKey"), products, {this, [this](bool isReady) {
                                                                                      if (!isReady)
                                                                                          clearCache();
                                                                                  }});
}

bool InAppPurchaseBilling::isAwaited(const std::string& id) {
    bool isPaid = std::ranges::any_of(
        kept.of(account()), [&](auto& each) { return each.product == id && each.refusals.empty(); });
    if (!isPaid) return false;
    host.say(Clip::caption("purchase-noted"));
    claim();
    return true;
}

void InAppPurchaseBilling::purchaseProduct(const std::string& id, const std::string& /*name*/,
                                           const std::string& transactionId) {
    if (isAwaited(id)) return; // the store has told of it meanwhile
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
    bool isPaid = payment.purchase && !payment.isOwned && !isSettled(*payment.purchase);
    if (isPaid) {
        purchase.token = payment.purchase->token;
        purchase.product = payment.purchase->product;
        kept.add(purchase);
    }
    kept.cancel(purchase);
    if (isPaid) await(purchase.token);
    if (payment.isOwned) onOwned(purchase, payment.purchase);
    clearCache();
}

void InAppPurchaseBilling::onReported(const device::Billing::Purchase& purchase) {
    if (!isSettled(purchase)) {
        kept.addReported(purchase, account());
        await(purchase.token);
    }
    clearCache();
}

// Whoever had begun to pay when the program ended has cancelled that, unless the store tells of it soon. It
// can't without a line.
void InAppPurchaseBilling::onMinute() {
    if (!device::isConnected() || ++minutes < 10) return;
    reports.stop();
    kept.cancelLeft();
}

// Who plays offline has to sign in first.
void InAppPurchaseBilling::await(const std::string& token) {
    awaited.insert(token);
    host.account().isLoginLocalGame ? tellWhoWaits() : claim();
}

// It can't be bought while an earlier purchase of it is open.
void InAppPurchaseBilling::onOwned(const Purchase& wanted,
                                   const std::optional<device::Billing::Purchase>& owned) {
    if (owned && isSettled(*owned)) return; // now it can be
    kept.leaveBegun();
    std::vector<Purchase> open = kept.markOwned(wanted.product);
    if (owned) open = {{*owned, "", kept.addReported(*owned, wanted.account)}};
    if (wanted.account != account()) return;
    auto own = std::ranges::find(open, wanted.account, &Purchase::account);
    if (own == open.end())
        return host.say(Clip::caption(open.empty() ? "purchase-unknown" : "purchase-of-another"));
    own->token.empty() ? onNews({}, Clip::caption("purchase-noted")) : await(own->token);
}

// --- The server.

void InAppPurchaseBilling::claim() {
    mayAskAgain = true;
    if (!awaited.empty() && !patience.isRunning()) patience.restart();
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
    base::Call<> fail{this, &InAppPurchaseBilling::onDelay};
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
    auto status = shell::verdictOf(answer);
    std::string message = base::text(answer, "message");
    std::string creditedBefore = shell::Settings::text("creditedBefore"); // empty: there is none
    if (status == credited) {
        settle(purchase);
        const base::Json& credit = base::element(base::member(answer, "data"), 0);
        std::string coins = ui::Format::amount(base::text(credit, "gold"));
        onNews(base::member(credit, "goldReal"),
               StringUtils::formatString(host.text("msgSepositSuccess"), {coins}));
    } else if (!creditedBefore.empty() && base::text(answer, "status") == creditedBefore) {
        settle(purchase);
        onNews({}, message);
    } else {
        status ? onRefusal(purchase, message) : onDelay();
    }
}

// It may only mean that the club is busy: it is asked again, now and on other days. He reads why once, and
// that "please try again" doesn't mean his money.
void InAppPurchaseBilling::onRefusal(const Purchase& purchase, const std::string& message) {
    auto refusal = kept.refuse(purchase.token);
    if (refusal == KeptPurchases::last) useUp(purchase.product);
    if (refusal == KeptPurchases::first && !message.empty()) {
        awaited.erase(purchase.token);
        onNews({}, message + "<br/>" + Clip::caption("purchase-noted"));
    }
    onDelay();
}

// Used up first: should the program end in between, the server is only asked once more.
void InAppPurchaseBilling::settle(const Purchase& purchase) {
    awaited.erase(purchase.token);
    settled.insert(purchase.token);
    auto own = kept.of(account());
    auto known = std::ranges::find(own, purchase.token, &Purchase::token);
    if (purchase.isOwned || (known != own.end() && known->isOwned)) // perhaps only since then
        useUp(purchase.product);
    kept.remove(purchase.token);
}

// The store may tell of one twice.
bool InAppPurchaseBilling::isSettled(const device::Billing::Purchase& purchase) const {
    if (!settled.contains(purchase.token)) return false;
    useUp(purchase.product);
    return true;
}

void InAppPurchaseBilling::useUp(const std::string& product) {
    if (product != testProduct) device::mobile().billing->consume(product);
}

// The answer may have got lost on the way back, with the coins in his account.
void InAppPurchaseBilling::onDelay() {
    if (std::exchange(mayAskAgain, false)) again.restart();
    tellWhoWaits();
}

// Whoever has just paid must not pay again.
void InAppPurchaseBilling::tellWhoWaits() {
    bool isNews = false;
    for (auto& each : kept.of(account())) isNews |= awaited.erase(each.token) > 0;
    if (isNews) onNews({}, Clip::caption("purchase-noted"));
}

} // namespace support
