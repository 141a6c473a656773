/*
 * Keeps the purchases as one enciphered JSON list under a single key of the device's store.
 * Nothing is held in memory: a method reads the whole list, changes its copy and writes all of it
 * back, so a change without write is lost. An entry begins without a token and gets one through
 * add or addReported. Begun entries stand in front with the newest first, and addReported relies
 * on that order.
 */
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

// With two begun for the same product, first A and then B, the list holds B, A. The search in
// addReported starts at the front and so finds B.
void KeptPurchases::begin(const Purchase& purchase) {
    auto purchases = read();
    purchases.insert(purchases.begin(), purchase); // a report is about the last one
    write(purchases);
}

// Not every server gives a number.
void KeptPurchases::cancel(const Purchase& begun) {
    auto purchases = read();
    std::erase_if(purchases, [&](auto& each) {
        // Only an entry without a token goes. One that has been paid under the same number and
        // account stays until it is settled or refused for good.
        return each.token.empty() && each.transaction == begun.transaction && each.product == begun.product &&
               each.account == begun.account;
    });
    write(purchases);
}

void KeptPurchases::leaveBegun() {
    auto purchases = read();
    if (purchases.empty()) return;
    // Sets the mark anew for the whole list: true for those still without a token, false for those
    // that are paid.
    for (auto& each : purchases) each.isLeft = each.token.empty();
    write(purchases);
}

void KeptPurchases::cancelLeft() {
    auto purchases = read();
    std::erase_if(purchases, &Purchase::isLeft);
    write(purchases);
}

// The store sells a product once at a time: whoever had begun before hasn't paid.
void KeptPurchases::add(const Purchase& purchase) {
    auto purchases = read();
    Purchase paid = purchase;
    // The store may have reported this token before it answered. That mark has to survive the
    // replacement below, as settling uses the product up only if it is set.
    for (auto& each : purchases) paid.isOwned |= each.token == paid.token && each.isOwned; // as reported
    std::erase_if(purchases, [&](auto& each) {
        return each.token == paid.token || (each.token.empty() && each.product == paid.product);
    });
    purchases.push_back(paid);
    write(purchases);
}

int KeptPurchases::addReported(const device::Billing::Purchase& reported, int otherwise) {
    auto purchases = read();
    // Looks for the owner in three steps: an entry with this token, then the newest one left
    // behind with this product, and at last a new entry for the given account.
    auto paid = std::ranges::find(purchases, reported.token, &Purchase::token);
    if (paid == purchases.end()) {
        paid = std::ranges::find_if(
            purchases, [&](auto& each) { return each.isLeft && each.product == reported.product; });
    }
    if (paid == purchases.end()) paid = purchases.insert(paid, {{}, "", otherwise});
    paid->product = reported.product;
    paid->token = reported.token;
    paid->isOwned = true;
    paid->isLeft = false;
    int owner = paid->account;
    write(purchases);
    return owner;
}

void KeptPurchases::remove(const std::string& token) {
    auto purchases = read();
    std::erase_if(purchases, [&](auto& each) { return each.token == token; });
    write(purchases);
}

KeptPurchases::Refusal KeptPurchases::refuse(const std::string& token) {
    auto purchases = read();
    auto known = std::ranges::find(purchases, token, &Purchase::token);
    // It may have been removed since the request went out. The answer "again" makes the caller
    // neither tell the player nor use the product up.
    if (known == purchases.end()) return again;
    bool isFirst = known->refusals.empty();
    // Counts days, not refusals: 1,700,000,000 seconds give day 19675, and a second refusal on
    // that day adds nothing to the set. The entry goes when the set holds 30 different days.
    // isFirst has to be taken before this line, as the set is never empty after it.
    known->refusals.insert(std::time(nullptr) / (24 * 60 * 60));
    bool isLast = known->refusals.size() >= lastRefusal;
    if (isLast) purchases.erase(known);
    write(purchases);
    return isLast ? last : isFirst ? first : again;
}

std::vector<KeptPurchases::Purchase> KeptPurchases::of(int account) {
    auto purchases = read();
    if (std::ranges::find(purchases, 0, &Purchase::account) != purchases.end()) {
        for (auto& each : purchases) {
            if (each.account == 0) each.account = account;
        }
        write(purchases);
    }
    // Filters only the copy that is handed out, after the write, so entries of other accounts and
    // those not yet paid stay in the store.
    std::erase_if(purchases, [&](auto& each) { return each.account != account || each.token.empty(); });
    return purchases;
}

std::vector<KeptPurchases::Purchase> KeptPurchases::markOwned(const std::string& product) {
    auto purchases = read();
    for (auto& each : purchases) each.isOwned |= each.product == product;
    // Must come before the filter below, or the entries of all other products would be lost.
    write(purchases);
    std::erase_if(purchases, [&](auto& each) { return each.product != product; });
    return purchases;
}

void KeptPurchases::whenWritten(base::Call<bool> call) {
    write(read()); // there may be room by now
    // Holds its own copy of the object, as the caller's may be a temporary that is gone by then.
    // If the list isn't on the disk, but is still the one remembered here, the writing has failed
    // and the call gets false. If it has changed, the wait begins again.
    device::afterWriting([kept = *this, call, written = Json(store.get(key))]() mutable {
        bool isOnDisk = kept.store.isOnDisk(key);
        // What has changed meanwhile is still on its way to the disk.
        isOnDisk || kept.store.get(key) == written ? call(isOnDisk) : kept.whenWritten(call);
    });
}

std::vector<KeptPurchases::Purchase> KeptPurchases::read() const {
    std::vector<Purchase> purchases;
    // What can't be parsed counts as an empty list.
    auto stored = base::parseJson(shell::decipher(base::text(store.get(key)))).value_or(Json::array());
    for (auto& each : stored) {
        Purchase purchase{{base::text(each, "product"), base::text(each, "token")},
                          base::text(each, "transaction"),
                          base::integer(each, "account"),
                          base::flag(each, "isOwned")};
        purchase.isLeft = base::flag(each, "isLeft");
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
                        {"refusals", each.refusals},
                        {"isLeft", each.isLeft}});
    }
    store.set(key, list.empty() ? Json() : Json(shell::encipher(base::stringify(list))));
}

} // namespace support
