#include "club/Person.h"
#include "club/Portal.h"

namespace club {

namespace {

// Amounts come with their commas.
std::string written(double amount) {
    std::string digits = std::to_string(static_cast<long long>(amount));
    for (std::size_t place = digits.size(); place > 3;) digits.insert(place -= 3, 1, ',');
    return digits;
}

struct Level {
    const char *vi, *en, *km;
    int points;
};
constexpr Level all[] = {{"Đồng", "Bronze", "សំរិទ្ធ", 0},         {"Bạc", "Silver", "ប្រាក់", 500},
                         {"Vàng", "Gold", "មាស", 5000},         {"Ruby", "Ruby", "ត្បូងទទឹម", 20000},
                         {"Lục bảo", "Emerald", "មរកត", 80000}, {"Kim cương", "Diamond", "ពេជ្រ", 300000}};

Json benefits(const Portal::Call& call, int level) {
    const std::string has = said(call, "Có", "Yes", "មាន");
    const char* yes = has.c_str();
    struct {
        const char *vi, *en, *km;
        std::array<const char*, 6> values;
    } each[] = {{"Thưởng vòng quay", "Wheel bonus", "រង្វាន់កង់", {"5%", "10%", "15%", "20%", "30%", "50%"}},
                {"Quà mỗi ngày",
                 "Daily gift",
                 "កាដូប្រចាំថ្ងៃ",
                 {"1,000", "2,000", "5,000", "10,000", "20,000", "50,000"}},
                {"Ưu đãi nạp xu", "Top-up bonus", "កាក់បន្ថែម", {"–", "2%", "5%", "8%", "12%", "20%"}},
                {"Phí tặng xu", "Transfer fee", "ថ្លៃផ្ញើកាក់", {"10%", "8%", "6%", "4%", "2%", "0%"}},
                {"Vào phòng VIP", "VIP rooms", "បន្ទប់ VIP", {"–", "–", yes, yes, yes, yes}},
                {"Biểu cảm riêng", "Own emotions", "អារម្មណ៍ផ្ទាល់ខ្លួន", {"–", "–", "–", yes, yes, yes}}};
    Json list = Json::array();
    for (auto& [vi, en, km, values] : each)
        list.push_back({{"Name", said(call, vi, en, km)}, {"Value", values[level]}});
    return list;
}

Json levels(const Portal::Call& call) {
    Json list = Json::array();
    for (auto& each : all) {
        int level = static_cast<int>(list.size());
        list.push_back({{"Vip", level},
                        {"VipName", Portal::vipName(call, level)},
                        {"VipPoint", each.points},
                        {"Bonus", benefits(call, level)}});
    }
    return list;
}

// Some games are for players from a certain level on.
Json locks(const Portal::Call& call) {
    constexpr int level = 1;
    bool isOpen = call.account->vipPoints >= Portal::vipPoints(level);
    std::string text = said(call, "Từ VIP ", "From VIP ", "ចាប់ពី VIP ") + Portal::vipName(call, level);
    Json list = Json::array();
    for (int game : {48, 209})
        list.push_back({{"GameId", game}, {"Enable", isOpen}, {"Text", isOpen ? "" : text}});
    return list;
}

} // namespace

std::string Portal::vipName(const Call& call, int level) {
    auto& [vi, en, km, points] = all[level];
    return said(call, vi, en, km);
}

int Portal::vipPoints(int level) { return all[level].points; }

int Portal::vipLevel(int points) {
    int level = 0;
    while (level < 5 && points >= all[level + 1].points) ++level;
    return level;
}

// An account lacks a phone number and an e-mail until its player has told them.
void servePeople(Portal& portal) {
    portal.accounts[1].tellsOnPage = true;
    portal.accounts[4].vipPoints = portal.accounts[4].toldPoints = 120;
    portal.accounts[5].isOnlyLocal = true;
    portal.web.put("/portal/phone-number", [&portal](auto&) {
        auto still = portal.hold();
        for (auto& account : portal.accounts) {
            if (account.tellsOnPage) account.phone = "0901234567";
        }
        return Answer{.body = "<h1>Cảm ơn bạn</h1><a href='message:closeUpdateProfileWithOTP()'>Xong</a>",
                      .type = "text/html; charset=utf-8"};
    });
    portal.serve("GetUserBaseInfo", [&portal](const Portal::Call& call) {
        // The first visit to the menu brings some points, and the next one a new level.
        constexpr std::array gains{20, 4300};
        auto& visits = call.account->visits;
        if (portal.gives && visits < 2) {
            call.account->vipPoints += gains[visits++];
            if (visits == 2) portal.give(*call.account, Portal::levelGift);
        }
        int points = call.account->vipPoints, level = Portal::vipLevel(points);
        return Portal::result(
            {{"Gold", call.account->coin},
             {"Level", levelOf(call.account->id)},
             {"Vip",
              {{"VipPoint", points},
               {"LowerPoint", Portal::vipPoints(level)},
               {"UpperPoint", Portal::vipPoints(std::min(level + 1, 5))},
               {"Level", level}}},
             {"VipConfig", {{"ListGame", locks(call)}}},
             {"OpenWithdraw", true},
             {"OpenDeposit", true},
             {"InstanceInfo",
              {{"IsInstantUser", call.account->isInstant}, {"HasUpdateInfo", !call.account->isInstant}}}});
    });
    portal.serve("VipInfoUser", [](const Portal::Call& call) {
        int points = call.account->vipPoints;
        return Portal::result(
            {{"UserVipInfo", {{"VipLevel", Portal::vipLevel(points)}, {"VipPoint", points}}},
             {"VipInfo", levels(call)}});
    });

    portal.serve("userinfo", [&portal](const Portal::Call& call) {
        Id wanted = base::readId(Json(call["uidget"])).value_or(0);
        auto account = std::ranges::find(portal.accounts, wanted, &Portal::Account::id);
        bool isMember = account != portal.accounts.end();
        if (!isMember && wanted < firstCompanion) {
            return Portal::refusal(
                said(call, "Không tìm thấy người chơi này", "There is no such player", "រកមិនឃើញអ្នកលេងនេះទេ"));
        }
        Account person = isMember ? Account{wanted, account->nick, account->coin}
                                  : companion(static_cast<int>(wanted - firstCompanion));
        return Portal::row({{"uid", person.id},
                            {"nick", person.nick},
                            {"gold", written(person.coin)},
                            {"level", levelOf(person.id)},
                            {"gender", 1},
                            {"puid", publicId(person.id)},
                            {"avatar", isMember ? account->avatar : ""},
                            {"isFriend", call.account->friends.contains(wanted) ? 1 : 0},
                            {"isInfoUpdated", isMember && !account->phone.empty() ? "1" : "0"},
                            {"isUpdateUseOTP", isMember && account->tellsOnPage},
                            {"linkOpenOTP", portal.web.address("/portal/phone-number")}});
    });
}

} // namespace club
