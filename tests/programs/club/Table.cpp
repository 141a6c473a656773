#include "club/Table.h"
#include "base/Loop.h"
#include "club/Accent.h"
#include "club/Foreign.h"
#include "club/Hall.h"

namespace club {

namespace {

constexpr base::Time invitationTime = std::chrono::seconds(10);

} // namespace

Json wished(Json setup, const Json& wish) {
    for (auto& [name, value] : setup.items()) {
        const Json& chosen = base::member(wish, name);
        if (!value.is_number()) {
            if (!chosen.is_null()) value = chosen;
        } else if (double amount = base::number(chosen); amount > 0) {
            value = amount;
        }
    }
    return setup;
}

Table::Table(Hall& hall, Group& group, Id id)
    : id(id), group(group), setup(hall.game.setup), hall(hall), matchId(id * 1000 + 1) {}

// --- People.

std::vector<Person*> Table::people() const { return hall.at(*this); }

std::vector<Person*> Table::seated() const {
    auto all = people();
    std::erase_if(all, [](Person* each) { return each->seat < 1; });
    std::ranges::sort(all, {}, &Person::seat);
    return all;
}

std::vector<Person*> Table::guests() const {
    auto all = people();
    std::erase_if(all, [](Person* each) { return !each->isGuest; });
    return all;
}

bool Table::hasSeats() const { return hall.game.seats > 0; }

int Table::freeSeat(int wanted) const {
    auto taken = seated();
    if (base::flag(setup, "isolo") && taken.size() >= 2) return -1;
    auto isFree = [&](int seat) {
        return seat >= 1 && seat <= hall.game.seats &&
               std::ranges::find(taken, seat, &Person::seat) == taken.end();
    };
    if (isFree(wanted)) return wanted;
    for (int seat = 1; seat <= hall.game.seats; ++seat) {
        if (isFree(seat)) return seat;
    }
    return -1;
}

bool Table::canPlay(const Person& person) const {
    return !person.isGuest || person.account.coin >= hall.game.neededBets * bet();
}

void Table::enter(Person& person, int seat) {
    if (person.table) return;
    hall.leaveLobby(person);
    person.group = &group;
    person.table = this;
    person.seat = seat < 1 || !canPlay(person) ? -1 : freeSeat(seat);
    if (!owner && !isDefault && person.seat > 0) owner = &person;
    system(41, {{"r", id}, {"u", club::describe(person)}, {"ron", ownerId()}}, &person);
    showSeats();
    show(person);
    entered(person);
}

// All that there is to see.
void Table::show(Person& person) {
    person.system(4, describeWithPeople());
    if (hasHabit("lists its boards at a table")) hall.listBoards(person);
    if (hasHabit("says at a table how many may play")) hall.tellSeats(person);
    person.say("du", {{"uid", ownerId()}});
    person.say("umi", {{"rid", id}});
}

void Table::comeBack(Person& person, bool isNewStart) {
    auto missed = std::exchange(person.missed, {});
    bool hasLostSeat = std::ranges::any_of(
        missed, [&](auto& each) { return each.requestId == 18 && each.content["u"] == person.id(); });
    // A foreign club then only repeats what he has missed, and shows him what those who look on see.
    if (isForeign && hasLostSeat && !isNewStart) {
        for (auto& each : missed) person.line->send(each);
        return entered(person);
    }
    isNewStart ? show(person) : person.system(53, describeWithPeople());
    returned(person);
}

void Table::leave(Person& person, bool isLost) {
    if (person.table != this) return;
    int left = person.seat;
    vacate(person);
    Json who = club::describe(person);
    if (isLost) {
        Json rooms = Json::array({id}), owners = Json::array({ownerId()});
        if (isForeign) { // it counts the lobby as well
            rooms.insert(rooms.begin(), group.lobby);
            owners.insert(owners.begin(), 0);
        }
        system(43, {{"u", who}, {"ljr", rooms}, {"lro", owners}}, &person);
    } else {
        system(45, {{"r", id}, {"u", who}, {"ron", ownerId()}}, &person);
    }
    person.table = nullptr;
    person.seat = -1;
    ++person.outings;
    if (left > 0) afterLeaving(person);
    this->left(person);
    if (!person.isGuest) hall.enterLobby(person, group);
    if (people().empty() && !isDefault) return hall.close(*this);
    showSeats();
}

void Table::sit(Person& person, int seat) {
    if (person.table != this || person.seat > 0 || seat < 1 || freeSeat(seat) != seat) return;
    if (!canPlay(person)) return person.say("err", {{"ec", 0}, {"msg", tooPoor}});
    person.seat = seat;
    bool isHisNow = !owner && !isDefault;
    if (isHisNow) owner = &person;
    tellSeat(person);
    if (isHisNow) say("du", {{"uid", ownerId()}});
    showSeats();
    satDown(person);
}

// Clubs do it in three ways, a foreign one in each of them.
void Table::tellSeat(Person& person) {
    int way = isForeign ? ++seatsTaken % 3 : 0;
    if (way == 1) return system(41, {{"r", id}, {"u", club::describe(person)}, {"ron", ownerId()}});
    if (way == 2) person.system(4, describeWithPeople());
    system(17, {{"u", person.id()}, {"r", id}, {"p", person.seat}, {"ron", ownerId()}},
           way == 2 ? &person : nullptr);
}

void Table::standUp(Person& person) {
    if (person.table != this || person.seat < 1) return;
    int left = person.seat;
    vacate(person);
    person.seat = -1;
    system(18, {{"u", person.id()}, {"r", id}, {"p", left}, {"ron", ownerId()}});
    afterLeaving(person);
    showSeats();
}

// The table of whoever leaves his seat goes to the next.
void Table::vacate(Person& person) {
    if (person.seat > 0) givesUp(person);
    if (std::exchange(person.brought, 0) > 0) showCoin(person);
    if (owner != &person) return;
    auto heirs = seated();
    std::erase(heirs, &person);
    owner = heirs.empty() ? nullptr : heirs[0];
}

void Table::afterLeaving(Person& person) {
    say("du", {{"uid", ownerId()}});
    stoodUp(person);
}

void Table::own(Person* person) {
    if (std::exchange(owner, person) == person) return;
    system(47, {{"r", id}, {"u", ownerId()}});
    say("du", {{"uid", ownerId()}});
    announce({"oid"}, "urd");
}

void Table::invite(Person& host, Person& guest, int seat) {
    if (!canPlay(guest)) return;
    Json invitation = setup;
    invitation.update({{"uid", host.id()},
                       {"nn", host.nick()},
                       {"c", host.account.coin},
                       {"ln", levelOf(host.id())},
                       {"emn", ""},
                       {"pos", seat},
                       {"ttp", seated().size()}});
    guest.host = this;
    guest.hostWaits = base::Loop::current().now() + invitationTime;
    guest.say("iv", invitation);
}

bool Table::isExpecting() const {
    return std::ranges::any_of(hall.lobby(group), [this](Person* each) {
        return each->host == this && each->hostWaits > base::Loop::current().now();
    });
}

void Table::welcome(Person& guest) {
    if (owner) invite(*owner, guest, freeSeat(1));
}

// --- What it is, and is played for.

Json Table::values() const {
    Json nicks = Json::array();
    for (Person* each : seated()) {
        nicks.push_back({{"uid", each->id()},
                         {"nn", each->nick()},
                         {"c", each->coin()},
                         {"lvn", each->id() % 60},
                         {"pos", each->seat}});
    }
    Json all = setup;
    all.update({{"rid", id},
                {"oid", ownerId()},
                {"arn", textWith(nicks)},
                {"btyp", group.roomType == 3 ? "1$1" : "2$2"},
                {"rti", group.roomType},
                {"MID", matchId},
                {"lb", isLocked ? 1 : 0},
                {"pass", password.empty() ? 0 : 1},
                {"bst", status},
                {"numView", people().size() - nicks.size()}});
    if (isForeign) {
        all.update({{"rn", "Bàn " + std::to_string(id)},
                    {"bty", 1},
                    {"bos", 0},
                    {"owc", owner ? owner->account.coin : 0},
                    {"ttp", nicks.size()},
                    {"cmp", hall.game.seats},
                    {"st", "12/24/2026 21:30"},
                    {"isGopGa", false}});
        if (nicks.empty()) all["arn"] = "";
    }
    return all;
}

Json Table::describe() const {
    auto players = seated().size();
    return {id,
            (isDefault ? "Default_" : "") + std::to_string(id),
            group.name,
            true,
            false,
            !password.empty(),
            players,
            hall.game.seats,
            variables(values()),
            people().size() - players,
            100,
            ownerId()};
}

Json Table::describeWithPeople() const {
    Json users = Json::array();
    for (Person* each : people()) users.push_back(club::describe(*each));
    return {{"r", describe()}, {"ul", users}};
}

void Table::announce(std::initializer_list<const char*> changed, const std::string& code, Json body) {
    Json all = values(), news = Json::object();
    for (const char* name : changed) news[name] = all[name];
    body["rid"] = id;
    Json update{{"r", id}, {"vl", variables(news)}};
    auto listeners = people();
    for (Person* each : hall.lobby(group)) {
        hasHabit("lists all boards when one has changed") ? hall.listBoards(*each)
                                                          : listeners.push_back(each);
    }
    for (Person* each : listeners) {
        each->system(11, update);
        each->say(code, body);
    }
}

// For the list in the lobby, in one message.
void Table::showSeats() {
    Json all = values(), news = Json::array();
    auto players = seated().size();
    news.push_back({{"a", 11}, {"r", id}, {"vl", variables({{"arn", all["arn"]}, {"oid", all["oid"]}})}});
    news.push_back({{"a", 42}, {"r", id}, {"uc", players}, {"sc", people().size() - players}});
    for (Person* each : hall.lobby(group)) {
        each->system(48, {{"ul", news}});
        each->say("urd", {{"rid", id}});
    }
}

void Table::setUp(const Json& wish) {
    Json wanted = wished(setup, wish);
    if (wanted == setup) return;
    setup = std::move(wanted);
    announce({"bc", "to", "rules", "isolo"}, "ubt", setup);
    say("umi", {{"rid", id}});
}

void Table::countMatch() {
    ++matchId;
    system(11, {{"r", id}, {"vl", variables({{"MID", matchId}})}});
    say("umi", {{"rid", id}});
}

void Table::lock(bool isOn) {
    isLocked = isOn;
    announce({"lb"}, "lb", {{"lb", isOn ? 1 : 0}});
}

void Table::setPassword(const std::string& text) {
    if (std::exchange(password, text) != text) announce({"pass"}, "cbps", {{"rd", text.empty() ? 0 : 1}});
}

void Table::setStatus(const std::string& text) {
    status = text;
    announce({"bst"}, "csb");
}

// --- To those at the table.

void Table::system(int command, const Json& body, const Person* except) {
    for (Person* each : people()) {
        if (each != except) each->system(command, body);
    }
}

void Table::say(const std::string& code, const Json& body, const Person* except) {
    for (Person* each : people()) {
        if (each != except) each->say(code, body);
    }
}

void Table::talk(const Person& person, const std::string& text) {
    say("sc", {{"cc", text}, {"suc", 1}, {"ns", person.nick()}, {"uid", -2}, {"uisr", person.id()}});
}

void Table::showCoin(const Person& person) {
    system(12, {{"u", person.id()}, {"r", id}, {"vl", variables({{"c", person.coin()}})}});
}

// --- Requests.

void Table::take(Person& person, const std::string& code, const Json& body) {
    bool isOwner = owner == &person;
    auto company = seated();
    std::erase_if(company, [](Person* each) { return each->isGuest; });
    if (code == "ch") {
        std::string text = base::text(body, "mess");
        talk(person, text);
        if (text == "cut") return person.line->cut();
        if (!company.empty()) talk(*company[0], text + "!");
    } else if (code == "ple") {
        Json shown{{"uid", person.id()}, {"v", base::member(body, "emn")}};
        say("ple", shown, &person);
        shown["uid"] = company.empty() ? person.id() : company[0]->id();
        if (!company.empty()) say("ple", shown);
    } else if (code == "buzz") {
        say("sbz",
            {{"cc", base::text(body, "mess")},
             {"suc", 1},
             {"ns", person.nick()},
             {"uid", -2},
             {"uisr", person.id()}},
            &person);
    } else if (code == "176") {
        if (isForeign) person.say("176", {{"uid", person.id()}, {"itbp", "chip.png"}});
    } else if (code == "glb") {
        // A foreign club answers in the same words, and says "lb" only when a lock changes.
        person.say(isForeign ? "glb" : "lb", {{"rid", id}, {"lb", isLocked ? 1 : 0}});
    } else if (code == "lb") {
        if (isOwner) lock(base::flag(body, "lb"));
    } else if (code == "pwb") {
        if (isOwner) setPassword(base::text(body, "pass"));
    } else if (code == "csb") {
        if (isOwner) setStatus(base::text(body, "bst"));
    } else if (code == "kam") {
        for (auto& each : isOwner ? base::listOf(body, "lui") : Json::array()) {
            Person* player = hall.find(base::readId(each).value_or(0));
            if (player && player != &person && !holds(*player)) standUp(*player);
        }
    } else {
        request(person, code, body);
    }
}

} // namespace club
