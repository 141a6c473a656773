#include "support/shop/KeptPurchases.h"
#include "shell/RC4.h"
#include <ctime>
#include <nlohmann/json.hpp>

namespace support {

using base::Json;

namespace {
constexpr auto key = "list";
constexpr std::int64_t longest = 30 * 24 * 60 * 60;
} // namespace

void KeptPurchases::add(const Purchase& purchase) {
    auto purchases = read();
    auto known = std::ranges::find(purchases, purchase.token, &Purchase::token);
    if (known == purchases.end()) {
        purchases.push_back(purchase);
    } else {
        known->isOwned |= purchase.isOwned;
    }
    write(purchases);
}

void KeptPurchases::remove(const std::string& token) {
    auto purchases = read();
    std::erase_if(purchases, [&](auto& each) { return each.token == token; });
    write(purchases);
}

std::vector<KeptPurchases::Purchase> KeptPurchases::of(int account) {
    auto purchases = read();
    if (std::ranges::find(purchases, 0, &Purchase::account) != purchases.end()) {
        for (auto& each : purchases) {
            if (each.account == 0) each.account = account;
        }
        write(purchases);
    }
    std::erase_if(purchases, [&](auto& each) { return each.account != account; });
    return purchases;
}

std::vector<KeptPurchases::Purchase> KeptPurchases::read() const {
    std::vector<Purchase> purchases;
    auto stored = base::parseJson(shell::decipher(base::text(store.get(key)))).value_or(Json::array());
    for (auto& each : stored) {
        Purchase purchase{{base::text(each, "product"), base::text(each, "token")},
                          base::integer(each, "account"),
                          base::flag(each, "isOwned"),
                          base::readId(base::member(each, "madeAt")).value_or(0)};
        if (purchase.madeAt + longest > std::time(nullptr)) purchases.push_back(purchase);
    }
    return purchases;
}

void KeptPurchases::write(const std::vector<Purchase>& purchases) {
    Json list = Json::array();
    for (auto& each : purchases) {
        list.push_back({{"product", each.product},
                        {"token", each.token},
                        {"account", each.account},
                        {"isOwned", each.isOwned},
                        {"madeAt", each.madeAt}});
    }
    store.set(key, list.empty() ? Json() : Json(shell::encipher(base::stringify(list))));
}

} // namespace support
