#pragma once
#include "device/Store.h"
#include "device/mobile/Billing.h"
#include <set>

namespace support {

// What players of this device have paid for and have no coins for yet, and who is paying just now. It
// outlives the program, enciphered.
class KeptPurchases {
public:
    struct Purchase : device::Billing::Purchase { // without a token until it is paid
        std::string transaction = "";         // the server's number; none for one made in the store itself
        int account = 0;                      // 0: nobody was signed in, so it belongs to whoever is next
        bool isOwned = false;                 // the store sells the product again once it has been used up
        std::set<std::int64_t> refusals = {}; // the days, since 1970, on which the server refused it
        bool isLeft = false;                  // begun, and its own answer doesn't come any more
    };

    // The store is about to ask somebody for the money. Should the program end before it has answered, this
    // tells who has paid.
    void begin(const Purchase& purchase);
    void cancel(const Purchase& begun);
    // The program has started anew, or the store deals with somebody else: who had begun gets no answer. What
    // the store reports by itself may be his until that is cancelled.
    void leaveBegun();
    void cancelLeft();
    // It is paid, as the store has answered to who had begun.
    void add(const Purchase& purchase);
    // The store tells of one by itself. Its account, which is answered, is that of who is known to have paid
    // for it, else of whoever was left behind with such a product last, else the one that is given.
    int addReported(const device::Billing::Purchase& reported, int otherwise);
    void remove(const std::string& token);
    // The server has refused it: for the first time, again, or on the last of 30 days. Then it goes.
    enum Refusal { first, again, last };
    Refusal refuse(const std::string& token);

    // Those paid by an account, which takes over what is nobody's.
    std::vector<Purchase> of(int account);
    // The store still has one of this product: those that it can be.
    std::vector<Purchase> markOwned(const std::string& product);
    // Calls when the disk has all of them, or when it has no room for them: whether it has them.
    void whenWritten(base::Call<bool> call);

private:
    std::vector<Purchase> read() const;
    void write(const std::vector<Purchase>& purchases);

    device::Store store{"Purchases"};
};

} // namespace support
