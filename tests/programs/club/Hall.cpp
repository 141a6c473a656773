#include "club/Hall.h"
#include "club/Foreign.h"
#include "club/Requests.h"
#include "club/Table.h"
#include "kit/SharedLoop.h"

namespace club {

namespace {

constexpr int idlers = 12; // company without a seat

// What a foreign club also tells whoever has signed in. Nothing waits for it.
Json besides(const Person& person) {
    Json levels = Json::array();
    for (int level = 1; level <= 60; ++level)
        levels.push_back({std::to_string(level), 100.0 * level * level});
    return {{"ult", {{"ult", levels}}},         {"lug", {{"lug", {"1002"}}}},
            {"dfbmt", {{"ldr", {5, "7"}}}},     {"gpi", {{"c", person.account.coin}}},
            {"uos", {{"uid", firstCompanion}}}, {"rtil", nullptr}};
}

} // namespace

Hall::Hall(Game played, std::shared_ptr<Members> accounts)
    : game(std::move(played)), members(std::move(accounts)), random(static_cast<std::uint64_t>(game.id)),
      mainDoor([this](auto line) { welcome(line, mainDoor); }),
      otherDoor([this](auto line) { welcome(line, otherDoor); }) {
    groups.push_back({"b", 1, mainDoor, 0, 1000, 100000, 1, game.neededBets});
    groups.push_back({"a", 2, otherDoor, 100000, 10000, 1000000, 2, game.neededBets});
    // A foreign club has several groups on its other server.
    groups.push_back(
        {"vip", 3, isForeign ? otherDoor : mainDoor, 5000000, 100000, 10000000, 3, game.neededBets});
    SharedLoop::Club acts;
    furnish();
}

Hall::~Hall() {
    for (auto& each : lines) {
        if (auto line = each.lock()) {
            line->onEnd = nullptr;
            line->cut();
        }
    }
}

void Hall::cut() {
    for (auto& each : persons) {
        if (auto line = each.line) line->cut();
    }
}

void Hall::stall(bool isOn) {
    isStalled = isOn;
    for (auto& each : std::vector(lines)) {
        if (auto line = each.lock()) line->stall(isOn);
    }
}

// --- Who is where.

std::vector<Person*> Hall::at(const Table& table) {
    std::vector<Person*> found;
    for (auto& each : persons) {
        if (each.table == &table) found.push_back(&each);
    }
    return found;
}

// Guests first: they look for each other.
std::vector<Person*> Hall::lobby(const Group& group) {
    std::vector<Person*> found;
    for (auto& each : persons) {
        if (!each.table && each.group == &group && each.isHere()) found.push_back(&each);
    }
    std::ranges::stable_partition(found, &Person::isGuest);
    return found;
}

std::vector<const Table*> Hall::boards(const Group& group) const {
    std::vector<const Table*> found;
    for (auto& each : tables) {
        if (&each->group == &group) found.push_back(each.get());
    }
    return found;
}

Person* Hall::find(Id id) {
    auto found = std::ranges::find(persons, id, &Person::id);
    return found == persons.end() ? nullptr : &*found;
}

// Whoever sat least often; a newcomer when all are busy.
Person& Hall::idle(Group& group) {
    Person* found = nullptr;
    for (auto& each : persons) {
        bool isFree = !each.isGuest && !each.table;
        if (isFree && (!found || each.outings < found->outings)) found = &each;
    }
    if (found) return *found;
    company.push_back(companion(static_cast<int>(company.size())));
    found = &persons.emplace_back(company.back(), false);
    found->group = &group;
    return *found;
}

Table* Hall::tableOf(const Json& id) {
    auto wanted = base::readId(id);
    auto found = std::ranges::find_if(tables, [&](auto& each) { return each->id == wanted; });
    return found == tables.end() ? nullptr : found->get();
}

// --- The way in.

void Hall::welcome(const std::shared_ptr<Line>& line, Door& door) {
    std::erase_if(lines, [](auto& each) { return each.expired(); });
    lines.push_back(line);
    line->game = game.id;
    line->session = std::to_string(game.id) + "-" + std::to_string(++sessions);
    line->onMessage = [this, &door, weak = std::weak_ptr(line)](const Message& message) {
        take(weak.lock(), door, message);
    };
    line->onEnd = [this, raw = line.get()] {
        if (Person* person = on(*raw)) lose(*person);
    };
    if (isStalled) line->stall(true);
}

Person* Hall::on(const Line& line) {
    auto found = std::ranges::find_if(persons, [&](auto& each) { return each.line.get() == &line; });
    return found == persons.end() ? nullptr : &*found;
}

void Hall::take(const std::shared_ptr<Line>& line, Door& door, const Message& message) {
    const Json& body = message.content;
    Person* person = on(*line);
    if (message.controllerId == 0) {
        if (message.requestId == 49) return handShake(line, door, body);
        if (message.requestId == 1) return login(line, door, body);
        if (!person) return;
        if (message.requestId == 50) enterLobby(*person, groupAt(door, base::text(body, "gr")));
        if (message.requestId == 18 && person->table) person->table->standUp(*person);
        return;
    }
    std::string code = base::text(body, "c");
    if (code != "ping") heard.push_back(code);
    const Json& said = base::member(body, "p");
    if (person && isWhole(code, said)) request(*person, code, said);
}

void Hall::handShake(const std::shared_ptr<Line>& line, const Door& door, const Json& body) {
    std::string wanted = base::text(body, "rt");
    Json reply{{"st", line->session},
               {"si", "/" + (hasHabit("behind a gateway") ? "10.0.0.3:9933" : door.key())}};
    if (isForeign) reply["rs"] = false;
    if (wanted.empty()) return line->send({0, 49, reply});
    auto found = std::ranges::find(persons, wanted, &Person::session);
    bool isResumed = found != persons.end();
    if (isResumed) line->session = wanted;
    reply.update({{"rs", isResumed}, {"st", line->session}});
    if (isResumed && hasHabit("a session that goes on keeps its token")) reply.erase("st");
    if (!isResumed && hasHabit("says nothing of a session that is gone")) reply.erase("rs");
    line->send({0, 49, reply});
    if (!isResumed) return;
    Person& person = *found;
    if (auto before = std::exchange(person.line, line); before && before != line) {
        person.missed = before->held;
        before->cut();
    }
    person.account.line = line;
    if (person.table) return person.table->comeBack(person, false);
    for (Person* each : lobby(*person.group)) {
        if (each != &person) each->system(41, {{"r", person.group->lobby}, {"u", describe(person)}});
    }
}

void Hall::login(const std::shared_ptr<Line>& line, Door& door, const Json& body) {
    Account* account = members->find(base::readId(base::member(body, "un")).value_or(0));
    bool isKnown = account && !account->password.empty() && base::text(body, "pw") == account->password;
    if (!isKnown || !isWholeSignIn(body) || body["zn"] != "ZVoro")
        return line->send({0, 1, {{"ec", 1}, {"ep", 1}}});
    auto before = std::exchange(account->line, line);
    if (before && before != line && before->isOpen()) {
        before->send({1, 0, {{"c", "los"}, {"p", Json::object()}}});
        before->cut();
    }
    Person* person = find(account->id);
    if (!person) person = &persons.emplace_back(*account, true, &groupAt(door, ""));
    person->line = line;
    person->session = line->session;
    person->host = nullptr;
    Json names = Json::array();
    for (auto& each : groups) names.push_back(each.name);
    person->system(1, {{"id", account->id},
                       {"un", base::member(body, "un")},
                       {"zn", base::member(body, "zn")},
                       {"pi", 0},
                       {"gl", names},
                       {"ste", std::time(nullptr)},
                       {"ep", 0}});
    person->say("lgi", {{"lgd", groupRows(door)}});
    if (!hasHabit("says at a table how many may play")) tellSeats(*person);
    for (auto& [code, news] : game.greeting.items()) person->say(code, news);
    if (isForeign) {
        const Json all = besides(*person);
        for (auto& [code, news] : all.items()) person->say(code, news);
    }
    // Between two matches his seat is still kept.
    if (person->table && (person->seat > 0 || person->table->holds(*person)))
        return person->table->comeBack(*person, true);
    Group& group = groupAt(door, "");
    enterLobby(*person, group);
    if (game.seats > 0) tableForNewcomers(group).welcome(*person);
}

// His line is gone. A seat is kept for him for a while, and his hand until the match is over.
void Hall::lose(Person& person) {
    bool isReplaced = person.account.line != person.line; // he has signed in elsewhere
    person.missed = std::exchange(person.line, nullptr)->held;
    if (isReplaced) person.session.clear();
    if (!person.table) {
        for (Person* each : lobby(*person.group)) each->system(43, {{"u", describe(person)}});
        return;
    }
    waitFor(person);
}

void Hall::waitFor(Person& person) {
    base::Loop::current().after(std::chrono::seconds(30), this, [this, &person, table = person.table] {
        if (!person.line && person.table == table && !table->holds(person)) dismiss(person);
    });
}

void Hall::dismiss(Person& person) {
    person.session.clear();
    person.table->leave(person, true);
}

Group& Hall::groupAt(const Door& door, const std::string& name) {
    for (auto& each : groups) {
        if (&each.door == &door && each.name == name) return each;
    }
    return *std::ranges::find_if(groups, [&](auto& each) { return &each.door == &door; });
}

// For somebody who has come through that door.
Json Hall::groupRows(const Door& door) {
    Json rows = Json::array();
    for (auto& each : groups) {
        bool isHere = &each.door == &door && hasHabit("names other servers only");
        rows.push_back({each.lobby, each.name, lobby(each).size(), isHere ? "" : each.door.key(), 500,
                        each.neededCoins, std::to_string(each.leastBet) + ":" + std::to_string(each.mostBet),
                        each.roomType});
    }
    return rows;
}

void Hall::enterLobby(Person& person, Group& group) {
    if (person.table) person.table->leave(person);
    person.group = &group;
    Json users = Json::array();
    for (Person* each : lobby(group)) {
        users.push_back(describe(*each));
        if (each != &person) each->system(41, {{"r", group.lobby}, {"u", describe(person)}});
    }
    if (!person.isGuest) return;
    person.system(
        4, {{"r",
             {group.lobby, group.name, group.name, false, false, false, users.size(), 500,
              hasHabit("lobbies without a number") ? Json::array() : variables({{"rid", group.lobby}})}},
            {"ul", users}});
    listBoards(person);
    if (game.tables > 0) living.start();
}

void Hall::listBoards(Person& person) {
    auto all = boards(*person.group);
    if (isForeign) std::ranges::reverse(all); // the first one is locked, where all play at one
    Json rooms = Json::array();
    for (auto each : all) rooms.push_back(each->describe());
    person.system(15, {{"rl", rooms}});
}

void Hall::tellSeats(Person& person) { person.say("ump", {{"map", game.seats}, {"mip", 2}}); }

void Hall::leaveLobby(Person& person) {
    for (Person* each : lobby(*person.group)) {
        if (each != &person) each->system(45, {{"r", person.group->lobby}, {"u", describe(person)}});
    }
}

void Hall::pay(Person& person, double change) {
    members->setCoin(person.account, person.account.coin + change);
    if (person.table) return person.table->showCoin(person);
    person.system(
        12,
        {{"u", person.id()}, {"r", person.group->lobby}, {"vl", variables({{"c", person.account.coin}})}});
}

// --- Requests.

void Hall::request(Person& person, const std::string& code, const Json& body) {
    if (code == "jr") return join(person, body);
    if (code == "pwb" && base::text(body, "scm") == "jrwp") return join(person, body);
    if (code == "cfi") return answerInvitation(person, body);
    if (code == "iv") return invite(person, body);
    if (code == "umb") return person.say("umb", {{"mxi", 0}, {"mmi", 0}});
    if (code == "gauil") {
        Json rows = Json::array();
        for (Person* each : lobby(*person.group)) {
            if (each != &person) rows.push_back({each->id(), each->nick(), "", each->account.coin});
        }
        return person.say("gauil", {{"uifl", rows}});
    }
    if (code == "088") { // what he owns now, wherever it came from
        pay(person, 0);
        return person.say("088", {{"uid", person.id()}});
    }
    if (code == "af") {
        Person* friendly = find(base::readId(base::member(body, "rec")).value_or(0));
        if (!friendly) return;
        Json wish{{"uid", person.id()}, {"rec", friendly->id()}, {"nn", person.nick()}};
        if (isForeign) person.say("af", wish);
        if (!friendly->isGuest) {
            members->onFriends(person.id(), friendly->id());
            return person.say("caf", {{"uid", friendly->id()}, {"ms", "1"}});
        }
        return friendly->say("af", wish);
    }
    if (code == "caf") {
        Person* asker = find(base::readId(base::member(body, "rec")).value_or(0));
        if (!asker) return;
        bool agrees = base::flag(body, "agr");
        if (agrees) members->onFriends(person.id(), asker->id());
        return asker->say("caf", {{"uid", person.id()}, {"ms", agrees ? "1" : "2"}});
    }
    if (person.table) return person.table->take(person, code, body);
    if (code == "cr") return create(person, body);
    if (code == "qp") return playNow(person);
    if (code == "ch") {
        for (Person* each : lobby(*person.group)) {
            each->say("sc", {{"cc", base::text(body, "mess")},
                             {"suc", 1},
                             {"ns", person.nick()},
                             {"uid", -2},
                             {"uisr", person.id()}});
        }
    }
}

void Hall::join(Person& person, const Json& body) {
    Table* table = tableOf(base::member(body, "rid"));
    int seat = base::integer(body, "pos", -1);
    if (person.table && person.table != table) return;
    if (!table || &table->group != person.group) {
        return person.say("err", {{"ec", 0}, {"msg", "Bàn này không còn nữa"}});
    }
    std::string password = base::text(body, "pass");
    if (table->isLocked && table->owner != &person && (password.empty() || password != table->password)) {
        return person.say("err", {{"ec", password.empty() ? 0 : 20}, {"msg", "Bàn đã khóa"}});
    }
    person.table ? table->sit(person, seat) : table->enter(person, seat);
}

void Hall::create(Person& person, const Json& setup) {
    Table& table = add(*person.group, false);
    table.setup = wished(table.setup, setup);
    std::string reason = table.canPlay(person) ? table.refuse(table.setup) : tooPoor;
    if (!reason.empty()) {
        tables.pop_back();
        return person.say("err", {{"ec", 0}, {"msg", reason}});
    }
    if (isForeign) table.owner = &person;
    for (Person* each : lobby(table.group)) each->system(6, {{"r", table.describe()}});
    table.enter(person, 1);
}

void Hall::playNow(Person& person) {
    for (auto& each : tables) {
        bool fits = &each->group == person.group && !each->isLocked && !each->seated().empty() &&
                    each->freeSeat() > 0 && each->bet() * game.neededBets <= person.account.coin;
        if (fits) return each->enter(person, each->freeSeat());
    }
    person.say("qp", Json::object());
}

// From a table to it, from the lobby to a new one. Giang has no time.
void Hall::invite(Person& host, const Json& body) {
    Person* guest = find(base::readId(base::member(body, "uid")).value_or(0));
    if (!guest || guest->table || !guest->isHere() || guest == &host) return;
    if (guest->isGuest) {
        if (host.table) return host.table->invite(host, *guest, base::integer(body, "pos", -1));
        Json invitation = wished(game.setup, body);
        invitation.update({{"uid", host.id()},
                           {"nn", host.nick()},
                           {"c", host.account.coin},
                           {"ln", levelOf(host.id())},
                           {"emn", base::text(body, "emn")},
                           {"pos", base::integer(body, "pos", -1)},
                           {"ttp", 0}});
        return guest->say("iv", invitation);
    }
    if (guest->nick() == "Giang") return host.say("cfi", {{"cft", false}, {"nn", guest->nick()}});
    if (!host.table) create(host, body);
    if (host.table) host.table->enter(*guest, host.table->freeSeat(base::integer(body, "pos", -1)));
}

void Hall::answerInvitation(Person& person, const Json& body) {
    person.host = nullptr;
    Person* host = find(base::readId(base::member(body, "uid")).value_or(0));
    if (!host || person.table) return;
    bool isComing = base::flag(body, "cft");
    if (isForeign || !isComing) host->say("cfi", {{"cft", isComing}, {"nn", person.nick()}});
    if (!isComing) return;
    if (!host->table && host->isGuest && host->line) create(*host, body);
    Table* table = host->table;
    if (!table) return;
    if (!table->canPlay(person)) return person.say("err", {{"ec", 0}, {"msg", tooPoor}});
    table->makeRoom(); // perhaps it is the host who leaves
    table->enter(person, table->freeSeat(base::integer(body, "pos", -1)));
}

// --- What goes on at other tables.

Table& Hall::add(Group& group, bool isDefault) {
    auto& table = *tables.emplace_back(game.makeTable(*this, group, nextTable++));
    table.isDefault = isDefault;
    return table;
}

void Hall::close(Table& table) {
    base::Loop::current().after(base::Time(0), this, [this, id = table.id] {
        auto empty = std::ranges::find_if(
            tables, [id](auto& each) { return each->id == id && each->people().empty(); });
        if (empty == tables.end()) return; // somebody has come
        for (Person* each : lobby((*empty)->group)) each->system(44, {{"r", id}});
        tables.erase(empty);
    });
}

// The first table with a seat for a guest: company makes room there.
Table& Hall::tableForNewcomers(Group& group) {
    for (auto& each : tables) {
        auto guests = each->guests();
        if (&each->group == &group && each->isForNewcomers && static_cast<int>(guests.size()) < game.seats)
            return *each;
    }
    Table& table = add(group, false);
    table.isForNewcomers = true;
    return table;
}

// Tables of the house and of players: empty, full and between, locked, and behind a password.
void Hall::furnish() {
    for (int i = 0; i < idlers; ++i) {
        company.push_back(companion(i));
        persons.emplace_back(company.back(), false).group = &groups.front();
    }
    for (auto& group : groups) {
        if (game.seats > 0) tableForNewcomers(group);
    }
    for (int i = 0; i < game.tables; ++i) {
        Group& group = *std::next(groups.begin(), i % 3);
        Table& table = add(group, (i % 2 == 0) != game.isOwnedFirst);
        table.setup["bc"] = group.leastBet * (1 + i * 7 % 20);
        if (!game.otherRules.empty() && i % 4 == 2) table.setup["rules"] = game.otherRules;
        if (game.seats == 0) {
            if (i >= 3) table.isLocked = true;
            continue;
        }
        table.isLocked = i % 8 == 5 || i % 8 == 7;
        if (i % 8 == 7) table.password = "1234";
        int players = i % 5 == 0 ? 0 : i % 5 == 4 ? game.seats : 1 + i % (game.seats - 1);
        for (int seat = 1; seat <= players; ++seat) {
            int number = static_cast<int>(company.size());
            company.push_back(companion(number));
            company.back().coin = group.leastBet * (80.0 + 13 * (number % 9));
            table.enter(persons.emplace_back(company.back(), false, &group), seat);
        }
    }
}

void Hall::live() {
    bool isSeen = false;
    for (auto& group : groups) {
        auto here = lobby(group);
        if (std::ranges::none_of(here, &Person::isGuest)) continue;
        isSeen = true;
        std::vector<Table*> others;
        for (auto& each : tables) {
            if (&each->group == &group && !each->isForNewcomers && each->guests().empty())
                others.push_back(each.get());
        }
        if (!others.empty()) change(*others[random.below(static_cast<int>(others.size()))]);
    }
    isSeen ? changeLobby() : living.stop();
}

void Hall::change(Table& table) {
    auto players = table.seated();
    auto free = std::ranges::count_if(persons, [](auto& each) { return !each.isGuest && !each.table; });
    switch (game.seats > 0 ? random.below(9) : 4) {
    case 0:
    case 1:
    case 2:
        if (table.freeSeat() > 0 && free > idlers / 2) table.enter(idle(table.group), table.freeSeat());
        return;
    case 3:
        if (!players.empty()) table.leave(*players.back());
        return;
    case 4: return table.setUp({{"bc", table.group.leastBet * random.between(1, 20)}});
    case 5:
        if (!table.isDefault) table.lock(!table.isLocked);
        return;
    case 6:
        if (!table.isDefault && table.isLocked) table.setPassword(table.password.empty() ? "1234" : "");
        return;
    case 7: return table.setStatus(random.below(2) ? "Ch%u01A1i vui!" : "");
    case 8: // a table of somebody's own
        if (tables.size() < static_cast<std::size_t>(game.tables) + 8) {
            Table& opened = add(table.group, false);
            opened.setup["bc"] = table.bet();
            for (Person* each : lobby(table.group)) each->system(6, {{"r", opened.describe()}});
            opened.enter(idle(table.group), 1);
        }
    }
}

// Somebody goes to another lobby, and the groups are counted.
void Hall::changeLobby() {
    Json counts = Json::array();
    for (auto& each : groups) counts.push_back({{"rid", each.lobby}, {"num", lobby(each).size()}});
    Group& next = *std::next(groups.begin(), random.below(static_cast<int>(groups.size())));
    Person& wanderer = idle(next);
    if (wanderer.group != &next) {
        leaveLobby(wanderer);
        enterLobby(wanderer, next);
        ++wanderer.outings;
    }
    for (auto& each : persons) {
        if (!each.table) each.say("utu", {{"utu", counts}});
    }
}

} // namespace club
