#include "club/Portal.h"

namespace club {

using net::Json;

namespace {

struct Somebody {
    std::size_t account; // his place among those of the club
    const char* name;
};
const std::vector<Somebody> people{{4, "Hoàng Hưng"}, {1, "Bà Tư"},     {3, "Lan Anh"},
                                   {0, "Ngọc Trâm"},  {2, "Minh Khôi"}, {5, "Trâu Vàng Đại Phú"}};

// The winners of today, the last one first.
Json winners(const Portal& portal, int hour) {
    Json list = Json::array();
    for (int i = 0; i < 4; ++i) {
        auto& each = people[static_cast<std::size_t>(hour + i) % people.size()];
        list.push_back({{"UserID", portal.accounts[each.account].id},
                        {"NickName", each.name},
                        {"WinCoin", 12500000 - 1750000 * i + 250000 * (hour % 7)},
                        {"Image", ""}});
    }
    return list;
}

struct News {
    const char *vi, *en, *km;
    int times, target;
};
const std::vector<News> broadcasts{
    {"Chúc mừng Ngọc Trâm vừa tới trắng với sảnh rồng!",
     "Ngọc Trâm has just won outright with a dragon straight!", "អបអរសាទរ Ngọc Trâm ទើបឈ្នះពេញដោយសុញនាគ!", 1,
     2},
    {"Hoàng Hưng vừa trúng hũ 12,500,000 ở bàn Sâm lốc",
     "Hoàng Hưng has just won the jackpot of 12,500,000 at Sam Loc",
     "Hoàng Hưng ទើបឈ្នះ Jackpot 12,500,000 នៅតុសាំឡុក", 1, 2},
    {"Giải Tiến lên Mừng xuân bắt đầu lúc 20:00 tối nay, mời cả nhà cùng chơi!",
     "The New Year tournament of Tien Len starts at 20:00 tonight, come and play!",
     "ការប្រកួតទៀនឡេនឆ្នាំថ្មីចាប់ផ្តើមម៉ោង 20:00 យប់នេះ សូមអញ្ជើញចូលលេង!", 2, 1}};

constexpr std::array rewards{5000, 8000, 10000};

// Three ads a day. The first one can be seen at once.
Json gift(int seen) {
    Json coins = Json::array();
    for (int each : rewards) coins.push_back({{"RewardCoin", each}});
    return {{"ProviderID", 7},
            {"AdverType", 3},
            {"NumberViewAdRemain", static_cast<int>(rewards.size()) - seen},
            {"NumberViewAdReceived", seen},
            {"AdShowTime", seen == 0 ? -1 : 300},
            {"ProviderRewardConfig", coins}};
}

} // namespace

void serveNews(Portal& portal) {
    // What a phone reminds its owner of.
    portal.serve("GetPushNotification", [](const Portal::Call& call) {
        return Portal::result(Json::array(
            {{{"typeID", 5},
              {"payload", ""},
              {"title", said(call, "Giải Tiến lên Mừng xuân", "The New Year tournament", "ការប្រកួតឆ្នាំថ្មី")},
              {"message", said(call, "Giải sắp bắt đầu, mời bạn vào bàn!", "It starts soon, come and play!",
                               "ការប្រកួតជិតចាប់ផ្តើម សូមចូលលេង!")},
              {"time", 7200}}}));
    });
    for (std::string picture :
         {"tournament", "tournament-en", "tournament-km", "first-coins", "first-coins-en", "first-coins-km",
          "new-year", "new-year-en", "new-year-km", "cup", "ingots", "run", "meld", "lotus"})
        portal.web.put("/news/" + picture + ".jpg",
                       {.body = clubPicture(picture + ".jpg"), .type = "image/jpeg"});
    for (std::string page : {"first-coins", "fans"})
        portal.web.put("/" + page, {"<h1>" + page + "</h1>", 200, "text/html; charset=utf-8"});
    auto address = [&portal](const std::string& path) { return portal.web.address(path); };
    auto picture = [address](const Portal::Call& call, const std::string& name) {
        return address("/news/" + name + said(call, "", "-en", "-km") + ".jpg");
    };

    portal.serve("Jackpot2GetAllTop", [&portal, hour = 0](auto&) mutable {
        return Portal::result({{"ArrListTop", winners(portal, hour++)}});
    });
    portal.serve("loadBroadcast", [address, hour = 0u](const Portal::Call& call) mutable {
        auto& news = broadcasts[hour++ % broadcasts.size()];
        return Portal::row({{"Msg", said(call, news.vi, news.en, news.km)},
                            {"RepeatTime", news.times},
                            {"Target", news.target},
                            {"Link", address("/tournament")}});
    });
    portal.serve("GetEventBannerInfo", [picture](const Portal::Call& call) {
        Json banners = Json::array();
        for (std::string key : {"tournament", "first-coins"})
            banners.push_back({{"Key", key}, {"Image", picture(call, key)}});
        return Portal::result(banners);
    });
    portal.serve("GetEventBannerInfoDetail", [address](const Portal::Call& call) {
        return Portal::result({{"Link", address("/" + call["Key"])}});
    });
    portal.serve("GetBannerPromotion", [&portal, picture](const Portal::Call& call) {
        if (!portal.promotes) return Portal::result(Json::array());
        constexpr int startsGame = 3;
        return Portal::result(
            Json::array({{{"Type", startsGame}, {"Link", "40"}, {"Thumbnail", picture(call, "new-year")}}}));
    });
    // Ads, and the coins for them.
    auto seen = std::make_shared<std::map<int, int>>(); // by each account
    portal.serve("GetUserInfoAdver", [seen](const Portal::Call& call) {
        return Portal::result(gift((*seen)[call.account->id]));
    });
    auto watched = std::make_shared<std::vector<int>>(); // the account of each ad, until it is paid for
    portal.serve("CreateRewardAdver", [watched](const Portal::Call& call) {
        watched->push_back(call.account->id);
        return Portal::result({{"LogID", watched->size()}});
    });
    portal.serve("UpdateRewardAdver", [&portal, seen, watched](const Portal::Call& call) {
        auto number = static_cast<std::size_t>(base::integer(Json(call["LogID"])) - 1);
        if (number >= watched->size() || (*watched)[number] != call.account->id)
            return Portal::no(said(call, "Quảng cáo này đã được cộng xu", "This ad has been paid for",
                                   "ការផ្សាយពាណិជ្ជកម្មនេះត្រូវបានបង់កាក់រួចហើយ"));
        (*watched)[number] = 0;
        int& count = (*seen)[call.account->id];
        portal.give(*call.account, rewards[static_cast<std::size_t>(count)]);
        Json offer = gift(++count);
        offer["Coin"] = call.account->coin;
        return Portal::result(offer);
    });
}

} // namespace club
