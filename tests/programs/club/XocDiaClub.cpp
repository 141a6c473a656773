#include "club/XocDiaClub.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/Hall.h"
#include "club/Requests.h"
#include "games/xocdia/rules/GameConstants.h"

namespace club {

using Doors = xocdia::GameConstants;

namespace {
constexpr int shaking = 3, decidingTime = 4, buyingTime = 9, mostResults = 28;
constexpr double leastBet = 1000, greatest = 1e9;
} // namespace

// --- Four coins.

std::string XocDiaDealer::draw(base::Random& random) {
    int red = 0;
    for (int i = 0; i < 4; ++i) red += random.below(2);
    return std::to_string(red);
}

std::set<int> XocDiaDealer::hits(const std::string& result) const {
    return Doors::winners(static_cast<int>(base::toNumber(result)));
}

// Who has bought of a door stands in for the dealer, and wins when it loses.
double XocDiaDealer::pays(int door, const std::string& result) const {
    bool isHit = hits(result).contains(std::abs(door));
    return isHit == (door > 0) ? Doors::getRateByBetID(door) : 0;
}

int XocDiaDealer::choose(base::Random& random) const {
    return random.below(2) ? Doors::CHAN + random.below(2) : 1 + random.below(4);
}

// --- The table.

XocDiaClub::XocDiaClub(Hall& hall, Group& group, Id id)
    : DoorClub(hall, group, id, std::make_unique<XocDiaDealer>()) {
    offerDoors("1");
}

// A foreign club says so only at the start of each match.
void XocDiaClub::offerDoors(const std::string& which) {
    rules = which;
    if (!isForeign) setup["rules"] = rules;
}

// Results and items come too, though the table shows neither.
void XocDiaClub::greet(Person& person) {
    person.say("pm", {{"cmd", 99}, {"l5rr", results}});
    person.say("pm", {{"cmd", 20}, {"lit", "1,2"}});
}

void XocDiaClub::left(Person& person) {
    bool isDealer = &person == owner;
    DoorClub::left(person);
    if (guests().empty()) {
        deciding.stop();
        phase = resting;
        dealt = 0;
        offerDoors(++visits % 4 == 1 ? "0" : "1");
    } else if (isDealer) {
        if (paying.isRunning()) settle(); // all have seen the result
        paying.stop();
        // Nobody judges this match: all bets go back.
        say("pm", {{"cmd", 6}});
        for (auto& each : bets) hall.pay(*each.person, each.coins);
        bets.clear();
        betting.stop();
        deciding.stop();
        isOpen = false;
        phase = resting;
        auto all = people();
        hand(**std::ranges::find(all, false, &Person::isGuest));
        next.restart(std::chrono::seconds(3));
    }
}

void XocDiaClub::hand(Person& dealer) {
    say("pm", {{"cmd", 15}});
    own(&dealer);
    say("pm", {{"cmd", 14}, {"uid", dealer.id()}});
    dealt = 0;
}

void XocDiaClub::changeDealer() {
    if (owner && dealt >= (owner->isGuest ? 1 : 2)) {
        auto all = people();
        auto next = std::ranges::find_if(all, [this](Person* each) {
            return each->isHere() && each->isGuest != owner->isGuest && each->account.coin > 0;
        });
        if (next != all.end()) hand(**next);
    }
    if (owner && !owner->isGuest) hall.pay(*owner, std::max(2e7 - owner->account.coin, 0.0));
    ++dealt;
    phase = open;
    sold = rounds = 0;
    forSale = bought = total = 0;
}

Json XocDiaClub::opening() const {
    return {{"wbt", bettingTime}, {"ts", shaking}, {"rul", rules}, {"mbc", leastBet}, {"mxbc", greatest}};
}

void XocDiaClub::showMatch(Person& person) {
    Json all = allBets();
    bool isSold = sold && phase != over;
    double mine = 0;
    for (auto& each : bets) mine += each.person == &person && each.door < 0 ? each.coins : 0;
    person.say("gd", {{"sta", static_cast<int>(phase)},
                      {"wbt", phase < over ? secondsLeft() * 1000 : 0},
                      {"md5r", phase == resting ? "" : hash()},
                      {"oid", ownerId()},
                      {"lrm", base::join(results, ",")},
                      {"cif", all},
                      {"cil", isSold ? sold : -1},
                      {"cs", isSold ? forSale - bought : 0},
                      {"tcub", isSold ? bought : 0},
                      {"mcb", mine},
                      {"rgi", 0},
                      {"obc", false},
                      {"incl", false},
                      {"mbc", leastBet},
                      {"mxbc", greatest},
                      {"mid", matchId}});
}

void XocDiaClub::request(Person& person, const std::string& code, const Json& body) {
    if (code != "g" || !isWholeMove(hall.game.id, body)) return;
    int command = base::integer(body, "cmd", -1), door = base::integer(body, "cid");
    double coins = std::floor(base::number(body, "bco"));
    auto refuse = [&](const char* why) { person.say("pm", {{"cmd", -1}, {"ecmd", command}, {"em", why}}); };
    if (command == 1)
        return person.say(
            "pm", {{"cmd", 1}, {hasHabit("people as in Tài xỉu") ? "aru" : "cif", peopleWithCoins()}});
    if (command != 0 && command != 18) return;
    double owned = person.account.coin;
    if (!(owned > 0) || coins > owned) return refuse("Bạn không còn đủ tiền");
    if (!(coins > 0)) return refuse("Vui lòng chọn tiền cược");
    if (command == 0)
        return mayBet(person, door, coins) ? bet(person, door, coins) : refuse("Cửa này đã đóng");
    bool mayBuy = phase == buying && &person != owner && door == sold && coins <= forSale - bought;
    mayBuy ? buy(person, coins) : refuse("Không mua được cửa này");
}

// --- Bets.

bool XocDiaClub::mayBet(const Person& person, int door, double coins) const {
    bool isOffered = phase == buying ? door <= 4 : rules == "1" || Doors::isForSale(door);
    return isOffered && DoorClub::mayBet(person, door, coins);
}

void XocDiaClub::companyBets() {
    if (phase == open && secondsLeft() > bettingTime - shaking) return;
    auto all = people();
    Person& person = *all[static_cast<std::size_t>(random.below(static_cast<int>(all.size())))];
    double coins = 10000 * (1 + random.below(4));
    if (phase == buying && !person.isGuest && &person != owner && coins <= (forSale - bought) / 2 &&
        coins <= person.account.coin)
        buy(person, coins);
    if (phase == open) repeatOrCancel();
    DoorClub::companyBets();
}

// Somebody bets on two doors as in the match before, and takes it back.
void XocDiaClub::repeatOrCancel() {
    ++rounds;
    auto tell = [this](int command, const std::map<int, double>& doors) {
        say("pm", {{"cmd", command},
                   {"uid", regular->id()},
                   {"mco", regular->account.coin},
                   {"cif", joined(doors)}});
    };
    if (rounds == 3) {
        auto all = people();
        auto found = std::ranges::find_if(all, [this](Person* each) {
            return !each->isGuest && each != owner && each->account.coin > 50000;
        });
        regular = found == all.end() ? nullptr : *found; // late in the evening all may have less
    }
    if (!regular) return;
    if (rounds == 3) {
        std::map<int, double> again{{Doors::CHAN, 20000}, {Doors::LE, 5000}};
        for (auto& [door, coins] : again) stake(*regular, door, coins);
        tell(11, again);
    } else if (rounds == 6) {
        say("pm", {{"cmd", 19}, {"uid", regular->id()}, {"iid", 1}, {"link", ""}});
    } else if (rounds == 9) {
        std::map<int, double> back;
        std::erase_if(bets, [&](auto& each) {
            if (each.person != regular) return false;
            back[each.door] += each.coins;
            hall.pay(*regular, each.coins);
            return true;
        });
        tell(12, back);
    }
}

void XocDiaClub::buy(Person& person, double coins) {
    stake(person, -sold, coins);
    bought += coins;
    say("pm", {{"cmd", 18}, {"uid", person.id()}, {"mco", person.account.coin}, {"cid", sold}, {"c", coins}});
}

// --- The end of a match.

void XocDiaClub::wait(Phase what, int seconds) {
    phase = what;
    end = base::Loop::current().now() + std::chrono::seconds(seconds);
}

void XocDiaClub::finish() {
    betting.stop();
    for (auto& each : bets) total += phase == open ? each.coins : 0;
    if (phase == buying || !owner) return judge(false);
    if (dealt % 2 == 1 && !owner->isGuest) return judge(true);
    isOpen = false;
    wait(selling, decidingTime);
    say("pm", {{"cmd", 7}, {"wbt", decidingTime}, {"oid", ownerId()}});
    deciding.restart();
}

// The larger one of even and odd. Its bets go back.
void XocDiaClub::sell() {
    std::map<int, double> sums;
    for (auto& each : bets) sums[each.door] += each.coins;
    sold = sums[Doors::CHAN] >= sums[Doors::LE] ? Doors::CHAN : Doors::LE;
    forSale = std::max(sums[sold], 100000.0);
    Json back = Json::array();
    std::erase_if(bets, [&](auto& each) {
        if (each.door != sold) return false;
        back.push_back({{"uid", each.person->id()}, {"c", each.coins}});
        hall.pay(*each.person, each.coins);
        return true;
    });
    isOpen = true;
    wait(buying, buyingTime);
    say("pm", {{"cmd", 13},
               {"cid", sold},
               {"tmc", buyingTime},
               {"lctv", back},
               {"c", forSale},
               {"oid", ownerId()}});
    betting.restart();
}

void XocDiaClub::judge(bool takesAll) {
    isOpen = false;
    phase = over;
    results.push_back(result);
    if (results.size() > mostResults) results.erase(results.begin());
    tellResult({{"cmd", 3},
                {"or", result},
                {"ek", proof},
                {"md5r", hash()},
                {"tem", takesAll ? 1 : 0},
                {"oid", ownerId()}},
               std::chrono::seconds(takesAll ? 8 : 6));
    next.restart(std::chrono::seconds(takesAll ? 11 : 9));
}

// What he sold, how much of it, all bets, and what was bought.
std::string XocDiaClub::dealersRow() const {
    std::vector<std::string> fields;
    for (double each : {double(sold), forSale, total, bought}) fields.push_back(base::numberText(each));
    return "," + base::join(fields, ":");
}

} // namespace club
