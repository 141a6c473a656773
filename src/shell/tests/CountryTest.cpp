#include "club/Phone.h"
#include "club/WebServer.h"
#include "kit/Kit.h"
#include "shell/CheckQuocGia.h"

using shell::CheckQuocGia;

namespace {

class CountryTest : public LoopTest {
protected:
    device::Http http;
    club::WebServer web;
};

TEST_F(CountryTest, TheCardAndTheAddressTellWhereAPlayerIs) {
    struct Case {
        std::optional<std::string> card;
        const char* page;
        bool one, both; // whether he is there when one of them is enough, and when both have to say so
    };
    for (auto& [card, page, one, both] : {Case{"vn", R"({"country": "VN"})", true, true},
                                          {"VN", R"({"country": "vn"})", true, false},
                                          {"vn", R"({"country": "KH"})", true, false},
                                          {std::nullopt, R"({"country": "KH"})", false, false},
                                          {"vn", "no page", true, false}}) {
        club::Phone phone;
        phone.simCountry = card;
        web.put("/country", {page});
        for (bool isAnd : {false, true}) {
            CheckQuocGia check(web.address("/country"), {}, isAnd);
            until([&] { return check.isLoaded(); });
            EXPECT_EQ(check.isShow(), isAnd ? both : one) << page;
        }
    }
}

TEST_F(CountryTest, APageThatFailedIsAskedForAgain) {
    int answers = 0;
    web.put("/country", {.status = 500});
    CheckQuocGia check(
        web.address("/country"), [&](bool) { ++answers; }, true);
    until([&] { return web.asked().size() == 1; });
    web.put("/country", {R"({"country": "vn"})"});
    until([&] {
        check.load();
        return check.isLoaded();
    });
    EXPECT_TRUE(check.isShow()); // a desktop has no card
    EXPECT_EQ(answers, 1);
}

} // namespace
