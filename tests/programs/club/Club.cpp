#include "club/Club.h"

namespace club {

namespace {

Json variables(const Json& values) {
    Json list = Json::array();
    for (auto& [name, value] : values.items()) list.push_back({name, value.is_string() ? 5 : 3, value});
    return list;
}

} // namespace

Club::Club(std::vector<Person> company, Json setup) : people(std::move(company)), setup(std::move(setup)) {
    server.onMessage = [this](const Message& message) { take(message); };
}

void Club::take(const Message& message) {
    if (message.controllerId == 0) return takeSystem(message.requestId, message.content);
    std::string code = base::text(message.content, "c");
    if (code != "ping") heard.push_back(code);
    if (guestId) takeRequest(code, base::member(message.content, "p"));
}

void Club::takeSystem(int command, const Json& body) {
    if (command == 49) return handShake(body);
    if (command == 1) return login(body);
    if (!guestId) return;
    if (command == 50) enterLobby();
    if (command == 18) standUp(guest());
}

void Club::takeRequest(const std::string& code, const Json& body) {
    if (code == "g") return play(body);
    if (code == "cfi") return answerInvitation(body);
    if (code == "jr") return guest().isAtTable ? sit(guest(), base::integer(body, "pos")) : enterTable(-1);
    if (code == "rsg") return start(body);
    if (code == "asfnm") return plan(body);
    if (code == "resg") return base::flag(body, "casm") ? beginMatch() : standUp(guest());
    if (code == "umb") return say("umb", {{"mxi", 0}, {"mmi", 0}});
    if (code == "glb" || code == "lb") return say("lb", {{"rid", table}, {"lb", base::integer(body, "lb")}});
    if (code == "csb") {
        system(11, {{"r", table}, {"vl", variables({{"bst", base::member(body, "bst")}})}});
        return say("csb", {{"rid", table}});
    }
    if (code == "ch") {
        std::string text = base::text(body, "mess");
        talk(guest(), text);
        if (text == "cut") return cut();
        auto company = seated();
        std::erase(company, &guest());
        return company.empty() ? void() : talk(*company[0], text + "!");
    }
    if (code == "ple") {
        auto company = seated();
        std::erase(company, &guest());
        return company.empty() ? void()
                               : say("ple", {{"uid", company[0]->id}, {"v", base::member(body, "emn")}});
    }
    if (code == "gauil") {
        Json rows = Json::array();
        for (auto& each : people) {
            if (!each.isAtTable) rows.push_back({each.id, each.nick, "", each.coin});
        }
        return say("gauil", {{"uifl", rows}});
    }
    if (code == "iv") return inviteForGuest(body);
}

// --- The way in.

void Club::handShake(const Json& body) {
    std::string token = "session" + std::to_string(sessions);
    if (!body.contains("rt")) return system(49, {{"st", token}});
    bool resumed = guestId && body["rt"] == token;
    system(49, {{"rs", resumed}, {"st", token}});
    if (resumed) comeBack();
}

void Club::login(const Json& body) {
    Person* found = find(base::readId(base::member(body, "un")).value_or(0));
    if (!found || found->password.empty() || body["pw"] != found->password)
        return system(1, {{"ec", 1}, {"ep", 1}});
    if (guestId && guestId != found->id && guest().isAtTable) leaveTable();
    guestId = found->id;
    ++sessions;
    system(1, {{"id", guestId}, {"un", body["un"]}, {"zn", body["zn"]}, {"ep", 0}});
    say("lgi", {{"lgd", Json::array({Json::array({1, "A"})})}});
    system(15, {{"rl", Json::array({describeTable()})}});
    if (isInMatch()) return enterTable(guest().seat); // it has gone on without him
    enterLobby();
    welcome();
}

void Club::enterLobby() {
    if (guest().isAtTable) leaveTable();
    Json users = Json::array();
    for (auto& each : people) {
        if (!each.isAtTable) users.push_back(describe(each));
    }
    system(4, {{"r", {lobby, "lobby", "A", false, false, false, 0, 0, Json::array()}}, {"ul", users}});
}

void Club::leaveTable() {
    if (!isConnected()) ++sessions; // what he had on his screen is over
    guest().isAtTable = false;
    guest().seat = -1;
}

void Club::invite(const Person& host) {
    Json invitation = setup;
    invitation.update({{"uid", host.id}, {"nn", host.nick}, {"pos", freeSeat(1)}, {"ttp", seated().size()}});
    say("iv", invitation);
}

// Who declines may still watch.
void Club::answerInvitation(const Json& body) {
    if (!guest().isAtTable) enterTable(base::flag(body, "cft") ? freeSeat(base::integer(body, "pos")) : -1);
}

void Club::enterTable(int seat) {
    guest().isAtTable = true;
    guest().seat = seat;
    system(4, tableWithPeople());
    say("ump", {{"map", seats}, {"mip", 2}});
    say("du", {{"uid", ownerId()}});
    showSettings();
}

// --- Seats.

void Club::sit(Person& person, int seat) {
    if (person.seat > 0 || seat < 1 || freeSeat(seat) != seat) return;
    person.seat = seat;
    system(17, {{"u", person.id}, {"r", table}, {"p", seat}, {"ron", ownerId()}});
}

void Club::standUp(Person& person) {
    if (person.seat < 1) return;
    int left = std::exchange(person.seat, -1);
    system(18, {{"u", person.id}, {"r", table}, {"p", left}, {"ron", ownerId()}});
}

void Club::come(Person& person, int seat) {
    if (person.isAtTable || seat < 1) return;
    person.isAtTable = true;
    person.seat = seat;
    if (guest().isAtTable) system(41, {{"r", table}, {"u", describe(person)}, {"ron", ownerId()}});
}

void Club::go(Person& person) {
    if (!person.isAtTable) return;
    if (guest().isAtTable) system(45, {{"r", table}, {"u", describe(person)}, {"ron", ownerId()}});
    person.isAtTable = false;
    person.seat = -1;
}

void Club::talk(const Person& person, const std::string& text) {
    say("sc", {{"cc", text}, {"suc", 1}, {"ns", person.nick}, {"uid", -2}, {"uisr", person.id}});
}

// Giang has no time.
void Club::inviteForGuest(const Json& body) {
    Person* invited = find(base::readId(base::member(body, "uid")).value_or(0));
    if (!invited || invited->isAtTable) return;
    if (invited->nick == "Giang") return say("cfi", {{"cft", false}, {"nn", invited->nick}});
    come(*invited, freeSeat(base::integer(body, "pos")));
}

// --- What is played for.

void Club::setUp(const Json& wish) {
    Json before = setup;
    for (auto& [name, value] : setup.items()) {
        if (wish.contains(name)) value = wish[name];
    }
    if (setup == before) return;
    system(11, {{"r", table}, {"vl", variables(setup)}});
    say("ubt", setup);
    showSettings();
}

// Whoever sits there reads them anew.
void Club::showSettings() { say("umi", {{"rid", table}}); }

void Club::start(const Json& wish) {
    setUp(wish);
    if (seated().size() < 2) return say("err", {{"ec", 21}, {"msg", "Chưa đủ người chơi"}});
    say("resg", setup);
}

void Club::showCoin(const Person& person) {
    system(12, {{"u", person.id}, {"r", table}, {"vl", variables({{"c", person.coin}})}});
}

// --- What it knows.

Club::Person* Club::find(Id id) {
    auto found = std::ranges::find(people, id, &Person::id);
    return found == people.end() ? nullptr : &*found;
}

std::vector<Club::Person*> Club::seated() {
    std::vector<Person*> all;
    for (auto& each : people) {
        if (each.seat > 0) all.push_back(&each);
    }
    std::ranges::sort(all, {}, &Person::seat);
    return all;
}

// The wanted one when it is free, else the first; -1 when all are taken.
int Club::freeSeat(int wanted) {
    auto isFree = [this](int seat) {
        return seat >= 1 && seat <= seats && std::ranges::find(people, seat, &Person::seat) == people.end();
    };
    if (isFree(wanted)) return wanted;
    for (int seat = 1; seat <= seats; ++seat) {
        if (isFree(seat)) return seat;
    }
    return -1;
}

Json Club::describe(const Person& person) const {
    return {
        person.id, std::to_string(person.id), 0, person.seat,
        variables({{"nn", person.nick}, {"c", person.coin}, {"lvn", person.id % 60}, {"gd", 1}, {"bt", 4}})};
}

Json Club::describeTable() {
    Json values = setup;
    values.update({{"btyp", "1$1"}, {"rti", 1}, {"MID", 4711}});
    return {table, "5", "A",      true, false, false, seated().size(), seats, variables(values),
            0,     100, ownerId()};
}

Json Club::tableWithPeople() {
    Json users = Json::array();
    for (auto& each : people) {
        if (each.isAtTable) users.push_back(describe(each));
    }
    return {{"r", describeTable()}, {"ul", users}};
}

} // namespace club
