#pragma once
#include "base/Call.h"
#include <optional>
#include <string>
#include <vector>

namespace device {

// The app store of a phone, where players pay for packs of coins. A desktop has none: a payment ends there
// without a purchase. From the program's start on, before start() too, the store reports every payment that
// is not finished yet, because the program ended meanwhile or because it was made in the store itself.
class Billing {
public:
    struct Purchase {
        std::string product;
        std::string token; // the store's proof, for the server
    };
    struct Payment {
        std::optional<Purchase> purchase; // none: cancelled or failed
        bool isOwned = false;             // bought before and not used up
    };

    virtual ~Billing() = default;

    // With the store's public key and the products that may be bought. By the time it answers that it is
    // ready, it has reported those payments.
    virtual void start(const std::string& /*key*/, const std::vector<std::string>& /*products*/,
                       base::Call<bool> done) {
        done(false);
    }
    // For a product that is used up at once. The transaction is the server's number for it.
    virtual void pay(const std::string& /*product*/, const std::string& /*transaction*/,
                     base::Call<const Payment&> done) {
        done({});
    }
    // Uses up a product that is still owned, so that it can be bought again.
    virtual void consume(const std::string& /*product*/) {}
    // It forgets what it has reported: the program has kept all of that.
    virtual void clearCache() {}

    base::Call<const Purchase&> onReported; // a payment that no pay() hears of
};

} // namespace device
