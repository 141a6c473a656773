#include "Start.h"
#include "club/Phone.h"
#include <nlohmann/json.hpp>

namespace {

using device::Kind;

// A phone whose owner buys a pack of 100,000 coins, and what may come between him and them.
class BillingTest : public StartTest {
protected:
    BillingTest() { portal.promotes = false; }

    void signIn(int userId = 1001) {
        storeSignIn("matkhau", userId);
        startAtPortal();
        until([&] { return shows("menuGame") && !root->account().loginToken().empty(); });
        until([&] { return !root->account().listVipInfo.empty(); });
        advance(6s); // past the greeting, which signs him in anew
    }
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
        return screen->find<stage::Text>("txt_Notify")->text();
    }
    static std::size_t kept(int account = 1001) { return support::KeptPurchases().of(account).size(); }

    static constexpr auto validate = "ValidateCreditTrans";
};

TEST_F(BillingTest, CoinsComeOnceWhateverHappensToTheAnswer) {
    enum Fault { none, busy, lost, ended };
    const char* const told[]{"Nạp thành công ! Tài khoản của bạn được cộng 100,000 Chip",
                             "Hệ thống đang bận, bạn hãy thử lại sau", "Không thể kết nối máy chủ"};
    double coins = 250000;
    int number = 0;
    for (auto system : {Kind::android, Kind::ios}) {
        for (auto fault : {none, busy, lost, ended}) {
            SCOPED_TRACE(std::to_string(system) + " " + std::to_string(fault));
            club::Phone phone(system);
            phone.answerAlone();
            signIn();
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
                signIn();
            }
            until([&] { return root->account().loginInfo->coin == coins && kept() == 0; });
            EXPECT_EQ(portal.accounts[0].coin, coins);
            end();
        }
    }
}

} // namespace
