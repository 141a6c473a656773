#include "Start.h"
#include "club/Phone.h"
#include "stage/Clip.h"
#include <future>
#include <nlohmann/json.hpp>

namespace {

using device::Kind;

// A phone whose owner buys a pack of 100,000 coins, and what may come between him and them.
class BillingTest : public StartTest {
protected:
    void usePhone(Kind::System system = Kind::android) {
        phone.reset();
        phone.emplace(system);
        phone->app->isPresent = false;
    }
    void end() {
        root = nullptr;
        screen = nullptr;
        device::Store::reopen();
    }
    // The store asks him for the money.
    void buy(const std::string& transaction = "T1", const std::string& product = pack) {
        phone->billing->paid = {};
        root->inAppPurchase.purchaseProduct(product, "Túi xu", transaction);
        until([&] { return bool(phone->billing->paid); });
    }
    // The program ends before the first has paid, and another one buys the same.
    void buyOneAfterTheOther(const std::string& first = "T1", const std::string& second = "T2") {
        enter();
        buy(first);
        end();
        enter("binh", 1002);
        buy(second);
    }
    static device::Billing::Purchase receipt(const std::string& transaction = "T1") {
        return {pack, "receipt-" + transaction};
    }
    void pay(const std::string& transaction = "T1") {
        buy(transaction);
        phone->billing->paid({.purchase = receipt(transaction)});
    }
    long calls(const std::string& api) { return std::ranges::count(portal.calls(), api); }
    long asked(const std::string& line) { return std::ranges::count(phone->asked, line); }
    // What he reads, and it goes again.
    std::string notice() {
        until([&] { return shows("_compoNotify"); });
        std::string said = text("txt_Notify");
        back();
        return said;
    }
    static std::string caption(const char* key) { return stage::Clip::caption(key); }
    static std::size_t kept(int account = 1001) { return support::KeptPurchases().of(account).size(); }
    double coinsOf(std::size_t account) { return portal.accountsNow()[account].coin; }
    // He comes to the shop now and then.
    void untilCredited(double coins = 350000) {
        until([&] {
            root->inAppPurchase.claim();
            return root->account().loginInfo->coin == coins && kept() == 0;
        });
        EXPECT_EQ(coinsOf(0), coins);
    }

    static constexpr auto pack = "club.coins.1", validate = "ValidateCreditTrans";
    static constexpr auto credited = "Nạp thành công! Tài khoản của bạn được cộng 100,000 Chip";
    std::optional<club::Phone> phone;
};

// What becomes of the store's answer, and then of the server's. Whatever it is, who has paid gets his coins,
// once, and nobody else gets any.
TEST_F(BillingTest, WhoHasPaidGetsHisCoinsOnce) {
    enum Store { heard, twice, signedOut, ended };
    enum Server { good, busy, lost, programEnded, left };
    double coins = 250000;
    int number = 0;
    for (auto& [system, store, server] : {std::tuple{Kind::android, heard, busy},
                                          {Kind::ios, heard, lost},
                                          {Kind::android, twice, programEnded},
                                          {Kind::ios, signedOut, good},
                                          {Kind::android, ended, left},
                                          {Kind::ios, ended, busy}}) {
        SCOPED_TRACE(testing::Message() << system << " " << store << " " << server);
        usePhone(system);
        enter();
        if (server == busy) portal.refuse(validate);
        if (server == lost) portal.lose(validate);
        std::string transaction = "T" + std::to_string(++number);
        buy(transaction);
        coins += 100000;
        if (store == signedOut) root->logOut();
        if (store == ended) {
            end();
            enter("binh", 1002);
        } else {
            phone->billing->paid({.purchase = receipt(transaction)});
        }
        if (store == ended || store == twice) phone->billing->onReported(receipt(transaction));
        if (server == left) root->logOut();
        end();
        enter("binh", 1002);
        end();
        enter();
        untilCredited(coins);
        EXPECT_EQ(coinsOf(1), 90000);
        end();
    }
}

TEST_F(BillingTest, WhoWaitsForCoinsReadsThatHeNeedNotPayAgain) {
    usePhone();
    enter();
    pay("T1");
    EXPECT_EQ(notice(), credited);
    portal.refuse(validate);
    pay("T2");
    EXPECT_EQ(notice(), "Hệ thống đang bận, bạn hãy thử lại sau\n" + caption("purchase-noted"));
    advance(5s); // it asks again by itself
    EXPECT_EQ(notice(), credited);
    EXPECT_EQ(kept(), 0u);
    portal.lose(validate);
    pay("T3");
    until([&] { return root->account().loginInfo->coin == 550000; }); // though the answer is gone
    EXPECT_EQ(notice(), caption("purchase-noted"));
    EXPECT_EQ(kept(), 1u);
    press("BtnNapGold"); // so does the shop
    until([] { return kept() == 0; });
    EXPECT_EQ(coinsOf(0), 550000);
}

TEST_F(BillingTest, WhoeverPaysOnASlowLineCannotPayTwiceForOnePack) {
    usePhone();
    enter();
    press("BtnNapGold");
    until([&] { return shows("ProductList"); });
    std::promise<void> go;
    portal.beforeAnswer = [end = go.get_future().share()](auto& asked) {
        if (asked.body.find("ValidateCreditTrans") != asked.body.npos) end.wait();
    };
    pay();
    advance(2s);
    EXPECT_FALSE(shows("_compoNotify"));
    advance(1s);
    EXPECT_EQ(notice(), caption("purchase-noted"));
    press("club.coins.1|Túi xu");
    EXPECT_EQ(notice(), caption("purchase-noted"));
    EXPECT_EQ(calls("InitCreditTrans"), 0);
    go.set_value();
    EXPECT_EQ(notice(), credited);
    press("club.coins.1|Túi xu");
    until([&] { return bool(phone->billing->paid) && asked("billing.pay club.coins.1 T1") == 2; });
}

// The club may have credited it before, by a number that this build doesn't know.
TEST_F(BillingTest, WhatTheClubRefusesIsToldOnceAndAskedAgain) {
    portal.serve(validate, [](auto&) {
        return base::Json{{"status", 7}, {"message", "Không rõ"}, {"data", base::Json::array()}};
    });
    usePhone();
    enter();
    pay();
    EXPECT_EQ(notice(), "Không rõ\n" + caption("purchase-noted"));
    advance(5s);
    until([&] { return calls(validate) == 2; });
    settle();
    end();
    enter();
    until([&] { return calls(validate) > 2; });
    settle();
    EXPECT_FALSE(shows("_compoNotify"));
    EXPECT_EQ(kept(), 1u);
}

TEST_F(BillingTest, WhatTheStoreReportsBelongsToWhoeverHadBegunBeforeTheStart) {
    usePhone();
    buyOneAfterTheOther();
    phone->billing->onReported(receipt("T1"));
    phone->billing->paid({.purchase = receipt("T2")});
    EXPECT_EQ(notice(), credited);
    EXPECT_EQ(coinsOf(1), 190000);
    // The store still has the first one, and shows its record to the next who wants such a pack.
    buy("T3");
    phone->billing->paid({.purchase = receipt("T1"), .isOwned = true});
    EXPECT_EQ(notice(), caption("purchase-of-another"));
    EXPECT_EQ(coinsOf(1), 190000);
    end();
    enter();
    untilCredited();
}

TEST_F(BillingTest, WhatIsBoughtInTheStoreWhileOfflineBelongsToWhoeverSignsInNext) {
    usePhone(Kind::ios);
    startOffline();
    phone->billing->onReported(receipt());
    EXPECT_EQ(notice(), caption("purchase-noted"));
    end();
    enter();
    untilCredited();
}

TEST_F(BillingTest, TheStoreForgetsNothingThatTheDeviceHasNoRoomFor) {
    auto settle = [&] {
        bool isDone = false;
        device::afterWriting([&] { isDone = true; });
        until([&] { return isDone; });
    };
    portal.serve(validate, [](auto&) { return club::Portal::refusal("bận"); });
    usePhone();
    phone->billing->isPresent = false;
    enter();
    std::vector<base::Call<const device::Billing::Payment&>> asking;
    for (const char* transaction : {"T1", "T2", "T3"}) {
        buy(transaction);
        asking.push_back(phone->billing->paid);
    }
    std::string file = device::dataFolder() + "/Purchases.json";
    std::filesystem::remove(file);
    std::filesystem::create_directories(file); // nothing can be written there any more
    root->inAppPurchase.purchaseProduct(pack, "Túi xu", "T4");
    EXPECT_EQ(notice(), caption("purchase-no-room"));
    EXPECT_EQ(asked(std::string("billing.pay ") + pack + " T4"), 0);
    asking[0]({.purchase = receipt("T1")});
    asking[1]({});
    asking[2]({.purchase = receipt("T3")});
    root->inAppPurchase.InitBilling();
    settle();
    EXPECT_EQ(asked("billing.clearCache"), 0);
    std::filesystem::remove(file);
    buy("T5", "club.coins.2");
    phone->billing->paid({});
    until([&] { return asked("billing.clearCache") > 0; });
    device::Store::reopen();
    EXPECT_EQ(kept(), 2u);
}

TEST_F(BillingTest, TheStoreForgetsOnceTheDiskHasWhatCameMeanwhileToo) {
    support::KeptPurchases purchases;
    purchases.add({receipt("T1"), "", 1001});
    bool isWritten = false, isLooked = false;
    purchases.whenWritten([&](bool isOnDisk) { isWritten = isOnDisk; });
    device::afterWriting([&] { isLooked = true; });
    std::promise<void> disk;
    device::changeFile(home + "/slow", [&](auto&) {
        disk.get_future().wait();
        return device::Bytes();
    });
    purchases.add({receipt("T2"), "", 1001});
    until([&] { return isLooked; });
    EXPECT_FALSE(isWritten);
    disk.set_value();
    until([&] { return isWritten; });
}

TEST_F(BillingTest, AProductThatIsStillOwnedIsUsedUpOnceCredited) {
    const std::string consume = std::string("billing.consume ") + pack;
    usePhone();
    portal.refuse(validate);
    enter();
    pay("T1");
    notice();
    EXPECT_EQ(asked(consume), 0);
    buy("T2");
    phone->billing->paid({.isOwned = true}); // without its record
    EXPECT_EQ(notice(), credited);
    EXPECT_EQ(asked(consume), 1);
    EXPECT_EQ(coinsOf(0), 350000);
    buy("T3");
    phone->billing->paid({.isOwned = true});
    EXPECT_EQ(notice(), caption("purchase-unknown"));

    buy("T4");
    root->logOut();
    phone->billing->paid({.purchase = receipt("T4")});
    end();
    enter("binh", 1002);
    buy("T5");
    phone->billing->paid({.isOwned = true});
    EXPECT_EQ(notice(), caption("purchase-of-another"));
    end();
    enter();
    untilCredited(450000);
    EXPECT_EQ(asked(consume), 2);
}

TEST_F(BillingTest, ACancelledPaymentAsksNobody) {
    usePhone();
    enter();
    buy();
    phone->billing->paid({});
    until([&] { return phone->asked.back() == "billing.clearCache"; });
    EXPECT_EQ(calls(validate), 0);
    EXPECT_FALSE(shows("_compoNotify"));
    // So a purchase of the same pack in the store itself isn't his.
    phone->billing->onReported(receipt("S1"));
    EXPECT_EQ(notice(), credited);
}

TEST_F(BillingTest, APaymentThatWasCancelledAfterTheProgramEndedTakesNobodysCoins) {
    usePhone();
    buyOneAfterTheOther();
    end();
    enter("binh", 1002);
    phone->billing->onReported(receipt("T2"));
    EXPECT_EQ(notice(), credited);
    advance(10min); // the store has reported no more
    phone->billing->onReported(receipt("S1"));
    EXPECT_EQ(notice(), credited);
    EXPECT_EQ(coinsOf(1), 290000);
}

TEST_F(BillingTest, WithoutALineTheStoreCannotTellWhoHasPaid) {
    usePhone();
    enter();
    buy();
    end();
    enter("binh", 1002);
    device::setConnected(false);
    advance(1h);
    device::setConnected({});
    phone->billing->onReported(receipt());
    settle();
    EXPECT_EQ(coinsOf(1), 90000);
    end();
    enter();
    untilCredited();
}

TEST_F(BillingTest, WhoCancelsAPaymentWithoutANumberCancelsNobodyElses) {
    usePhone();
    buyOneAfterTheOther("", "");
    phone->billing->paid({});
    phone->billing->onReported(receipt());
    end();
    enter();
    untilCredited();
}

TEST_F(BillingTest, APurchaseThatIsToldOfTwiceAtOnceIsClaimedOnce) {
    usePhone();
    enter();
    pay();
    phone->billing->onReported(receipt());
    EXPECT_EQ(notice(), credited);
    settle();
    EXPECT_EQ(calls(validate), 1);
}

TEST_F(BillingTest, APurchaseGoesWhenTheServerHasRefusedItOn30Days) {
    support::KeptPurchases purchases;
    for (std::int64_t days : {28, 29}) {
        std::set<std::int64_t> refusals;
        for (std::int64_t day = 1; day <= days; ++day) refusals.insert(day); // on a clock that runs wrong
        purchases.add({receipt(), "", 1001, false, refusals});
        auto answer = days == 29 ? support::KeptPurchases::last : support::KeptPurchases::again;
        EXPECT_EQ(purchases.refuse("receipt-T1"), answer);
        for (int i = 0; i < 9; ++i) EXPECT_EQ(purchases.refuse("receipt-T1"), support::KeptPurchases::again);
        EXPECT_EQ(kept(), days == 29 ? 0u : 1u);
        purchases.remove("receipt-T1");
    }
}

} // namespace
