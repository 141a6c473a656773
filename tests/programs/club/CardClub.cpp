#include "club/CardClub.h"
#include "base/Loop.h"
#include "club/Foreign.h"
#include "club/Hall.h"
#include "club/Requests.h"
#include <iostream>

namespace club {

using namespace std::chrono_literals;

namespace {

constexpr base::Time arrivalPause = 3s;
constexpr Id failingMatch = 5;       // each fifth one
constexpr base::Time seatPause = 8s; // for somebody who looks on to take a free seat

} // namespace

std::string Dealer::startTime() const { return table.startTime(); }

bool Dealer::isMeant(const Person& person, int player, const Json& move) const {
    return table.isMeant(person, player, startTime(), move);
}

CardClub::CardClub(Hall& hall, Group& group, Id id, MakeDealer make)
    : Table(hall, group, id), makeDealer(std::move(make)) {}

Dealer& CardClub::dealer() {
    if (!ownDealer) ownDealer = makeDealer(*this);
    return *ownDealer;
}

// --- What a dealer gets.

void CardClub::tell(const std::function<Json(int)>& write) {
    for (Person* each : guests()) {
        Json message = write(numberOf(*each));
        if (!message.is_null()) each->say("pm", std::move(message));
    }
}

void CardClub::tell(const Json& message) { say("pm", message); }

void CardClub::tell(int number, const Json& message) {
    if (!isBot(number)) player(number).person->say("pm", message);
}

bool CardClub::isMeant(const Person& person, int number, const std::string& start, const Json& move) const {
    auto names = [&](const char* key, const Json& wanted) {
        const Json& named = base::member(move, key);
        return named.is_null() || named == wanted;
    };
    if (!isWholeMove(hall.game.id, move)) return false;
    bool isHis =
        names("uid", person.id()) && names("pn", number) && names("st", start) && names("mt", matchId);
    if (!isHis) std::cerr << "a move of somebody else, or in another match: " << move.dump() << "\n";
    return isHis;
}

void CardClub::showWatchers() {
    for (Person* each : guests()) {
        if (numberOf(*each) == 0) showMatch(*each, false);
    }
}

void CardClub::ask(std::vector<int> numbers, base::Time limit, base::Time deal) {
    asked = std::move(numbers);
    ++question;
    deadline = base::Loop::current().now() + limit + deal;
    clock.restart(limit + deal);
    thinking.restart(2s + deal);
}

base::Time CardClub::timeLeft() const {
    return std::max(base::Time(0), deadline - base::Loop::current().now());
}

base::Time CardClub::turnTime() const { return std::chrono::seconds(base::integer(setup, "to") + 2); }

// One after the other.
void CardClub::think() {
    auto bot = std::ranges::find_if(asked, [this](int number) { return isBot(number); });
    if (bot == asked.end()) return;
    if (!move(*bot, &Dealer::playFor)) thinking.restart();
}

void CardClub::runOut() {
    for (int number : std::vector(asked)) {
        if (isAsked(number) && move(number, &Dealer::timeIsUp)) return;
    }
}

// Whether the match has gone on with it.
bool CardClub::move(int number, void (Dealer::*way)(int)) {
    int before = question;
    auto goesOn = [&] { return !isPlaying() || question != before; };
    (dealer().*way)(number);
    if (!goesOn() && isAsked(number)) dealer().playPlainly(number);
    return goesOn();
}

std::vector<double> CardClub::affordable(const std::vector<double>& owed) const {
    std::vector<double> changes;
    double pot = 0, wanted = 0;
    for (int number = 1; double each : owed) {
        changes.push_back(each < 0 ? -std::min(-each, player(number).coins()) : 0);
        pot -= changes.back();
        wanted += std::max(0.0, each);
        ++number;
    }
    for (std::size_t i = 0; i < owed.size(); ++i) {
        if (owed[i] <= 0) continue;
        changes[i] = owed[i] == wanted ? pot : std::floor(pot / wanted * owed[i]);
        pot -= changes[i];
        wanted -= owed[i];
    }
    return changes;
}

void CardClub::pay(int number, double change) {
    if (change != 0) hall.pay(*player(number).person, change);
}

Json CardClub::tellResult(const Json& rows, const std::string& moreInfo) {
    asked.clear();
    clock.stop();
    thinking.stop();
    failing.stop();
    const Json result{{"suc", true}, {"rd", rows}, {"rmi", moreInfo}, {"du", ownerId()}};
    Json told = result;
    if (hasHabit("who deals next is told before the result")) {
        say("du", {{"uid", ownerId()}});
        told.erase("du");
    }
    say("em", told);
    return result;
}

void CardClub::close() {
    players.clear();
    hasPlayed = true;
    afterMatch();
}

// --- People.

int CardClub::numberOf(const Person& person) const {
    auto found = std::ranges::find_if(
        players, [&](const Player& each) { return each.person == &person && !each.hasLeft; });
    return found == players.end() ? 0 : static_cast<int>(found - players.begin()) + 1;
}

bool CardClub::isBot(int number) const { return !player(number).person->isGuest || player(number).hasLeft; }

bool CardClub::holds(const Person& person) const { return numberOf(person) > 0; }

Json CardClub::viewOf(const Person& person) const {
    if (!isPlaying()) return Json::object();
    int mine = numberOf(person);
    Json view = ownDealer->holding(std::max(mine, 1));
    // Who has gone has no clock any more.
    if (int number = base::integer(view, "turn"))
        view["turn"] = player(number).hasLeft ? 0 : player(number).id();
    if (mine == 0) {
        for (const char* own : {"cards", "stack"}) view.erase(own);
    }
    return view;
}

// There is a seat for him, unless a match is running with others at stake.
void CardClub::welcome(Person& guest) {
    bool isOurs =
        guests().empty() && std::ranges::none_of(players, [](auto& each) { return each.person->isGuest; });
    if (isPlaying() && isOurs) {
        end(Json::array(), "");
        ownDealer = nullptr;
    }
    if (!isPlaying()) fill(hall.game.usual - 1);
    makeRoom();
    auto hosts = company();
    Person& host = hosts.empty() ? *seated()[0] : owner && !owner->isGuest ? *owner : *hosts[0];
    invite(host, guest, freeSeat(1));
}

void CardClub::makeRoom() {
    if (!isPlaying() && freeSeat() < 0 && !company().empty()) leave(*company().back());
}

std::vector<Person*> CardClub::company() const {
    auto all = seated();
    std::erase_if(all, &Person::isGuest);
    return all;
}

void CardClub::entered(Person& person) {
    if (person.isGuest && person.seat < 1) {
        isPlaying() ? showMatch(person, false) : pause.restart(freeSeat() > 0 ? seatPause : 0s);
    } else {
        satDown(person);
    }
}

void CardClub::satDown(Person& person) {
    if (!person.isGuest) return;
    if (hall.game.hostDeals == 0 && owner && !owner->isGuest) own(&person);
    dealer().satDown(person);
    isPlaying() ? showMatch(person, false) : pause.restart(arrivalPause);
}

void CardClub::givesUp(Person& person) {
    unsure.erase(&person);
    leaver = numberOf(person);
    if (leaver > 0) players[static_cast<std::size_t>(leaver - 1)].hasLeft = true;
}

// His cards are played on for him.
void CardClub::stoodUp(Person& person) {
    if (int number = std::exchange(leaver, 0)) {
        if (isAsked(number)) thinking.restart();
        dealer().playerLeft(number);
    }
    if (person.isGuest && !isPlaying()) pause.restart(arrivalPause);
}

void CardClub::returned(Person& person) {
    showMatch(person, true);
    if (unsure.contains(&person)) person.say("resg", setup); // the question may be lost with his line
}

void CardClub::showMatch(Person& person, bool isReturn) {
    int number = numberOf(person);
    if (!isPlaying()) {
        if (isReturn) person.say("recodt", dealer().snapshotAtRest(owner == &person && person.seat > 0));
    } else if (isReturn || number > 0) {
        person.say("recodt", dealer().snapshot(number));
    } else if (Json match = dealer().viewerSnapshot(); !match.is_null()) {
        person.say("gd", std::move(match));
    }
}

void CardClub::request(Person& person, const std::string& code, const Json& body) {
    int number = numberOf(person);
    if (code == "g" && dealer().isMeant(person, number, body))
        number > 0 ? dealer().take(number, body) : dealer().takeAside(person, body);
    if (code == "cmp" && owner == &person) say("cmp", body); // how many may play
    if (code == "resg") answer(person, base::flag(body, "casm"));
    if (code == "asfnm" && accepts(person, body)) planned = body;
    if (code == "rsg" && accepts(person, body)) {
        bool isRefused = isPlaying() || (isForeign && ++starts == 2);
        if (isRefused) return refuseStart(person, "Ván trước chưa xong");
        pause.stop();
        setUp(body);
        prepare();
    }
}

// --- Between two matches.

// Whoever comes can pay.
void CardClub::fill(int count) {
    for (auto taken = static_cast<int>(seated().size()); taken < count && freeSeat() > 0; ++taken) {
        Person& person = hall.idle(group);
        double needed = 50 * bet();
        if (person.account.coin < needed) person.account.coin = needed;
        enter(person, freeSeat(taken + 2));
    }
}

void CardClub::goOn() {
    if (isPlaying() || guests().empty()) return;
    if (isExpecting() || dealer().isWaiting()) return pause.restart(1s);
    bool isGuests = owner && owner->isGuest && !(hall.game.goesOn && hasPlayed);
    fill(isGuests ? hall.game.usual - 1 : hall.game.usual); // he may have somebody to invite
    if (!isGuests) prepare();
}

// Everybody is asked whether he plays for this.
void CardClub::prepare() {
    unsure.clear();
    for (Person* each : guests()) {
        if (each->seat < 1) continue;
        if (!each->line) {
            isForeign ? standUp(*each) : hall.dismiss(*each);
        } else {
            unsure.insert(each);
        }
    }
    if (unsure.empty()) return begin();
    patience.restart();
    say("resg", setup);
}

void CardClub::answer(Person& person, bool agrees) {
    if (!unsure.contains(&person)) return;
    agrees ? void(unsure.erase(&person)) : standUp(person);
    if (unsure.empty()) begin();
}

void CardClub::begin() {
    patience.stop();
    pause.stop();
    if (isPlaying()) return;
    for (Person* each : std::exchange(unsure, {})) {
        if (!hasHabit("who says nothing plays")) standUp(*each);
    }
    fill(hall.game.fewest);
    for (Person* each : seated()) players.push_back({each, each->seat});
    countMatch();
    if (isForeign && matchId % failingMatch == 0) failing.restart();
    dealer().deal();
}

// A foreign club may lose a match, and all that was at stake in it stays with its players.
void CardClub::giveUp() {
    asked.clear();
    clock.stop();
    thinking.stop();
    say("em", {{"suc", false}, {"du", ownerId()}});
    ownDealer = nullptr;
    close();
}

// Only whoever owns the table has a say.
bool CardClub::accepts(Person& person, const Json& wish) {
    if (owner != &person || person.seat < 1) return false;
    std::string reason = refuse(wished(setup, wish));
    if (!reason.empty()) refuseStart(person, reason);
    return reason.empty();
}

void CardClub::refuseStart(Person& person, const std::string& reason) {
    person.say("err", {{"ec", hasHabit("refuses a start like anything else") ? 0 : 21}, {"msg", reason}});
}

void CardClub::afterMatch() {
    for (Person* each : seated()) {
        bool isPoor = each->account.coin < hall.game.neededBets * bet();
        if (!each->isHere()) {
            hall.waitFor(*each); // until the next match at the latest
        } else if (isPoor) {
            each->isGuest ? standUp(*each) : leave(*each);
        }
    }
    setUp(std::exchange(planned, Json::object()));
    if (owner) owner->say("ost", Json::object()); // perhaps he can't afford it any more
    farewell.restart();
    pause.restart(hall.game.rest);
}

// When everybody has seen the result, whoever has dealt long enough goes, or makes room for a guest who looks
// on.
void CardClub::partWays() {
    auto guestsHere = guests();
    if (isPlaying() || guestsHere.empty()) return;
    auto heir = std::ranges::find_if(guestsHere, [](Person* each) { return each->seat > 0; });
    if (heir != guestsHere.end() && owner && !owner->isGuest && ++dealt == hall.game.hostDeals) {
        dealt = 0;
        Person& host = *owner;
        talk(host, "Mình phải về rồi, giao bàn cho bạn nhé!");
        own(*heir);
        leave(host);
    } else if (std::ranges::any_of(guestsHere, [](Person* each) { return each->seat < 1; })) {
        if (freeSeat() < 0 && !company().empty()) talk(*company().back(), "Mời bạn vào chơi!");
        makeRoom();
    }
}

} // namespace club
