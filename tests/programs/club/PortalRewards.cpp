#include "base/Random.h"
#include "club/Person.h"
#include "club/Portal.h"

namespace club {

using net::Json;

namespace {

// --- The wheel.

constexpr std::array ring{5000, 10000,  3000, 20000, 5000, 50000, 3000, 10000,
                          5000, 100000, 3000, 10000, 5000, 20000, 3000, 30000};
constexpr std::array combo{5, 10, 15, 20, 25, 30, 50}; // percent, by the days in a row
constexpr std::array vipBonus{5, 10, 15, 20, 30, 50};  // percent, by the level
constexpr int day = 4, vipLevel = 1;                   // of everybody

Json wheel(const Portal::Call& call) {
    Json segments = Json::array(), days = Json::array(), levels = Json::array();
    for (int each : ring) segments.push_back({{"ID", segments.size() + 1}, {"Number", each}});
    for (int each : combo) {
        std::string number = std::to_string(days.size() + 1);
        days.push_back({{"Index", days.size() + 1},
                        {"Name", said(call, "Ngày ", "Day ", "ថ្ងៃទី ") + number},
                        {"Number", each}});
    }
    for (int each : vipBonus) {
        int level = static_cast<int>(levels.size());
        levels.push_back({{"VipLevel", level}, {"Name", Portal::vipName(call, level)}, {"Number", each}});
    }
    return {{"Bonus", {{"RotateRingBonus", segments}, {"LoginBonus", days}, {"VipBonus", levels}}},
            {"UserBonus", {{"VipLevel", vipLevel}, {"DayLogin", day}}}};
}

void serveWheel(Portal& portal) {
    auto turned = std::make_shared<std::set<int>>(); // by these accounts
    portal.serve("GetInfoOfUserBonusDailyDay", [&portal, turned](const Portal::Call& call) {
        bool isOpen = portal.gives && !turned->contains(call.account->id);
        return isOpen ? Portal::result(wheel(call)) : Portal::no("");
    });
    portal.serve(
        "BonusDailyDay", [&portal, turned, random = base::Random(3)](const Portal::Call& call) mutable {
            if (!turned->insert(call.account->id).second)
                return Portal::no(said(call, "Hôm nay bạn đã nhận thưởng rồi",
                                       "You have had today's bonus already", "អ្នកបានទទួលរង្វាន់ថ្ងៃនេះរួចហើយ"));
            int segment = random.below(ring.size()), basic = ring[static_cast<std::size_t>(segment)];
            int vip = basic * vipBonus[vipLevel] / 100, login = basic * combo[day - 1] / 100;
            portal.give(*call.account, basic + vip + login);
            return Portal::result({{"RotationID", segment + 1},
                                   {"TotalBasicAward", basic},
                                   {"TotalVip", vip},
                                   {"TotalCombo", login},
                                   {"Total", basic + vip + login},
                                   {"Coin", call.account->coin}});
        });
}

// --- Missions.

struct Stage {
    int required, award;
};
struct Mission {
    int game;
    const char *vi, *en, *km;
    int current; // as far as everybody has come
    std::vector<Stage> stages;
    const char* picture;
};
constexpr int tienLen = 40, phom = 41, samLoc = 201;
const std::vector<Mission> missions{
    {tienLen,
     "Thắng ván bài",
     "Win matches",
     "ឈ្នះការប្រកួត",
     24,
     {{10, 20000}, {20, 50000}, {50, 120000}},
     "cup"},
    {tienLen, "Chặt heo", "Cut a 2", "កាប់លេខ ២", 3, {{5, 15000}}, "run"},
    {tienLen,
     "Về nhất 3 ván liên tiếp",
     "Come first 3 times in a row",
     "ឈ្នះ ៣ ដងជាប់គ្នា",
     1,
     {{3, 30000}},
     "cup"},
    {tienLen, "Ăn trắng", "Instant win", "ឈ្នះពេញ", 0, {{1, 100000}}, "lotus"},
    {tienLen, "Chơi ván bài", "Play matches", "លេងការប្រកួត", 61, {{50, 10000}, {100, 25000}}, "run"},
    {tienLen, "Mời bạn vào bàn", "Invite a friend", "អញ្ជើញមិត្តភក្តិ", 0, {{1, 5000}}, "ingots"},
    {phom, "Ù", "Win with a U", "ឈ្នះដោយ U", 2, {{2, 40000}}, "meld"},
    {phom, "Ăn cây chốt", "Eat the last card", "ស៊ីសន្លឹកចុងក្រោយ", 4, {{10, 20000}}, "meld"}};

// The stage that somebody is at who has received so many.
Json missionFor(const Portal::Call& call, std::size_t id, std::size_t received, const Portal& portal) {
    auto& mission = missions[id];
    bool isOver = received == mission.stages.size();
    auto& stage = mission.stages[isOver ? received - 1 : received];
    return {{"ID", id + 1},
            {"Name", said(call, mission.vi, mission.en, mission.km)},
            {"Star", isOver ? received : received + 1},
            {"NumberCurrent", std::min(mission.current, stage.required)},
            {"NumberRequired", stage.required},
            {"Status", isOver                              ? 2
                       : mission.current >= stage.required ? 1
                                                           : 0},
            {"Award", {{{"AwardValue", stage.award}}}},
            {"Image", portal.web.address("/news/" + std::string(mission.picture) + ".jpg")},
            {"CheckSum", ""}};
}

void serveMissions(Portal& portal) {
    portal.serve("EventAchievementSummary", [](const Portal::Call& call) {
        Json games = Json::array();
        for (int id : {tienLen, phom, samLoc})
            games.push_back({{"GameId", id}, {"Name", Portal::gameName(call, id)}});
        return Portal::result({{"Achievement", {{{"ListGame", games}}}}});
    });
    auto received = std::make_shared<std::map<std::pair<int, std::size_t>, std::size_t>>(); // stages
    portal.serve("EventAchievementUserInfoFillter", [&portal, received](const Portal::Call& call) {
        Json list = Json::array();
        for (std::size_t id = 0; id < missions.size(); ++id) {
            if (std::to_string(missions[id].game) == call["GameId"])
                list.push_back(missionFor(call, id, (*received)[{call.account->id, id}], portal));
        }
        return Portal::result(list);
    });
    portal.serve("EventAchievementReceive", [&portal, received](const Portal::Call& call) {
        auto id = static_cast<std::size_t>(base::integer(Json(call["ID"])) - 1);
        std::string refusal =
            said(call, "Nhiệm vụ chưa hoàn thành", "This mission isn't finished yet", "បេសកកម្មមិនទាន់ចប់ទេ");
        if (id >= missions.size()) return Portal::no(refusal);
        std::size_t& done = (*received)[{call.account->id, id}];
        Json now = missionFor(call, id, done, portal);
        if (now["Status"] != 1 || std::to_string(done + 1) != call["Star"]) return Portal::no(refusal);
        portal.give(*call.account, missions[id].stages[done++].award);
        return Portal::result({{"Coin", call.account->coin},
                               {"NewLevel", levelOf(call.account->id)},
                               {"Updated", missionFor(call, id, done, portal)}});
    });
}

// --- VIP points.

Json level(const Portal::Call& call, int number) {
    return {
        {"Vip", number}, {"VipName", Portal::vipName(call, number)}, {"VipPoint", Portal::vipPoints(number)}};
}

// What has come since this was last asked.
void serveVipEvents(Portal& portal) {
    portal.serve("EventLobby", [](const Portal::Call& call) {
        auto& account = *call.account;
        int old = std::exchange(account.toldPoints, account.vipPoints);
        if (old == account.vipPoints) return Portal::no("");
        int before = Portal::vipLevel(old), now = Portal::vipLevel(account.vipPoints);
        Json event{{"VipPoint", account.vipPoints - old},
                   {"CurrentVipPoint", account.vipPoints},
                   {"CurrentVip", level(call, before)}};
        if (now < 5) event["NextVip"] = level(call, now + 1);
        if (now > before) {
            event["NewLevelVip"] = level(call, now);
            event["Award"] = {
                {{"Title", said(call, "Xu thưởng", "Coins", "កាក់")}, {"Value", "50,000"}},
                {{"Title", said(call, "Thưởng vòng quay", "Wheel bonus", "រង្វាន់កង់")}, {"Value", "15 %"}},
                {{"Title", said(call, "Quà mỗi ngày", "Daily gift", "កាដូប្រចាំថ្ងៃ")}, {"Value", "5,000"}}};
        }
        return Portal::result(Json::array({event}));
    });
}

// --- Rankings.

// The company and whoever asks, the richest first.
std::vector<Account> everybody(const Portal::Call& call, int count, double factor) {
    std::vector<Account> people;
    for (int i = 0; i < count; ++i) {
        people.push_back(companion(i));
        people.back().coin *= factor * (1 + i % 4);
    }
    people.push_back({call.account->id, call.account->nick, call.account->coin});
    std::ranges::sort(people, std::greater(), &Account::coin);
    return people;
}

Json ranking(const std::vector<Account>& people) {
    Json list = Json::array();
    for (auto& each : people)
        list.push_back({{"uid", each.id}, {"nickname", each.nick}, {"gold", each.coin}});
    return list;
}

Json standings(const Portal::Call& call, const std::string& title, bool isActive, int count, double factor) {
    Json players = Json::array();
    int points = 18420;
    for (auto& each : everybody(call, count, factor)) {
        bool isHe = each.id == call.account->id;
        players.push_back({{"UserId", each.id},
                           {"DisplayName", each.nick},
                           {"Level", isHe ? Portal::vipLevel(call.account->vipPoints) : each.id % 6},
                           {"TotalXu", points},
                           {"Coin", each.coin},
                           {"EmotionPath", ""}});
        points = points * 9 / 10;
    }
    return {{"Title", title}, {"IsActive", isActive}, {"Data", players}};
}

void serveRankings(Portal& portal) {
    portal.serve("getTopDaiGia", [](const Portal::Call& call) {
        Json answer = Portal::row({});
        answer["data"] = ranking(everybody(call, 19, 350));
        return answer;
    });
    portal.serve("topuserbygame", [](const Portal::Call& call) {
        Json answer = Portal::row({}), games = Json::array();
        for (int game : {tienLen, phom, 34, samLoc, 48, 200, 209, 42}) {
            int place = static_cast<int>(games.size());
            games.push_back({{"gameid", game},
                             {"gamename", Portal::gameName(call, game)},
                             {"list", ranking(everybody(call, 12 + place, 20.5 + place))}});
        }
        answer["data"] = games;
        return answer;
    });
    portal.serve("EventBoxTop", [](const Portal::Call& call) {
        std::string top = said(call, "Đua top Phỏm", "Race for Phom", "កំពូលអ្នកលេងផម"),
                    king = said(call, "Vua Tiến lên", "King of Tien Len", "ស្ដេចទៀនឡេន"),
                    autumn = said(call, "Giải Mậu binh mùa thu", "Autumn Mau Binh Cup", "ពានមូវប៊ិញរដូវស្លឹកឈើជ្រុះ");
        return Portal::result({standings(call, top, true, 14, 3), standings(call, king, true, 9, 0.05),
                               standings(call, autumn, false, 7, 1)});
    });
}

} // namespace

void serveRewards(Portal& portal) {
    serveWheel(portal);
    serveMissions(portal);
    serveVipEvents(portal);
    serveRankings(portal);
}

} // namespace club
