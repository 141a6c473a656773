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

Json levels(const Portal::Call& call) {
    struct {
        const char *vi, *en, *km;
        int points;
    } all[] = {{"Đồng", "Bronze", "សំរិទ្ធ", 0},         {"Bạc", "Silver", "ប្រាក់", 500},
               {"Vàng", "Gold", "មាស", 5000},         {"Ruby", "Ruby", "ត្បូងទទឹម", 20000},
               {"Lục bảo", "Emerald", "មរកត", 80000}, {"Kim cương", "Diamond", "ពេជ្រ", 300000}};
    Json list = Json::array();
    for (auto& each : all) {
        list.push_back({{"Vip", list.size()},
                        {"VipName", said(call, each.vi, each.en, each.km)},
                        {"VipPoint", each.points},
                        {"Bonus", Json::array()}});
    }
    return list;
}

} // namespace

// An account lacks a phone number and an e-mail until its player has told them. The company takes everybody
// for a friend who asks.
void servePeople(Portal& portal) {
    portal.accounts[1].tellsOnPage = true;
    portal.web.put("/portal/phone-number", [&portal](auto&) {
        for (auto& account : portal.accounts) {
            if (account.tellsOnPage) account.phone = "0901234567";
        }
        return Answer{.body = "<h1>Cảm ơn bạn</h1>", .type = "text/html; charset=utf-8"};
    });
    const Json vip{{"VipPoint", 810}, {"LowerPoint", 500}, {"UpperPoint", 5000}, {"Level", 1}};
    portal.serve("GetUserBaseInfo", [vip](const Portal::Call& call) {
        return Portal::result(
            {{"Gold", call.account->coin},
             {"Level", levelOf(call.account->id)},
             {"Vip", vip},
             {"OpenWithdraw", true},
             {"OpenDeposit", true},
             {"InstanceInfo",
              {{"IsInstantUser", call.account->isInstant}, {"HasUpdateInfo", !call.account->isInstant}}}});
    });
    portal.serve("VipInfoUser", [vip](const Portal::Call& call) {
        return Portal::result({{"UserVipInfo", {{"VipLevel", vip["Level"]}, {"VipPoint", vip["VipPoint"]}}},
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
    portal.serve("AddUserToFriendlist", [](const Portal::Call& call) {
        Id wanted = base::readId(Json(call["friend"])).value_or(0);
        if (wanted >= firstCompanion) call.account->friends.insert(wanted);
        return Portal::result(Json::object());
    });
    portal.serve("sendofflinemessagetouser", [&portal](const Portal::Call& call) {
        portal.letters.push_back({call.account->id, call["uidreceive"], call["messsend"]});
        Json answer = Portal::row(Json::object());
        answer["message"] =
            said(call, "Tin nhắn đã được gửi", "Your message has been sent", "សាររបស់អ្នកត្រូវបានផ្ញើហើយ");
        return answer;
    });
}

} // namespace club
