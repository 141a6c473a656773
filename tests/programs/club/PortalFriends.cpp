#include "base/Text.h"
#include "club/Person.h"
#include "club/Portal.h"

namespace club {

namespace {

constexpr int company = 24;
// Programs ask for the club's news every 50 s.
constexpr std::chrono::seconds isHereFor{70};

struct Somebody {
    Id id;
    std::string nick;
    bool isHere;
};

std::vector<Somebody> everybody(const Portal& portal) {
    std::vector<Somebody> all;
    auto now = std::chrono::steady_clock::now();
    for (auto& each : portal.accounts)
        all.push_back(
            {each.id, each.nick, each.lastSeen != decltype(now){} && now - each.lastSeen < isHereFor});
    for (int i = 0; i < company; ++i) {
        Account each = companion(i);
        all.push_back({each.id, each.nick, i % 4 != 3});
    }
    return all;
}

Json list(const Portal& portal, const std::function<bool(const Somebody&)>& isWanted) {
    Json found = Json::array();
    for (auto& each : everybody(portal)) {
        if (!isWanted(each)) continue;
        found.push_back({{"uid", each.id},
                         {"nickname", each.nick},
                         {"avatar", ""},
                         {"status", each.isHere ? "online" : "offline"}});
    }
    return {{"status", 1}, {"message", ""}, {"data", found}};
}

} // namespace

// A member knows some of the company, reads who asks him, and An has a guild to ask others into. The company
// takes everybody for a friend, and some of it asks by itself.
void serveFriends(Portal& portal) {
    for (auto& account : portal.accounts) {
        account.friends = {2004, 2005, 2008, 2009, 2010, 2012, 2016};
        account.requests = {{firstCompanion + 4, "Chơi hay quá, kết bạn nhé!"},
                            {firstCompanion + 9, "Tối nay làm vài ván Phỏm không bạn?"},
                            {firstCompanion + 11, ""}};
    }
    portal.accounts[0].guild = "Sen Vàng";
    portal.serve("sendmessageinvitejoinassociation", [&portal](const Portal::Call& call) {
        if (call.account->guild.empty())
            return Portal::refusal(
                said(call, "Bạn chưa vào bang hội nào", "You are in no guild", "អ្នកមិននៅក្នុងក្រុមទេ"));
        std::string text = call["messsend"];
        portal.letters.push_back({call["uidreceive"], call.account->nick, text, text, std::time(nullptr)});
        return Portal::row(Json::object());
    });
    portal.serve("getListFriend", [&portal](const Portal::Call& call) {
        auto& friends = call.account->friends;
        Json answer = list(portal, [&](auto& each) { return friends.contains(each.id); });
        if (friends.empty())
            answer["message"] =
                said(call, "Bạn chưa có bạn bè", "You have no friends yet", "អ្នកមិនទាន់មានមិត្តទេ");
        return answer;
    });
    portal.serve("searchFriend", [&portal](const Portal::Call& call) {
        std::string key = base::lowerAll(call["key"]);
        bool isLetter = call["type"] == "1";
        return list(portal, [&](auto& each) {
            auto place = base::lowerAll(each.nick).find(key);
            return each.id != call.account->id && (isLetter ? place == 0 : place != std::string::npos);
        });
    });
    portal.serve("AddUserToFriendlist", [&portal](const Portal::Call& call) {
        Id wanted = base::readId(Json(call["friend"])).value_or(0);
        // People know each other by the number on their profile as well.
        auto all = everybody(portal);
        auto who = std::ranges::find_if(
            all, [&](auto& each) { return each.id == wanted || publicId(each.id) == wanted; });
        if (who == all.end() || who->id == call.account->id)
            return Portal::no(
                said(call, "Không tìm thấy người chơi này", "There is no such player", "រកមិនឃើញអ្នកលេងនេះទេ"));
        auto member = std::ranges::find(portal.accounts, who->id, &Portal::Account::id);
        if (member == portal.accounts.end()) {
            call.account->friends.insert(who->id);
        } else if (!call.account->friends.contains(who->id)) {
            member->requests.emplace(call.account->id, "");
        }
        return Portal::result(Json::object());
    });
    portal.serve("getlistaddfriendmessage", [&portal](const Portal::Call& call) {
        auto& requests = call.account->requests;
        Json answer = list(portal, [&](auto& each) { return requests.contains(each.id); });
        for (auto& each : answer["data"]) each["messagecontent"] = requests[each["uid"].get<Id>()];
        return answer;
    });
    portal.serve("answeraddfriendmessage", [&portal](const Portal::Call& call) {
        Id sender = base::readId(Json(call["uidreceive"])).value_or(0);
        if (!call.account->requests.erase(sender))
            return Portal::refusal(
                said(call, "Lời mời không còn nữa", "This request is gone", "សំណើនេះមិនមានទៀតទេ"));
        bool isAccepted = call["status"] == "1";
        if (isAccepted) {
            call.account->friends.insert(sender);
            auto member = std::ranges::find(portal.accounts, sender, &Portal::Account::id);
            if (member != portal.accounts.end()) member->friends.insert(call.account->id);
        }
        Json answer = Portal::row(Json::object());
        answer["message"] =
            isAccepted ? said(call, "Hai bạn đã là bạn bè", "You are friends now", "អ្នកបានក្លាយជាមិត្តហើយ")
                       : said(call, "Đã từ chối lời mời", "The request is declined", "បានបដិសេធសំណើ");
        return answer;
    });
}

} // namespace club
