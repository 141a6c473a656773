#pragma once
#include "device/Store.h"
#include "device/mobile/Billing.h"

namespace support {

// What players of this device have paid for and have no coins for yet. It outlives the program, enciphered,
// and stays for 30 days.
class KeptPurchases {
public:
    struct Purchase : device::Billing::Purchase {
        int account = 0;         // 0: nobody was signed in, so it belongs to whoever is next
        bool isOwned = false;    // the store sells the product again once it has been used up
        std::int64_t madeAt = 0; // in seconds since 1970
    };

    // One that is there already keeps its account.
    void add(const Purchase& purchase);
    void remove(const std::string& token);
    // Those of an account, which takes over what is nobody's.
    std::vector<Purchase> of(int account);

private:
    std::vector<Purchase> read() const;
    void write(const std::vector<Purchase>& purchases);

    device::Store store{"Purchases"};
};

} // namespace support
