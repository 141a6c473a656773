#include "Start.h"
#include "club/Phone.h"
#include <nlohmann/json.hpp>

namespace {

// The page where coins are changed for prizes, which no button opens.
class ExchangeTest : public StartTest {
protected:
    ExchangeTest() {
        phone.app->isPresent = false;
        enter();
    }
    void open() {
        root->showExchange();
        advance(1s);
        until([&] { return !screen->find<ui::Popup>("exchangeScreen")->isLoading; });
    }
    void choose(int place) {
        list()->children()[place]->raise(stage::PointerEvent(stage::Pointer::click, {}));
    }
    stage::Sprite* list() { return screen->find<stage::Sprite>("cardContainer/list"); }
    std::string notice() {
        until([&] { return shows("_compoNotify"); });
        return text("txt_Notify");
    }

    club::Phone phone;
};

TEST_F(ExchangeTest, CoinsBecomeACardForThePhone) {
    open();
    ASSERT_EQ(list()->count(), 9);
    auto card = [&](const char* part) { return list()->find<stage::Text>(part)->text(); };
    EXPECT_EQ(card("lblPrice") + ", " + card("lblOperator") + " " + card("lblValue"),
              "24,000 Chip, Viettel 20K");

    choose(0);
    EXPECT_EQ(notice(), "Bạn có muốn đổi viettel_20?");
    press("btnNotAgree");
    EXPECT_EQ(std::ranges::count(portal.calls(), "FncExchangeCardChangeStars"), 0);

    choose(0);
    press("btnAgree");
    EXPECT_EQ(notice(), "Phần quà đang chờ bạn trong hộp thư");
    until([&] { return root->account().loginInfo->coin == 226000; });
    back();

    portal.lose("FncExchangeCardChangeStars");
    choose(1);
    press("btnAgree");
    std::string told = notice();
    EXPECT_NE(told.find("Có thể bạn đã đổi được viettel_50"), told.npos) << told;
    until([&] { return root->account().loginInfo->coin == 166000; }); // it was only the answer that got lost
    back();

    choose(1);
    EXPECT_EQ(notice(), "Số dư của bạn: 166,000 Chip\nBạn có muốn đổi viettel_50?");
    press("btnNotAgree");
    EXPECT_EQ(std::ranges::count(portal.calls(), "FncExchangeCardChangeStars"), 2);
    back();
    EXPECT_FALSE(shows("exchangeScreen"));
}

TEST_F(ExchangeTest, WhoClosesThePageStillHearsOfHisPrize) {
    open();
    choose(0);
    notice();
    press("btnAgree");
    screen->find<ui::Popup>("exchangeScreen")->hide(); // before the server has answered
    advance(1s);
    EXPECT_EQ(notice(), "Phần quà đang chờ bạn trong hộp thư");
}

} // namespace
