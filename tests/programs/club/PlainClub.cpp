#include "club/PlainClub.h"
#include "base/Json.h"
#include "base/Loop.h"

namespace club {

namespace {

constexpr int seats = 4;
enum Company : PlainClub::Id { Mai = 2002, Cuc, Dung, Giang };

Json variables(const Json& values) {
    Json list = Json::array();
    for (auto& [name, value] : values.items()) list.push_back({name, value.is_string() ? 5 : 3, value});
    return list;
}

} // namespace

PlainClub::PlainClub()
    : people{{Mai, "Mai", 90000}, {Cuc, "Cúc", 1250000}, {Dung, "Dũng", 34000}, {Giang, "Giang", 7700000}} {
    server.onMessage = [this](const Message& message) { take(message); };
}

void PlainClub::take(const Message& message) {
    if (message.controllerId == 0) return takeSystem(message.requestId, message.content);
    std::string code = base::text(message.content, "c");
    if (code != "ping") heard.push_back(code);
    if (guestId) takeRequest(code, base::member(message.content, "p"));
}

void PlainClub::takeSystem(int command, const Json& body) {
    if (command == 49) return handShake(body);
    if (command == 1) return login(body);
    if (!guestId) return;
    if (command == 50) enterLobby();
    if (command == 18) standUp(guest());
}

void PlainClub::takeRequest(const std::string& code, const Json& body) {
    if (code == "cfi") return answerInvitation(body);
    if (code == "jr") return guest().isAtTable ? sit(guest(), base::integer(body, "pos")) : enterTable(-1);
    if (code == "rsg") return start(body);
    if (code == "resg" && base::flag(body, "casm")) return beginMatch();
    if (code == "umb") return say("umb", {{"mxi", 0}, {"mmi", 0}});
    if (code == "glb" || code == "lb") return say("lb", {{"rid", table}, {"lb", base::integer(body, "lb")}});
    if (code == "csb") {
        system(11, {{"r", table}, {"vl", variables({{"bst", body["bst"]}})}});
        return say("csb", {{"rid", table}});
    }
    if (code == "ch") {
        std::string text = base::text(body, "mess");
        talk(guest(), text);
        return text == "cut" ? cut() : talk(*find(Mai), text + "!");
    }
    if (code == "ple") return say("ple", {{"uid", Mai}, {"v", body["emn"]}});
    if (code == "gauil") {
        Json rows = Json::array();
        for (auto& each : people) {
            if (!each.isAtTable) rows.push_back({each.id, each.nick, "", each.coin});
        }
        return say("gauil", {{"uifl", rows}});
    }
    if (code == "iv") {
        Person* invited = find(base::readId(base::member(body, "uid")).value_or(0));
        if (!invited || invited->isAtTable) return;
        if (invited->id == Giang) return say("cfi", {{"cft", false}, {"nn", invited->nick}});
        come(*invited, freeSeat(base::integer(body, "pos")));
    }
}

// --- The way in.

void PlainClub::handShake(const Json& body) {
    std::string token = "session" + std::to_string(sessions);
    if (!body.contains("rt")) return system(49, {{"st", token}});
    bool resumed = guestId && body["rt"] == token;
    system(49, {{"rs", resumed}, {"st", token}});
}

void PlainClub::login(const Json& body) {
    Person* found = find(base::readId(base::member(body, "un")).value_or(0));
    if (!found || found->password.empty() || body["pw"] != found->password)
        return system(1, {{"ec", 1}, {"ep", 1}});
    guestId = found->id;
    ++sessions;
    system(1, {{"id", guestId}, {"un", body["un"]}, {"zn", body["zn"]}, {"ep", 0}});
    say("lgi", {{"lgd", Json::array({Json::array({1, "A"})})}});
    system(15, {{"rl", Json::array({describeTable()})}});
    enterLobby();
    invite();
}

void PlainClub::enterLobby() {
    match.stop();
    living.stop();
    guest().isAtTable = false;
    guest().seat = -1;
    Json users = Json::array();
    for (auto& each : people) {
        if (!each.isAtTable) users.push_back(describe(each));
    }
    system(4, {{"r", {lobby, "lobby", "A", false, false, false, 0, 0, Json::array()}}, {"ul", users}});
}

void PlainClub::invite() {
    Person& host = *find(Mai);
    host.isAtTable = true;
    host.seat = 2;
    Json invitation = setup;
    invitation.update({{"uid", host.id}, {"nn", host.nick}, {"pos", 1}, {"ttp", 1}});
    say("iv", invitation);
}

// Who declines may still watch.
void PlainClub::answerInvitation(const Json& body) {
    if (!guest().isAtTable) enterTable(base::flag(body, "cft") ? freeSeat(base::integer(body, "pos")) : -1);
}

void PlainClub::enterTable(int seat) {
    guest().isAtTable = true;
    guest().seat = seat;
    Json users = Json::array();
    for (auto& each : people) {
        if (each.isAtTable) users.push_back(describe(each));
    }
    system(4, {{"r", describeTable()}, {"ul", users}});
    say("ump", {{"map", seats}, {"mip", 2}});
    say("du", {{"uid", guestId}});
    moment = 0;
    living.restart();
}

// --- Seats.

void PlainClub::sit(Person& person, int seat) {
    if (person.seat > 0 || freeSeat(seat) != seat) return;
    person.seat = seat;
    system(17, {{"u", person.id}, {"r", table}, {"p", seat}, {"ron", guestId}});
}

void PlainClub::standUp(Person& person) {
    if (person.seat < 1) return;
    int left = std::exchange(person.seat, -1);
    system(18, {{"u", person.id}, {"r", table}, {"p", left}, {"ron", guestId}});
}

void PlainClub::come(Person& person, int seat) {
    if (person.isAtTable || seat < 1) return;
    person.isAtTable = true;
    person.seat = seat;
    system(41, {{"r", table}, {"u", describe(person)}, {"ron", guestId}});
}

void PlainClub::go(Person& person) {
    if (!person.isAtTable) return;
    system(45, {{"r", table}, {"u", describe(person)}, {"ron", guestId}});
    person.isAtTable = false;
    person.seat = -1;
}

void PlainClub::talk(const Person& person, const std::string& text) {
    say("sc", {{"cc", text}, {"suc", 1}, {"ns", person.nick}, {"uid", -2}, {"uisr", person.id}});
}

void PlainClub::live() {
    if (match.isRunning()) return;
    switch (moment++ % 6) {
    case 0: return talk(*find(Mai), "Chào bạn!");
    case 1: return come(*find(Cuc), freeSeat());
    case 2: return say("ple", {{"uid", Cuc}, {"v", "3.swf"}});
    case 3: return come(*find(Dung), freeSeat());
    case 4: return talk(*find(Dung), "Mình phải đi rồi");
    case 5: return go(*find(Dung));
    }
}

// --- A match.

void PlainClub::start(const Json& body) {
    for (auto& [name, value] : setup.items()) {
        if (body.contains(name)) value = body[name];
    }
    system(11, {{"r", table}, {"vl", variables(setup)}});
    say("ubt", setup);
    if (seated().size() < 2) return say("err", {{"ec", 21}, {"msg", "Chưa đủ người chơi"}});
    say("resg", setup);
}

void PlainClub::beginMatch() {
    Json players = Json::array();
    for (auto each : seated()) players.push_back(each->id);
    say("pm", {{"cmd", "start"}, {"pl", players}, {"to", 6}});
    match.restart();
}

// The first seat wins the bet of each other one.
void PlainClub::endMatch() {
    auto players = seated();
    Json rows = Json::array();
    double bet = base::number(setup, "bc");
    for (auto each : players) {
        double gain = each == players[0] ? bet * static_cast<double>(players.size() - 1) : -bet;
        each->coin += gain;
        rows.push_back({each->id, gain});
    }
    say("em", {{"suc", true}, {"rd", rows}, {"rmi", ""}, {"du", guestId}});
    for (auto each : players) {
        system(12, {{"u", each->id}, {"r", table}, {"vl", variables({{"c", each->coin}})}});
    }
}

// --- What it knows.

PlainClub::Person* PlainClub::find(Id id) {
    auto found = std::ranges::find(people, id, &Person::id);
    return found == people.end() ? nullptr : &*found;
}

std::vector<PlainClub::Person*> PlainClub::seated() {
    std::vector<Person*> all;
    for (auto& each : people) {
        if (each.seat > 0) all.push_back(&each);
    }
    std::ranges::sort(all, {}, &Person::seat);
    return all;
}

// The wanted one when it is free, else the first; -1 when all are taken.
int PlainClub::freeSeat(int wanted) {
    auto isFree = [this](int seat) {
        return seat >= 1 && seat <= seats && std::ranges::find(people, seat, &Person::seat) == people.end();
    };
    if (isFree(wanted)) return wanted;
    for (int seat = 1; seat <= seats; ++seat) {
        if (isFree(seat)) return seat;
    }
    return -1;
}

Json PlainClub::describe(const Person& person) const {
    return {
        person.id, std::to_string(person.id), 0, person.seat,
        variables({{"nn", person.nick}, {"c", person.coin}, {"lvn", person.id % 60}, {"gd", 1}, {"bt", 4}})};
}

Json PlainClub::describeTable() {
    Json values = setup;
    values.update({{"btyp", "1$1"}, {"rti", 1}, {"MID", 4711}});
    return {table, "5", "A", true, false, false, seated().size(), seats, variables(values), 0, 100, guestId};
}

} // namespace club
