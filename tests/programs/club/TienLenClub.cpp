#include "club/TienLenClub.h"
#include "base/Loop.h"

namespace club {

using tienlen::Cards;
using tienlen::TLMNCommand;
using Keys = tienlen::TLMNJSONKeys;
using Rule = tienlen::TienLenMNRule;
using tienlen::offline::Server;
using State = Server::State;

namespace {

constexpr const char* placesCount = "1"; // the one rule that the dealer knows
constexpr double neededBets = 4;
constexpr base::Time arrivalPause = std::chrono::seconds(3), resultPause = std::chrono::seconds(10);

} // namespace

TienLenClub::TienLenClub()
    : Club({{2002, "Mai", 900000},
            {2003, "Cúc", 1250000},
            {2004, "Dũng", 640000},
            {2005, "Giang", 7700000},
            {2006, "Hà", 2100000}},
           {{"bc", 1000}, {"to", 20}, {"rules", placesCount}, {"isolo", false}}) {
    pause.count = 1;
    pause.call = {this, &TienLenClub::goOn};
}

bool TienLenClub::isPlaying() const {
    return dealer.state() != State::NOT_START && dealer.state() != State::FINISH;
}

// --- The guest's way.

void TienLenClub::welcome() {
    if (!isPlaying() && freeSeat() < 0) go(*seated().back());
    fillSeats(seats - 1);
    if (owner == 0) owner = seated()[0]->id;
    invite(*find(owner));
}

void TienLenClub::enterTable(int seat) {
    // Whoever comes to watch finds a match.
    if (seat < 1 && !isPlaying()) {
        fillSeats(seats);
        beginMatch();
    }
    Club::enterTable(seat);
    isPlaying() ? showMatch() : pause.restart(arrivalPause);
}

// A hand that waits at his seat is his again, unless he has given it up.
void TienLenClub::showMatch() {
    int seat = guest().seat;
    if (seat > 0 && !isOut && dealer.people[seat - 1].userId == guestId) dealer.playAs(seat);
    isInMatch() ? say("recodt", snapshot()) : say("gd", snapshot()["mt"]);
}

void TienLenClub::leaveTable() {
    giveUpSeat();
    pause.stop();
    // Without him the bots play only for what he has at stake.
    if (std::ranges::find(dealer.people, guestId, &Server::Person::userId) == dealer.people.end())
        dealer.cancelMatch();
    Club::leaveTable();
}

// What he has missed is in the table as it is now.
void TienLenClub::comeBack() {
    if (!guest().isAtTable) return;
    system(53, tableWithPeople());
    say("recodt", snapshot());
}

void TienLenClub::sit(Person& person, int seat) {
    Club::sit(person, seat);
    if (person.seat != seat) return;
    isPlaying() ? showMatch() : pause.restart(arrivalPause);
}

void TienLenClub::standUp(Person& person) {
    if (person.seat < 1) return;
    giveUpSeat();
    Club::standUp(person);
    say("du", {{"uid", ownerId()}});
    if (!isPlaying()) pause.restart(arrivalPause);
}

// The guest's cards are played on for him, and the table is somebody else's.
void TienLenClub::giveUpSeat() {
    if (isInMatch()) {
        isOut = true;
        dealer.playAs(0);
    }
    if (owner != 0) return;
    auto heirs = seated();
    std::erase(heirs, &guest());
    owner = heirs[0]->id;
    dealt = 0;
}

// --- Between two matches.

void TienLenClub::fillSeats(std::size_t count) {
    for (auto& each : people) {
        auto taken = seated().size();
        bool isCompany = each.password.empty() && each.id != gone;
        if (taken < count && isCompany) come(each, freeSeat(static_cast<int>(taken) + 2));
    }
}

void TienLenClub::give(Id newOwner) {
    owner = newOwner == guestId ? 0 : newOwner;
    dealt = 0;
    system(47, {{"r", table}, {"u", newOwner}});
    say("du", {{"uid", newOwner}});
}

void TienLenClub::goOn() {
    if (isPlaying() || !guest().isAtTable) return;
    fillSeats(seats);
    if (guest().seat < 1) return beginMatch();
    if (owner != 0) say("resg", setup); // and the guest agrees
}

// Only whoever owns the table has a say.
bool TienLenClub::accepts(const Json& wish) {
    if (owner != 0 || guest().seat < 1) return false;
    if (base::text(wish, "rules") == placesCount && !base::flag(wish, "isolo") &&
        base::number(wish, "bc") > 0)
        return true;
    say("err", {{"ec", 21}, {"msg", "Bàn này chỉ chơi bốn người, luật nhất nhì"}});
    return false;
}

void TienLenClub::start(const Json& wish) {
    if (isPlaying() || !accepts(wish)) return;
    pause.stop();
    fillSeats(seats);
    Club::start(wish);
}

void TienLenClub::plan(const Json& wish) {
    if (accepts(wish)) planned = wish;
}

void TienLenClub::afterMatch() {
    if (guest().seat > 0 && !isConnected()) return leaveTable();
    if (guest().coin < neededBets * base::number(setup, "bc")) standUp(guest());
    setUp(std::exchange(planned, Json::object()));
    farewell.restart();
    pause.restart(resultPause);
}

// When everybody has seen the result, whoever has dealt long enough goes, or makes room for a guest who
// watches.
void TienLenClub::partWays() {
    if (isPlaying() || !guest().isAtTable) return;
    Person* host = find(ownerId());
    if (guest().seat > 0 && owner != 0 && ++dealt == 2) {
        talk(*host, "Mình phải về rồi, giao bàn cho bạn nhé!");
        give(guestId);
        gone = host->id;
        go(*host);
    } else if (guest().seat < 1 && freeSeat() < 0) {
        Person& last = *seated().back();
        talk(last, "Mời bạn vào chơi!");
        if (&last == host) give(seated()[0]->id);
        go(last);
    }
}

// --- The match. Everybody's number in it is that of his seat.

void TienLenClub::beginMatch() {
    auto all = seated();
    if (isPlaying() || all.size() != seats) return;
    for (std::size_t i = 0; i < seats; ++i) dealer.people[i] = {all[i]->id, all[i]->coin, all[i]->nick};
    dealer.self = std::max(0, guest().seat);
    dealer.betCoin = base::number(setup, "bc");
    dealer.turnTime = std::chrono::seconds(base::integer(setup, "to") + 2); // for the deal, and the way here
    finishes.clear();
    isOut = false;
    dealer.aiStartGame();
}

void TienLenClub::play(const Json& move) {
    if (!isInMatch()) return;
    Cards cards = tienlen::readCards(base::member(move, Keys::CARDS));
    if (base::integer(move, Keys::COMMAND) != TLMNCommand::DOWN_CARD || isAllowed(cards)) {
        return dealer.handlePlayMoveRequest(dealer.self, move);
    }
    say("pm", {{Keys::COMMAND, TLMNCommand::DOWN_CARD},
               {Keys::LIST_CARD, Json::array()},
               {Keys::ERROR_MSG, "Bài không hợp lệ"}});
    say("pm", {{Keys::COMMAND, TLMNCommand::GET_LIST_CARD_ON_ERROR},
               {Keys::LIST_CARD, dealer.match()->player(dealer.self).cards}});
}

// Whether the guest may lay these down now. The dealer himself sees to whose cards they are.
bool TienLenClub::isAllowed(const Cards& cards) {
    auto& match = *dealer.match();
    if (match.activePlayer != dealer.self || Rule::getType(cards) == 0) return false;
    if (match.cardFirstPlay >= 0 && !Rule::isExistInThisArr(match.cardFirstPlay, cards)) return false;
    bool hasTaken = match.player(dealer.self).gotLuot;
    if (hasTaken && (Rule::getType(cards) != Rule::DOITHONG || cards.size() < 8)) return false;
    return dealer.state() != State::WAIT_DOWNORPASS || Rule::checkToDown(match.lastDownCards, cards);
}

void TienLenClub::playMove(const Json& message) {
    int command = base::integer(message, Keys::COMMAND);
    bool isTurn = command == TLMNCommand::RAND_CARD || command == TLMNCommand::NEXT_PLAYER ||
                  command == TLMNCommand::LAY_LUOT;
    if (isTurn) turnBegan = base::Loop::current().now();
    auto finish = [this](const Json& number, const Json& type, const Json& rank) {
        finishes.push_back({{Keys::PLAYER_NO, number}, {Keys::FINISH_TYPE, type}, {Keys::FINISH_RANK, rank}});
    };
    const Json &numbers = base::member(message, Keys::PLAYER_NO),
               &types = base::member(message, Keys::FINISH_TYPE),
               &ranks = base::member(message, Keys::FINISH_RANK);
    if (command == TLMNCommand::USER_FINISH) finish(numbers, types, ranks);
    if (command == TLMNCommand::LIST_USER_FINISH) {
        for (std::size_t i = 0; i < numbers.size(); ++i) finish(numbers[i], types[i], ranks[i]);
    }
    if (guest().isAtTable) say("pm", message);
}

void TienLenClub::showCoins(Id user, double coins) {
    Person& person = *find(user);
    if (std::exchange(person.coin, coins) == coins) return;
    if (guest().isAtTable) showCoin(person);
    if (!person.password.empty()) onCoins(user, coins);
}

void TienLenClub::showResult(const Json& rows, const std::string& moreInfo) {
    if (!guest().isAtTable) return;
    say("em", {{"suc", true}, {"rd", rows}, {"rmi", moreInfo}, {"du", ownerId()}});
    afterMatch();
}

std::string TienLenClub::playerName() const { return dealer.people[dealer.self - 1].name; }

// --- The match as it stands.

Json TienLenClub::players() {
    Json all = Json::array();
    for (auto& user : dealer.match()->users) {
        bool isGone = find(user.userId)->seat != user.playerNo || (isOut && user.userId == guestId);
        all.push_back({{Keys::UserID, user.userId},
                       {Keys::PLAYER_NO, user.playerNo},
                       {Keys::Position, user.playerNo},
                       {Keys::PLAYER_STATUS, isGone ? 1 : 0},
                       {Keys::NUM_CARD_REMAIN, user.cards.size()}});
        // Nobody sees another's hand.
        if (user.playerNo == dealer.self) all.back()[Keys::CARDS] = user.cards;
    }
    return all;
}

Json TienLenClub::snapshot() {
    bool isMine = owner == 0 && guest().seat > 0;
    if (!isPlaying()) return {{Keys::IS_PLAYER, false}, {Keys::DEALER, isMine}};
    auto& match = *dealer.match();
    bool opensRound = dealer.state() != State::WAIT_DOWNORPASS;
    std::string last;
    if (!opensRound) {
        for (int card : match.lastDownCards) last += (last.empty() ? "" : ",") + std::to_string(card);
    }
    auto left = dealer.turnTime - (base::Loop::current().now() - turnBegan);
    Json all = players();
    return {{Keys::IS_PLAYER, dealer.self > 0},
            {Keys::DEALER, false},
            {Keys::MATCH_DATA,
             {{Keys::CURRENT_PLAYER, match.activePlayer},
              {Keys::PLAYER_NO, match.previousPlayer},
              {Keys::LIST_CARD, last},
              {Keys::TimeOutRemain, left / std::chrono::milliseconds(1)},
              {Keys::IS_END_ROUND, opensRound},
              {Keys::IS_IN_ROUND, match.roundHelper.isInRound(dealer.self)},
              {Keys::UPDATE_PLAYER_INFO, all},
              {Keys::MATCH_DATA, all},
              {Keys::RESULT_DATA, finishes},
              {Keys::START_TIME, "0:0:0"}}}};
}

} // namespace club
