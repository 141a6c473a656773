#include "support/shop/KeptPurchases.h"
#include "device/Files.h"
#include "shell/Account.h"
#include "shell/RC4.h"
#include <ctime>
#include <nlohmann/json.hpp>

namespace support {

using base::Json;

namespace {
constexpr auto key = "list";
constexpr std::size_t lastRefusal = 30;
} // namespace

void KeptPurchases::begin(const Purchase& purchase) {
    auto purchases = read();
    purchases.insert(purchases.begin(), purchase); // a report is about the last one
    write(purchases);
}

// Not every server gives a number.
void KeptPurchases::cancel(const Purchase& begun) {
    auto purchases = read();
    std::erase_if(purchases, [&](auto& each) {
        return each.token.empty() && each.transaction == begun.transaction && each.product == begun.product &&
               each.account == begun.account;
    });
    write(purchases);
}

std::vector<KeptPurchases::Purchase> KeptPurchases::begun() const {
    auto purchases = read();
    std::erase_if(purchases, [](auto& each) { return !each.token.empty(); });
    return purchases;
}

void KeptPurchases::add(const Purchase& purchase) {
    auto purchases = read();
    Purchase paid = purchase;
    auto begun = std::ranges::find_if(purchases, [&](auto& each) {
        return each.token.empty() && (paid.transaction.empty() ? each.product == paid.product
                                                               : each.transaction == paid.transaction);
    });
    if (begun != purchases.end()) {
        paid.account = begun->account;
        purchases.erase(begun);
    }
    // The store sells a product once at a time: whoever had begun before hasn't paid.
    if (!paid.isOwned)
        std::erase_if(purchases,
                      [&](auto& each) { return each.token.empty() && each.product == paid.product; });
    auto known = std::ranges::find(purchases, paid.token, &Purchase::token);
    if (known == purchases.end()) {
        purchases.push_back(paid);
    } else {
        known->isOwned |= paid.isOwned;
    }
    write(purchases);
}

void KeptPurchases::remove(const std::string& token) {
    auto purchases = read();
    std::erase_if(purchases, [&](auto& each) { return each.token == token; });
    write(purchases);
}

bool KeptPurchases::refuse(const std::string& token) {
    auto purchases = read();
    auto known = std::ranges::find(purchases, token, &Purchase::token);
    if (known == purchases.end()) return false;
    known->refusals.insert(std::time(nullptr) / (24 * 60 * 60));
    bool isOver = known->refusals.size() >= lastRefusal;
    if (isOver) purchases.erase(known);
    write(purchases);
    return isOver;
}

std::vector<KeptPurchases::Purchase> KeptPurchases::of(int account) {
    auto purchases = read();
    if (std::ranges::find(purchases, 0, &Purchase::account) != purchases.end()) {
        for (auto& each : purchases) {
            if (each.account == 0) each.account = account;
        }
        write(purchases);
    }
    std::erase_if(purchases, [&](auto& each) { return each.account != account || each.token.empty(); });
    return purchases;
}

std::vector<KeptPurchases::Purchase> KeptPurchases::markOwned(const std::string& product) {
    auto purchases = read();
    for (auto& each : purchases) each.isOwned |= each.product == product;
    write(purchases);
    std::erase_if(purchases, [&](auto& each) { return each.product != product; });
    return purchases;
}

void KeptPurchases::whenWritten(base::Call<bool> call) {
    write(read()); // there may be room by now
    device::afterWriting([kept = *this, call, written = Json(store.get(key))]() mutable {
        bool isOnDisk = kept.store.isOnDisk(key);
        // What has changed meanwhile is still on its way to the disk.
        isOnDisk || kept.store.get(key) == written ? call(isOnDisk) : kept.whenWritten(call);
    });
}

std::vector<KeptPurchases::Purchase> KeptPurchases::read() const {
    std::vector<Purchase> purchases;
    auto stored = base::parseJson(shell::decipher(base::text(store.get(key)))).value_or(Json::array());
    for (auto& each : stored) {
        Purchase purchase{{base::text(each, "product"), base::text(each, "token")},
                          base::text(each, "transaction"),
                          base::integer(each, "account"),
                          base::flag(each, "isOwned")};
        // Nobody ever signs in with the account for playing offline.
        if (purchase.account == shell::Account::localUserId) purchase.account = 0;
        for (auto& day : base::listOf(each, "refusals")) purchase.refusals.insert(base::integer(day));
        purchases.push_back(purchase);
    }
    return purchases;
}

void KeptPurchases::write(const std::vector<Purchase>& purchases) {
    Json list = Json::array();
    for (auto& each : purchases) {
        list.push_back({{"product", each.product},
                        {"token", each.token},
                        {"transaction", each.transaction},
                        {"account", each.account},
                        {"isOwned", each.isOwned},
                        {"refusals", each.refusals}});
    }
    store.set(key, list.empty() ? Json() : Json(shell::encipher(base::stringify(list))));
}

} // namespace support
