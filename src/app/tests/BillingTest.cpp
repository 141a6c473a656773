#include "Start.h"
#include "club/Phone.h"
#include <ctime>
#include <nlohmann/json.hpp>

namespace {

using device::Kind;

// A phone whose owner buys a pack of 100,000 coins, and what may come between him and them.
class BillingTest : public StartTest {
protected:
    BillingTest() { portal.promotes = false; }

    void end() {
        root = nullptr;
        screen = nullptr;
        device::Store::reopen();
    }
    void buy(const std::string& transaction) {
        root->inAppPurchase.purchaseProduct("club.coins.1", "Túi xu", transaction);
    }
    long validations() { return std::ranges::count(portal.calls(), "ValidateCreditTrans"); }
    std::string notice() {
        until([&] { return shows("_compoNotify"); });
        return text("txt_Notify");
    }
    static std::size_t kept(int account = 1001) { return support::KeptPurchases().of(account).size(); }

    static constexpr auto validate = "ValidateCreditTrans";
};

TEST_F(BillingTest, CoinsComeOnceWhateverHappensToTheAnswer) {
    enum Fault { none, busy, lost, ended };
    const char* const told[]{"Nạp thành công! Tài khoản của bạn được cộng 100,000 Chip",
                             "Hệ thống đang bận, bạn hãy thử lại sau", "Không thể kết nối máy chủ"};
    double coins = 250000;
    int number = 0;
    for (auto system : {Kind::android, Kind::ios}) {
        for (auto fault : {none, busy, lost, ended}) {
            SCOPED_TRACE(std::to_string(system) + " " + std::to_string(fault));
            club::Phone phone(system);
            phone.answerAlone();
            enter();
            if (fault == busy) portal.refuse(validate);
            if (fault == lost) portal.lose(validate);
            buy("T" + std::to_string(++number));
            coins += 100000;
            if (fault != ended) {
                EXPECT_EQ(notice(), told[fault]);
            }
            if (fault != none) {
                EXPECT_EQ(kept(), 1u);
                end();
                enter();
            }
            until([&] { return root->account().loginInfo->coin == coins && kept() == 0; });
            EXPECT_EQ(portal.accountsNow()[0].coin, coins);
            end();
        }
    }
}

TEST_F(BillingTest, OnlyWhoHasPaidGetsTheCoins) {
    club::Phone phone;
    phone.app->isPresent = false;
    enter();
    buy("T1");
    root->logOut(); // while the store still asks him
    phone.billing->paid({.purchase = device::Billing::Purchase{"club.coins.1", "receipt-T1"}});
    EXPECT_EQ(kept(), 1u);
    end();
    enter("binh", 1002);
    EXPECT_EQ(validations(), 0);
    end();
    enter();
    until([] { return kept() == 0; });
    EXPECT_EQ(portal.accountsNow()[0].coin, 350000);
    EXPECT_EQ(portal.accountsNow()[1].coin, 90000);
}

TEST_F(BillingTest, PurchasesInTheStoreItselfAreHeardFromTheStart) {
    club::Phone phone(Kind::ios);
    phone.app->isPresent = false;
    storeSignIn("matkhau");
    startAtPortal();
    phone.billing->onPromoted({"club.coins.1", "receipt-S1"});
    until([&] { return root->account().loginInfo && root->account().loginInfo->coin == 350000; });
    EXPECT_EQ(notice(), "Nạp thành công! Tài khoản của bạn được cộng 100,000 Chip");
}

TEST_F(BillingTest, AProductThatIsStillOwnedIsUsedUpOnceCredited) {
    portal.serve(validate, [](auto&) { return club::Portal::row({{"goldReal", 7}, {"gold", 7}}); });
    portal.refuse(validate);
    club::Phone phone;
    phone.app->isPresent = false;
    enter();
    auto consumed = [&] {
        return std::ranges::count_if(phone.asked,
                                     [](auto& line) { return line.starts_with("billing.consume"); });
    };
    auto pay = [&](const std::string& product) {
        root->inAppPurchase.purchaseProduct(product, "", "T");
        phone.billing->paid({device::Billing::Purchase{product, "receipt-" + product}, true});
    };
    pay("club.coins.1");
    EXPECT_EQ(notice(), "Hệ thống đang bận, bạn hãy thử lại sau");
    EXPECT_EQ(consumed(), 0);
    pay("club.coins.1");
    until([] { return kept() == 0; });
    EXPECT_EQ(consumed(), 1);
    pay("android.test.purchased"); // the store's own
    until([&] { return validations() == 3 && kept() == 0; });
    EXPECT_EQ(consumed(), 1);
}

TEST_F(BillingTest, ACancelledPaymentAsksNobody) {
    club::Phone phone;
    phone.app->isPresent = false;
    enter();
    buy("T1");
    phone.billing->paid({});
    until([&] { return phone.asked.back() == "billing.clearCache"; });
    EXPECT_EQ(validations(), 0);
    EXPECT_FALSE(shows("_compoNotify"));
}

TEST_F(BillingTest, APurchaseIsKeptFor30Days) {
    std::int64_t now = std::time(nullptr), day = 24 * 60 * 60;
    for (auto days : {31, 29}) {
        support::KeptPurchases().add(
            {{"club.coins.1", "receipt-" + std::to_string(days)}, 1001, false, now - days * day});
    }
    auto left = support::KeptPurchases().of(1001);
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0].token, "receipt-29");
}

} // namespace
