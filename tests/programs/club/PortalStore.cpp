/*
 * Sells coins for store receipts and trades coins for prizes. InitCreditTrans gives a purchase its
 * number, and ValidateCreditTrans checks the receipt and books the pack's coins. Two stocks, phone
 * cards and things, run on the same pair of handlers, one that lists and one that exchanges. These
 * share one vector, so a prize that has run out is gone from the next list. Stocks, receipts and
 * numbers are kept in memory by the handlers.
 */
#include "club/Portal.h"

namespace club {

using net::Json;

// The coins already hold the bonus: club.coins.5 is 500000 and 20 percent, so 600000. Whoever
// changes one number must work out the other, as only the coins are booked.
const std::vector<Pack> packs{
    {"club.coins.1", "Túi xu", 0.99, 100000, 0},     {"club.coins.2", "Hộp xu", 1.99, 220000, 10},
    {"club.coins.5", "Rương xu", 4.99, 600000, 20},  {"club.coins.10", "Kho xu", 9.99, 1300000, 30},
    {"club.coins.20", "Hầm xu", 19.99, 2800000, 40}, {"club.coins.50", "Núi xu", 49.99, 7500000, 50}};

namespace {

struct Prize {
    int id;
    std::string name;
    double price;
    int left;
    std::string picture = "";
};

// Ids count from 1 across all networks: mobi_50 is the fifth, so id 5, at 50 * 1200 = 60000 coins.
// Three of each are in stock.
std::vector<Prize> cards() {
    std::vector<Prize> all;
    for (std::string network : {"viettel", "mobi", "vina"}) {
        for (int value : {20, 50, 100}) {
            int id = static_cast<int>(all.size()) + 1;
            all.push_back({id, network + "_" + std::to_string(value), value * 1200.0, 3});
        }
    }
    return all;
}

Json listed(const std::vector<Prize>& prizes) {
    Json list = Json::array();
    for (auto& each : prizes) {
        if (each.left > 0)
            list.push_back({{"Id", each.id},
                            {"TenVatPham", each.name},
                            {"SaoDoi", each.price},
                            {"ImagePath", each.picture}});
    }
    return {{"status", 1}, {"message", ""}, {"data", list}};
}

void serveStock(Portal& portal, const char* list, const char* exchange, std::vector<Prize> prizes) {
    auto stock = std::make_shared<std::vector<Prize>>(std::move(prizes));
    portal.serve(list, [stock](auto&) { return listed(*stock); });
    portal.serve(exchange, [&portal, stock](const Portal::Call& call) {
        // Ids are compared as text, so a productId that is no number just finds nothing.
        auto prize =
            std::ranges::find(*stock, call["productId"], [](auto& each) { return std::to_string(each.id); });
        if (prize == stock->end() || prize->left == 0)
            return Portal::refusal(said(call, "Phần quà này đã hết", "This prize is gone", "រង្វាន់នេះអស់ហើយ"));
        if (call.account->coin < prize->price)
            return Portal::refusal(
                said(call, "Bạn không đủ xu", "You haven't got enough coins", "អ្នកមិនមានកាក់គ្រប់គ្រាន់ទេ"));
        // Both refusals come before this, so neither the stock nor the account changes unless the
        // exchange goes through.
        --prize->left;
        portal.give(*call.account, -prize->price);
        Json answer = Portal::row(Json::object());
        answer["message"] = said(call, "Phần quà đang chờ bạn trong hộp thư", "Your prize is in your inbox",
                                 "រង្វាន់របស់អ្នកនៅក្នុងប្រអប់សំបុត្រ");
        return answer;
    });
}

} // namespace

void serveStore(Portal& portal) {
    portal.serve("chuyengold_getmaxgold", [](const Portal::Call& call) {
        return Portal::row({{"currentgold", call.account->coin}});
    });
    auto packOf = [](const Portal::Call& call) {
        return std::ranges::find(packs, call["ProductID"], &Pack::id);
    };
    // The number goes up only for a known pack: T1, T2 and so on, for all accounts together.
    portal.serve("InitCreditTrans", [packOf, number = 0](const Portal::Call& call) mutable {
        if (packOf(call) == packs.end()) return Portal::no("unknown");
        return Portal::result({{"TransID", "T" + std::to_string(++number)}});
    });
    portal.serve("ValidateCreditTrans",
                 [&portal, packOf, receipts = std::set<std::string>()](const Portal::Call& call) mutable {
                     auto pack = packOf(call);
                     std::string receipt = call["TokenIAP"];
                     if (pack == packs.end() || !receipt.starts_with("receipt-"))
                         return Portal::refusal(said(call, "Giao dịch không hợp lệ", "This isn't a purchase",
                                                     "ប្រតិបត្តិការមិនត្រឹមត្រូវ"));
                     // The receipt is kept before the coins are given, so the same one sent again,
                     // from whatever account, books nothing and gets status 2. A receipt refused
                     // above isn't kept and may be sent again.
                     if (!receipts.insert(receipt).second) {
                         Json answer = Portal::refusal(said(call, "Giao dịch này đã được cộng xu",
                                                            "These coins are in your account already",
                                                            "កាក់ទាំងនេះនៅក្នុងគណនីរបស់អ្នករួចហើយ"));
                         answer["status"] = 2;
                         return answer;
                     }
                     portal.give(*call.account, pack->coins);
                     return Portal::row({{"goldReal", call.account->coin}, {"gold", pack->coins}});
                 });

    serveStock(portal, "FncCardChangeStars", "FncExchangeCardChangeStars", cards());
    std::string picture = portal.web.address("/news/first-coins.jpg");
    serveStock(portal, "FncItemsChangeStars", "FncExchangeItemsChangeStars",
               {{1, "Áo thun câu lạc bộ", 150000, 2, picture}, {2, "Bộ bài mạ vàng", 90000, 5, picture}});
}

} // namespace club
