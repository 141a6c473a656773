#include "club/DoorClub.h"
#include "base/Loop.h"
#include "base/Md5.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/Hall.h"
#include "club/Requests.h"
#include "games/taixiu/rules/TaiXiuRules.h"

namespace club {

namespace {

constexpr std::size_t company = 40;
constexpr int hostDeals = 2, calledOff = 4; // matches; each fourth one
constexpr double greatest = 1e12;

std::vector<int> facesOf(const std::string& result) {
    std::vector<int> faces;
    for (auto& each : base::split(result, ",")) faces.push_back(static_cast<int>(base::toNumber(each)));
    return faces;
}

} // namespace

DoorClub::DoorClub(Hall& hall, Group& group, Id id, std::unique_ptr<DoorDealer> dealer)
    : Table(hall, group, id), dealer(std::move(dealer)), random(static_cast<std::uint64_t>(id)) {}

// --- People.

void DoorClub::entered(Person& person) {
    if (!person.isGuest) return;
    while (people().size() < company) {
        Person& each = hall.idle(group);
        each.account.coin = std::max(each.account.coin, 200000.0);
        enter(each);
    }
    auto all = people();
    if (!isDefault && !owner) own(*std::ranges::find(all, false, &Person::isGuest));
    greet(person);
    if (!isUnderWay()) next.restart(std::chrono::seconds(1));
    showMatch(person);
}

void DoorClub::greet(Person& person) {
    if (!recent.empty()) person.say("pm", {{"cmd", 99}, {"l5rr", recent}});
    person.say("pm", {{"cmd", 1997}});
    person.say("pm", {{"cmd", 2000}});
}

// Without guests nothing goes on. Who comes next finds a player who deals, and after him the house again.
void DoorClub::left(Person& person) {
    if (!person.isGuest || !guests().empty()) return;
    betting.stop();
    next.stop();
    isOpen = false;
    paying.stop();
    if (!bets.empty()) settle(); // who has left wins and loses like all others
    matches = 0;
    isDefault = !isDefault;
    own(nullptr);
}

void DoorClub::showMatch(Person& person) {
    if (!isOpen && !isForeign) return;
    double mine = 0;
    for (auto& each : bets) mine += each.person == &person ? each.coins : 0;
    person.say("gd", {{"wbt", isOpen ? secondsLeft() : 0},
                      {"oid", ownerId()},
                      {"incl", false},
                      {"md5r", hash()},
                      {"uid", person.id()},
                      {"ab", mine},
                      {"cif", allBets()}});
}

int DoorClub::secondsLeft() const {
    auto left = std::chrono::duration_cast<std::chrono::seconds>(end - base::Loop::current().now());
    return std::max(1, static_cast<int>(left.count()));
}

// Also of those who have gone.
Json DoorClub::allBets() const {
    std::map<Id, const Person*> players;
    for (auto& each : bets) players[each.person->id()] = each.person;
    Json all = Json::array();
    for (auto& [id, person] : players) all.push_back({{"uid", id}, {"cif", betsOf(person)}});
    return all;
}

Json DoorClub::peopleWithCoins() const {
    Json users = Json::array();
    for (Person* each : people()) users.push_back({{"nn", each->nick()}, {"c", each->account.coin}});
    return users;
}

bool DoorClub::mayBet(const Person& person, int door, double coins) const {
    return isOpen && &person != owner && door >= 1 && door <= dealer->doors() && coins > 0 &&
           coins < greatest && coins <= person.account.coin;
}

Json DoorClub::betsOf(const Person* person) const {
    Json rows = Json::array();
    for (auto& each : bets) {
        if (each.person == person) rows.push_back({{"cid", each.door}, {"bco", each.coins}});
    }
    return rows;
}

void DoorClub::request(Person& person, const std::string& code, const Json& body) {
    if (code != "g" || !isWholeMove(hall.game.id, body)) return;
    switch (base::integer(body, "cmd", -1)) {
    case 0: {
        int door = base::integer(body, "cid");
        double coins = std::floor(base::number(body, "bco"));
        if (&person == owner || coins > person.account.coin) {
            person.say("pm", {{"cmd", 1}, {"cif", {{{"uid", person.id()}, {"cif", betsOf(&person)}}}}});
        } else if (mayBet(person, door, coins) && base::number(body, "MID") == static_cast<double>(matchId)) {
            bet(person, door, coins);
        }
        return;
    }
    case 10: person.say("pm", {{"cmd", 10}, {"aru", peopleWithCoins()}});
    }
}

// What lies on the doors stays there until the next match.
Json DoorClub::viewOf(const Person& person) const {
    if (!isOpen) return Json::object();
    std::map<std::string, double> mine, all;
    for (auto& each : bets) {
        std::string door = std::to_string(each.door);
        if (each.person == &person) mine[door] += each.coins;
        all[door] += each.coins;
    }
    return {{"doors", mine}, {"stakes", all}, {"dealer", ownerId()}};
}

// --- A match.

std::string DoorClub::hash() const { return base::md5(proof); }

// One from the company goes home after some matches.
void DoorClub::changeDealer() {
    auto all = guests();
    auto next = std::ranges::find_if(all, &Person::isHere);
    if (!owner || owner->isGuest || matches < hostDeals || next == all.end()) return;
    Person* host = owner;
    own(*next);
    leave(*host);
}

void DoorClub::play() {
    if (guests().empty()) return;
    changeDealer();
    ++matches;
    countMatch();
    bets.clear();
    players.clear();
    result = dealer->draw(random);
    proof = std::to_string(matchId) + "-" + result + "-" + std::to_string(random.below(1'000'000'000));
    if (isForeign) proof = base::md5(proof) + base::md5(result + proof);
    isOpen = true;
    end = base::Loop::current().now() + std::chrono::seconds(bettingTime);
    Json start{{"cmd", 2}, {"md5r", hash()}, {"oid", ownerId()}};
    start.update(opening());
    say("pm", start);
    betting.restart();
}

void DoorClub::companyBets() {
    if (base::Loop::current().now() >= end) return finish();
    auto all = people();
    for (int i = random.below(3); i >= 0; --i) {
        Person& person = *all[static_cast<std::size_t>(random.below(static_cast<int>(all.size())))];
        double coins = 1000.0 * std::array{1, 5, 10, 50, 100}[static_cast<std::size_t>(random.below(5))];
        int door = dealer->choose(random);
        if (!person.isGuest && mayBet(person, door, coins)) bet(person, door, coins);
    }
}

void DoorClub::stake(Person& person, int door, double coins) {
    bets.push_back({&person, door, coins});
    players.insert(&person);
    hall.pay(person, -coins);
}

void DoorClub::bet(Person& person, int door, double coins) {
    stake(person, door, coins);
    say("pm",
        {{"cmd", 0}, {"cid", door}, {"uid", person.id()}, {"bco", coins}, {"mco", person.account.coin}});
}

void DoorClub::finish() {
    betting.stop();
    isOpen = false;
    if (matches % calledOff == 0) {
        for (auto& each : bets) hall.pay(*each.person, each.coins);
        bets.clear();
        say("pm", {{"cmd", 6}});
        return next.restart(std::chrono::seconds(3));
    }
    recent.push_back(hits() + "|" + result + "|" + std::to_string(matchId));
    if (recent.size() > 5) recent.erase(recent.begin());
    if (hasHabit("results are listed first")) say("pm", {{"cmd", 99}, {"l5rr", recent}});
    tellResult({{"cmd", 3},
                {"or", result},
                {"ek", proof},
                {"md5r", hash()},
                {"lnnsg", Json::array()},
                {"dlsg", false}},
               std::chrono::seconds(12));
    next.restart(std::chrono::seconds(16));
}

void DoorClub::tellResult(const Json& outcome, base::Time shown) {
    bool isFirst = hasHabit("judges before the result");
    if (isFirst) settle();
    say("pm", outcome);
    if (isFirst) return;
    if (!isForeign) return settle();
    paying.restart(hasHabit("judges while the result shows") ? std::chrono::seconds(3) : shown);
}

std::string DoorClub::hits() const {
    std::vector<std::string> doors;
    for (int door : dealer->hits(result)) doors.push_back(std::to_string(door));
    return base::join(doors, ",");
}

void DoorClub::settle() {
    std::map<Person*, std::map<int, double>> changes, stakes;
    for (auto& [person, door, coins] : bets) {
        double rate = dealer->pays(door, result);
        changes[person][door] += rate > 0 ? coins * rate : -coins;
        stakes[person][door] += coins;
        if (rate > 0) hall.pay(*person, coins * (1 + rate));
    }
    std::vector<std::string> rows;
    double house = 0;
    for (auto& [person, doors] : changes) {
        double sum = 0;
        for (auto& [door, coins] : doors) sum += coins;
        house -= sum;
        rows.push_back(std::to_string(person->id()) + "," + person->nick() + "," + base::numberText(sum) +
                       ",0," + rowOf(doors, stakes[person]));
    }
    if (owner) {
        house = std::max(house, -owner->account.coin); // more than he has nobody gets from him
        hall.pay(*owner, house);
        rows.push_back(std::to_string(owner->id()) + "," + owner->nick() + "," + base::numberText(house) +
                       ",0" + dealersRow());
    }
    say("em", {{"suc", true},
               {"rd", Json::array()},
               {"rmi", base::join(rows, "|") + "#" + hits() + "#" + result + "#" + std::to_string(matchId)},
               {"du", ownerId()}});
    bets.clear();
}

std::string DoorClub::rowOf(const std::map<int, double>& won, const std::map<int, double>&) const {
    return joined(won);
}

std::string DoorClub::joined(const std::map<int, double>& amounts) {
    std::vector<std::string> pairs;
    for (auto& [door, coins] : amounts) pairs.push_back(std::to_string(door) + ":" + base::numberText(coins));
    return base::join(pairs, "@");
}

// --- Three dice.

// Most like the large doors.
int TaiXiuDealer::choose(base::Random& random) const {
    return random.below(2) ? 48 + random.below(5) : 1 + random.below(doors());
}

std::string TaiXiuDealer::draw(base::Random& random) {
    return std::to_string(random.between(1, 6)) + "," + std::to_string(random.between(1, 6)) + "," +
           std::to_string(random.between(1, 6));
}

std::set<int> TaiXiuDealer::hits(const std::string& result) const {
    std::set<int> hit;
    for (int door = 1; door <= doors(); ++door) {
        if (pays(door, result) > 0) hit.insert(door);
    }
    return hit;
}

// A single face pays once for each die that shows it. A triple beats big, small, odd and even.
double TaiXiuDealer::pays(int door, const std::string& result) const {
    auto faces = facesOf(result);
    int total = faces[0] + faces[1] + faces[2];
    auto count = [&](int face) { return static_cast<int>(std::ranges::count(faces, face)); };
    bool isTriple = count(faces[0]) == 3, wins = false;
    if (door <= 6) return count(door);
    if (door <= 21) {
        int id = 7;
        for (int a = 1; a <= 6; ++a) {
            for (int b = a + 1; b <= 6; ++b, ++id) wins |= id == door && count(a) > 0 && count(b) > 0;
        }
    } else if (door <= 35) {
        wins = total == door - 18;
    } else if (door <= 41) {
        wins = count(door - 35) >= 2;
    } else if (door <= 47) {
        wins = count(door - 41) == 3;
    } else if (door == 50) {
        wins = isTriple;
    } else {
        bool is = door == 48   ? total <= 10
                  : door == 49 ? total > 10
                  : door == 51 ? total % 2 == 1
                               : total % 2 == 0;
        wins = is && !isTriple;
    }
    return wins ? taixiu::TaiXiuRules::CuocRateList.at(door) : 0;
}

} // namespace club
