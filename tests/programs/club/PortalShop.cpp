/*
 * Answers the portal's shop calls for coin packs, text-message offers and phone cards, and puts up
 * the web pages on rates, bank and top-ups. A card is checked, then booked, then noted in the
 * history, which the /top-ups page reads from its own handler. Used codes and history live in the
 * handlers, so they last as long as these do and are shared by all accounts.
 */
#include "club/Foreign.h"
#include "club/Portal.h"

namespace club {

using net::Json;

namespace {

constexpr int cardPrice = 50000, cardCoins = 500000; // VND

Answer page(const std::string& title, const std::string& body) {
    return {"<title>" + title + "</title><h1>" + title + "</h1>" + body, 200, "text/html; charset=utf-8"};
}

// Two cards by three prices make six offers, at 6 coins for each VND: 10000 gives 60000 coins and
// the text "VT XU 10 {0}". The {0} goes out as it stands.
Json offers() {
    Json list = Json::array();
    for (std::string card : {"VN", "MBVT"}) {
        for (int price : {10000, 20000, 50000}) {
            std::string text = "XU " + std::to_string(price / 1000) + " {0}";
            list.push_back({{"gia", price},
                            {"gold", price * 6},
                            {"link", ""},
                            {"idCard", card},
                            {"syntaxVT", "VT " + text},
                            {"syntaxMB", "MB " + text},
                            {"syntaxVN", "VN " + text},
                            {"dauso", "8798"}});
        }
    }
    return list;
}

} // namespace

// What the shop lists, and the ways to pay beside the phone's store. A phone card is good when its code
// begins with a 5, and only once.
void serveShop(Portal& portal) {
    portal.serve("listproduct", [](auto&) {
        Json list = Json::array();
        for (auto& each : packs) {
            list.push_back({{"id", each.id},
                            {"name", each.name},
                            {"price", each.price},
                            {"value", each.coins},
                            {"percentbonus", each.bonus}});
        }
        return Portal::row({{"list", list}});
    });
    portal.serve("syntaxsms", [](auto&) { return Json{{"status", 1}, {"message", ""}, {"data", offers()}}; });

    struct History {
        std::mutex guard; // pages are asked for beside the web API
        std::string lines;
    };
    // Both handlers outlive this call, so they share the history by pointer.
    auto history = std::make_shared<History>();
    portal.serve(
        "useCard", [&portal, history, used = std::set<std::string>()](const Portal::Call& call) mutable {
            std::string code = call["cardnumber"];
            // A code that doesn't begin with 5 stops at the first test and isn't put among the
            // used ones. insert tells in one step whether the code is new.
            if (!code.starts_with("5") || !used.insert(code).second) {
                return Portal::refusal(said(call, "Thẻ không đúng hoặc đã được sử dụng",
                                            "This card is wrong, or has been used",
                                            "កាតនេះមិនត្រឹមត្រូវ ឬត្រូវបានប្រើរួចហើយ"));
            }
            // A phone company may need a while.
            auto book = [&portal, id = call.account->id] {
                // Only the id is kept, and the account looked up now, since this may run after the
                // call is over.
                auto still = portal.hold();
                portal.give(*std::ranges::find(portal.accounts, id, &Portal::Account::id), cardCoins);
            };
            // Where isForeign is set, the answer goes out without waiting for the coins.
            isForeign ? portal.later(book) : book();
            std::lock_guard lock(history->guard);
            history->lines += "<p>" + call["serial"] + ": 500,000 Xu</p>";
            Json answer = Portal::row(Json::object());
            answer["message"] = said(call, "Bạn đã nạp thành công 500,000 Xu", "500,000 coins are yours now",
                                     "អ្នកបានបញ្ចូល 500,000 កាក់ដោយជោគជ័យ");
            return answer;
        });
    portal.web.put("/rates", page("Tỷ giá", "<p>" + std::to_string(cardPrice) + " VND = 500,000 Xu</p>"));
    portal.web.put("/bank", page("Chuyển khoản", "<p>Ngân hàng Câu lạc bộ: 0900 000 123</p>"));
    portal.web.put("/top-up", page("Nạp xu trên web", "<p>Ví điện tử</p>"));
    portal.web.put("/top-ups", [history](const Asked&) {
        std::lock_guard lock(history->guard);
        return page("Lịch sử nạp", history->lines);
    });
}

} // namespace club
