#include "Start.h"
#include "club/Phone.h"
#include "ui/TabButton.h"
#include "ui/WebViewController.h"
#include <nlohmann/json.hpp>

namespace {

using device::Kind;

// Somebody in the menu who wants coins. His phone's store sells, and its pages load, when the test says so.
class ShopTest : public StartTest {
protected:
    ShopTest() { phone.app->isPresent = false; }

    void openShop() {
        press("BtnNapGold");
        until([&] { return shows("ProductList"); });
        advance(1s);
    }
    void openCards() {
        openShop();
        press("Tabheader/btnNapGold");
    }
    void send(std::int64_t card) {
        screen->find<stage::TextInput>("txtSerial")->setText("10003418825");
        screen->find<stage::TextInput>("txtCode")->setText(std::to_string(card));
        screen->find<stage::TextInput>("txtCode")->focus();
        screen->pressKey("Return");
        screen->pressKey("Return"); // impatient
    }
    std::string typed(const char* field) { return screen->find<stage::TextInput>(field)->text(); }

    // What may become of a question and its answer, and what the player does meanwhile.
    enum Answer { good, busy, unheard, lost, late };
    enum Player { waits, closes, signsOut, ends };
    // The club answers when the lock that comes back is open.
    auto ask(const std::string& api, Answer answer, Player player, const std::function<void()>& act) {
        if (answer == busy) portal.refuse(api);
        if (answer == unheard) portal.miss(api);
        if (answer == lost) portal.lose(api);
        auto club = portal.hold();
        auto heard = [&] {
            return std::ranges::count_if(portal.web.asked(), [&](auto& each) {
                return each.body.find("apiName=" + api + "&") != each.body.npos;
            });
        };
        auto before = heard();
        act();
        until([&] { return heard() > before; });
        if (player == closes) back();
        if (player == signsOut) root->logOut();
        if (player == ends) end();
        if (answer == late) advance(61s);
        return club;
    }
    void end() {
        root = nullptr;
        screen = nullptr;
        device::Store::reopen();
    }
    // Somebody else plays on the device, and then the one before him again.
    void visit(Player before, const std::function<void()>& act) {
        before == ends ? enter("binh", 1002) : signIn("binh");
        act();
        before == ends ? end() : root->logOut();
        before == ends ? enter() : signIn("an");
    }
    // What the club or the shop says, and it goes again.
    std::string notice() {
        until([&] { return shows("_compoNotify"); });
        std::string said = text("txt_Notify");
        back();
        return said;
    }
    std::vector<std::string> asked(const std::string& start) {
        std::vector<std::string> lines;
        for (auto& each : phone.asked) {
            if (each.starts_with(start)) lines.push_back(each);
        }
        return lines;
    }
    long calls(const std::string& api) { return std::ranges::count(portal.calls(), api); }

    club::Phone phone;
};

TEST_F(ShopTest, PacksStandFourToAPageAndAListThatFailsIsAskedForAgain) {
    enter();
    portal.lose("listproduct");
    press("BtnNapGold");
    EXPECT_TRUE(shows("napGoldScreen/loading"));
    EXPECT_EQ(notice(), "Không thể kết nối máy chủ");
    EXPECT_FALSE(shows("napGoldScreen/loading"));
    portal.serve("listproduct", [](auto&) {
        base::Json list = base::Json::array();
        for (int bonus : {-5, 0, 20, 1, 1, 1, 1, 1, 1})
            list.push_back(
                {{"id", std::to_string(list.size())}, {"price", "25000"}, {"percentbonus", bonus}});
        return club::Portal::row({{"list", list}});
    });
    press("napIAPBtn");
    until([&] { return shows("ProductList"); });
    EXPECT_EQ(screen->find<stage::Sprite>("ProductList/pages")->count(), 3);
    EXPECT_EQ(text("0|/lblPrice"), "25,000 USD");
    EXPECT_FALSE(shows("0|/saleOff") || shows("1|/saleOff"));
    EXPECT_EQ(text("2|/saleOff/lbValue"), "20%");

    // Whoever has closed it before they came finds nothing of them.
    screen->pressKey("Escape");
    advance(1s);
    press("BtnNapGold");
    screen->pressKey("Escape");
    advance(5s);
    EXPECT_FALSE(screen->find("ProductList"));
    EXPECT_FALSE(shows("napGoldScreen"));
}

TEST_F(ShopTest, ADesktopBeginsAtThePhoneCardsAndOneHeaderButtonIsAlwaysLit) {
    device::kind().system = Kind::desktop;
    enter();
    press("BtnNapGold");
    advance(1s);
    EXPECT_TRUE(shows("cardForm"));
    auto lit = [&](const char* button) {
        return screen->find<ui::TabButton>(button)->currentFrame == ui::TabButton::SELECTED;
    };
    for (const char* tab : {"btnPlayStore", "btnLichsu", "btnNapGold", "napOtherBtn"}) {
        EXPECT_TRUE(lit("napIAPBtn") && !lit("napOtherBtn")) << "before " << tab;
        press(tab);
        advance(1s);
    }
    until([&] { return lit("napOtherBtn"); });
    press("napIAPBtn");
    EXPECT_TRUE(shows("cardForm") && lit("napIAPBtn") && !lit("napOtherBtn"));
}

TEST_F(ShopTest, OnlyThePackThatSomebodyWaitsForIsPaidFor) {
    enter();
    openShop();
    press("club.coins.1|Túi xu");
    screen->pressKey("Escape"); // he has thought better of it
    advance(1s);
    openShop();
    press("club.coins.2|Hộp xu");
    until([&] { return !asked("billing.pay").empty(); });
    advance(5s);
    ASSERT_EQ(asked("billing.pay").size(), 1u);
    EXPECT_TRUE(asked("billing.pay")[0].starts_with("billing.pay club.coins.2 T"));

    portal.serve("InitCreditTrans", [](auto&) { return club::Portal::no(""); });
    press("club.coins.1|Túi xu");
    EXPECT_EQ(notice(), "Lỗi");
    portal.lose("InitCreditTrans");
    press("club.coins.1|Túi xu");
    EXPECT_EQ(notice(), "Không thể kết nối máy chủ");
    auto templates = root->webserviceInfo().get("APIServiceTemplate");
    templates.erase("IAP_INIT_TRANS");
    root->webserviceInfo().set("APIServiceTemplate", templates);
    press("club.coins.1|Túi xu");
    EXPECT_EQ(notice(), "Không thể kết nối máy chủ");
    device::kind().system = Kind::desktop;
    auto before = portal.calls().size();
    press("club.coins.1|Túi xu");
    EXPECT_EQ(notice(), "Thiết bị của bạn không hỗ trợ tính năng này");
    EXPECT_EQ(portal.calls().size(), before);
    EXPECT_EQ(asked("billing.pay").size(), 1u);
}

TEST_F(ShopTest, CoinsThatComeAWhileAfterTheCardShowSoon) {
    enter();
    portal.serve("useCard", [](auto&) {
        base::Json answer = club::Portal::row(base::Json::object());
        answer["message"] = "Thẻ đang được xử lý";
        return answer;
    });
    openCards();
    send(5820193751234);
    EXPECT_EQ(notice(), "Thẻ đang được xử lý");
    back();
    portal.setCoin(1001, 750000);
    advance(21s);
    settle();
    EXPECT_EQ(coins(), "750,000");
}

TEST_F(ShopTest, OnlyWhatCanBeAPhoneCardIsSent) {
    enter();
    openShop();
    press("Tabheader/btnNapGold");
    const std::string viettel = "Số seri của thẻ Viettel phải từ 11 đến 15 ký tự";
    for (auto& [radio, serial, code, mistake] :
         {std::tuple{"", "", "", "Số seri không được để trống"},
          {"", "1000341882", "", "Mã số nạp tiền không được để trống"},
          {"", "1000341882", "5", viettel.c_str()},
          {"", "10003418825", "512345678901", "Mã số nạp tiền của thẻ Viettel phải đúng 13 đến 15 ký tự"},
          {"raVina", "10003418", "512345678901", "Số seri của thẻ Vinaphone phải từ 9 đến 15 ký tự"},
          {"raMobi", "100034188", "51234567890",
           "Mã số nạp tiền của thẻ Mobifone phải đúng 12 đến 14 ký tự"}}) {
        if (*radio) press(radio);
        screen->find<stage::TextInput>("txtSerial")->setText(serial);
        screen->find<stage::TextInput>("txtCode")->setText(code);
        press("cardForm/btnNapGold");
        EXPECT_EQ(notice(), mistake);
    }
    EXPECT_EQ(calls("useCard"), 0);
    std::string type;
    portal.serve("useCard", [&](const club::Portal::Call& call) {
        type = call["cardtype"];
        return club::Portal::refusal("Thẻ không đúng");
    });
    screen->find<stage::TextInput>("txtCode")->setText("512345678901");
    press("cardForm/btnNapGold");
    EXPECT_EQ(notice(), "Thẻ không đúng");
    EXPECT_EQ(type, "0");
}

// Whatever happens, a card's coins come once, to who has sent it, and he reads what is true.
TEST_F(ShopTest, WhoHasSentACardGetsItsCoinsOnce) {
    const std::string yes = "Bạn đã nạp thành công 500,000 Xu", used = "Thẻ không đúng hoặc đã được sử dụng",
                      unknown = "Câu lạc bộ chưa trả lời. Nếu không nhận được xu, bạn hãy gửi lại thẻ";
    std::int64_t card = 5123456789012;
    double coins = 250000;
    enter();
    for (auto& [answer, player, told] : {std::tuple{good, closes, yes},
                                         {busy, waits, "Hệ thống đang bận, bạn hãy thử lại sau"},
                                         {unheard, closes, unknown},
                                         {unheard, signsOut, ""},
                                         {lost, waits, unknown},
                                         {lost, ends, ""},
                                         {late, waits, yes},
                                         {late, signsOut, ""}}) {
        SCOPED_TRACE(testing::Message() << answer << " " << player);
        openCards();
        auto club = ask("useCard", answer, player, [&] { send(++card); });
        if (answer == late && player == waits) {
            EXPECT_EQ(notice(), unknown);
        }
        club.unlock();
        if (!told.empty()) {
            EXPECT_EQ(notice(), told);
            if (player == waits) back();
        } else {
            visit(player, [&] {
                openCards();
                EXPECT_EQ(typed("txtSerial") + typed("txtCode"), "");
                EXPECT_FALSE(shows("_compoNotify"));
            });
        }
        openCards();
        send(card);
        EXPECT_EQ(notice(), answer == busy || answer == unheard ? yes : used);
        coins += 500000;
        until([&] { return root->account().loginInfo->coin == coins; });
        back();
        EXPECT_EQ(portal.accountsNow()[0].coin, coins);
        EXPECT_EQ(portal.accountsNow()[1].coin, 90000);
    }
    portal.serve("useCard", [](auto&) { return base::Json::object(); });
    openCards();
    send(card);
    EXPECT_EQ(notice(), unknown);
}

// The operator charges for a message some time after it was written. The coins are for the one whose number
// is in it, wherever he is by then.
TEST_F(ShopTest, AMessageBringsCoinsToWhoHasWrittenIt) {
    std::map<std::string, double> coins{{"an", 250000}, {"binh", 90000}};
    auto write = [&](const std::string& name) {
        openShop();
        press("btnNapSMS");
        until([&] { return shows("smsOffers/card_3"); });
        press("smsOffers/card_3");
        coins[name] += 60000;
    };
    auto charge = [&] {
        auto club = portal.hold();
        for (auto& message : asked("open sms:8798")) {
            for (auto& each : portal.accounts) {
                if (message.ends_with("%20" + std::to_string(1040000 + each.id))) portal.give(each, 60000);
            }
        }
        phone.asked.clear();
    };
    for (auto& [system, answer, player, told] :
         {std::tuple{Kind::android, good, signsOut, ""},
          {Kind::ios, busy, waits, "Hệ thống đang bận, bạn hãy thử lại sau"},
          {Kind::android, unheard, ends, ""},
          {Kind::ios, lost, waits, "Không thể kết nối máy chủ"},
          {Kind::android, late, closes, ""},
          {Kind::ios, late, signsOut, ""}}) {
        SCOPED_TRACE(testing::Message() << system << " " << answer << " " << player);
        device::kind().system = system;
        enter();
        openShop();
        ask("syntaxsms", answer, player, [&] { press("btnNapSMS"); }).unlock();
        EXPECT_EQ(*told ? notice() : "", told);
        if (player == waits) back();
        if (player == signsOut || player == ends) visit(player, [&] { write("binh"); });
        EXPECT_FALSE(shows("_compoNotify"));
        write("an");
        charge();
        back();
        until([&] { return root->account().loginInfo->coin == coins["an"]; });
        EXPECT_EQ(portal.accountsNow()[0].coin, coins["an"]);
        EXPECT_EQ(portal.accountsNow()[1].coin, coins["binh"]);
        end();
    }
}

TEST_F(ShopTest, AnOfferIsWrittenAsAMessageForTheCardInThePhone) {
    enter();
    for (auto& [system, message] : {std::pair{Kind::android, "open sms:8798?body=VT%20XU%2010%201041001"},
                                    {Kind::ios, "open sms:8798;body=VT%20XU%2010%201041001"}}) {
        device::kind().system = system;
        openShop();
        press("btnNapSMS");
        until([&] { return shows("smsOffers/card_3"); });
        press("smsOffers/card_0"); // Vinaphone's
        EXPECT_EQ(notice(), "Chọn không đúng nhà mạng");
        press("smsOffers/card_3");
        EXPECT_EQ(asked("open").back(), message);
        press("napIAPBtn"); // back to the packs
        until([&] { return shows("ProductList"); });
        screen->pressKey("Escape");
        advance(1s);
    }
    EXPECT_EQ(calls("syntaxsms"), 1);

    // Until the club has said who he is, the coins would be nobody's.
    root->account().loginInfo->pub = 0;
    openShop();
    press("btnNapSMS");
    press("smsOffers/card_3");
    EXPECT_EQ(notice(), "Câu lạc bộ đang đăng nhập cho bạn. Bạn hãy thử lại sau giây lát");

    // Nor does anybody pay for a message that says nothing.
    portal.serve("syntaxsms", [](auto&) {
        base::Json offer{{"idCard", "MBVT"}, {"dauso", "8798"}};
        return base::Json{{"status", 1}, {"data", base::Json::array({offer})}};
    });
    enter();
    openShop();
    press("btnNapSMS");
    until([&] { return shows("smsOffers/card_0"); });
    press("smsOffers/card_0");
    EXPECT_EQ(notice(), "Chọn không đúng nhà mạng");
    EXPECT_EQ(asked("open").size(), 2u);
}

TEST_F(ShopTest, PagesOfOtherWaysShowInsideAndTheStoreButtonLeadsBack) {
    enter();
    openShop();
    auto loaded = [&](const char* page) {
        return [&, page] {
            return !phone.webViews.empty() && phone.webViews[0]->loaded == portal.web.address(page);
        };
    };
    press("btnLichsu");
    until(loaded("/top-ups"));
    press("napOtherBtn");
    until(loaded("/top-up"));
    press("napIAPBtn");
    until([&] { return shows("ProductList"); });
    EXPECT_EQ(phone.webViews[0]->loaded, "");

    // Nobody waits for a page that comes too late.
    press("btnTygia");
    press("btnPlayStore");
    until([&] { return shows("ProductList"); });
    advance(5s);
    EXPECT_EQ(phone.webViews[0]->loaded, "");
    screen->pressKey("Escape");
    advance(1s);

    // Some clubs send everybody there at once.
    root->webserviceInfo().set("IsRedirectNapGoldAndroid", true);
    press("BtnNapGold");
    until([&] { return shows("napGoldScreen"); });
    advance(1s);
    until(loaded("/top-up"));
}

TEST_F(ShopTest, WhereItMayNotBeThereIsNoWayToTheShop) {
    portal.checkCountry("US");
    phone.simCountry = "us";
    enter();
    EXPECT_FALSE(shows("BtnNapGold") || shows("BtnShop"));
    press("VipInfoPanel");
    advance(1s);
    EXPECT_TRUE(shows("compoVipInfo"));
    EXPECT_FALSE(shows("btnBuyNow"));
    root->raise(session::CustomEvent(session::CustomEvent::OPEN_POPUP_NAP_GOLD)); // the coins at a table
    advance(1s);
    EXPECT_FALSE(shows("napGoldScreen"));
}

} // namespace
