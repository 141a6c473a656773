#include "club/XiToDealer.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "club/Accent.h"
#include "club/Foreign.h"
#include "club/Person.h"
#include "games/betting/rules/BettingBoard.h"
#include "games/xito/rules/XiToProtocol.h"
#include "games/xito/rules/XiToRule.h"

namespace club {

using namespace std::chrono_literals;
using Action = betting::NextAction;
using Command = xito::XiToCommand;
using Keys = xito::XiToJSONKeys;
using Rule = xito::XiToRule;

namespace {

constexpr int lastRound = 4;

} // namespace

// --- A match.

void XiToDealer::deal() {
    shown.clear();
    isOver = false;
    begin(2);
    round = 1;
    turn = leader();
    table.tell([&](int receiver) -> Json {
        Json all = Json::array(), players = Json::array();
        for (int number = 1; number <= table.count(); ++number) {
            all.push_back(seenBy(receiver, number));
            players.push_back(record(number));
            for (const char* later : {"cfl", "pst", "plv"}) players.back().erase(later);
        }
        return {{"cmd", Command::RAND_CARD}, {"upi", players}, {"lc", all}, {"pgf", turn},
                {"st", startTime()},         {"rfp", turn}};
    });
    bets->begin(turn);
    table.ask({turn}, hasHabit("opens for him") ? 1s : 8s); // his program opens by itself
}

cards::Cards XiToDealer::seenBy(int receiver, int player) const {
    auto cards = handOf(player);
    if (receiver == player) return cards;
    if (cards.size() > 1 && !shown.contains(player)) cards[1] = cards::back;
    if (cards.size() > 4 && hidesLast()) cards[4] = cards::back;
    return cards;
}

int XiToDealer::leader() const {
    auto numbers = bets->playing();
    return *std::ranges::max_element(numbers, {}, [&](int number) {
        cards::Cards open = handOf(number);
        open.erase(open.begin() + 1);
        int kind = open.size() > 1 ? Rule::getGiaTriBai(open) : 0;
        return kind * 100 + *std::ranges::max_element(open);
    });
}

void XiToDealer::open() {
    double put = 0;
    int player = turn, next = bets->add(player, table.bet(), put);
    tellMove({player, Move::raise, put, next, Action::FOLLOW_OR_NOT, next ? bets->toCall(next) : 0});
    while (next && !hasHabit("waits for everybody to follow the opening bet")) {
        player = next;
        next = bets->add(player, 0, put);
        tellMove({player, Move::call, put, next, actionOf(next), next ? bets->toCall(next) : 0});
    }
    goOn(next);
}

void XiToDealer::take(int player, const Json& move) {
    int command = base::integer(move, Keys::COMMAND, -1);
    double amount = base::number(move, Keys::RAISING_COIN);
    if (std::isnan(amount)) amount = 0;
    if (command == Command::LAT_BAI_TAY) {
        shown.insert(player);
    } else if (command == Command::DON_TAY) {
        takeAside(*table.player(player).person, move);
    } else if (player != turn || !table.isAsked(player)) {
        return;
    } else if (!isOpened()) {
        if (command == Command::TO) open();
    } else if (refuses(player)) {
        return;
    } else if (command == Command::UP_BO) {
        answer(player, 0, true);
    } else if (command == Command::KHONG_TO && bets->toCall(player) > 0) {
        table.tell(player, {{"cmd", Command::ERROR_MESSAGE}, {"em", "Bạn phải theo hoặc bỏ bài"}});
    } else if (command == Command::KHONG_TO || command == Command::THEO_VA_KHONG_TO) {
        answer(player, 0);
    } else if (command == Command::TO || command == Command::THEO_VA_TO) {
        answer(player, amount);
    }
}

// Whoever comes back between two matches asks again, and hears what lies there.
void XiToDealer::takeAside(Person& person, const Json& move) {
    double before = stacks[person.id()];
    BettingDealer::takeAside(person, move);
    if (!bets && before > 0 && stacks[person.id()] == before)
        person.say("pm", {{"cmd", Command::DON_TAY}, {"uid", person.id()}, {"cdt", before}, {"crt", before}});
}

Json XiToDealer::write(const Answer& answer) const {
    Json message{{"pn", answer.player}, {"np", answer.next}, {"nac", answer.action}};
    switch (answer.move) {
    case Move::fold: message.update({{"cmd", Command::UP_BO}, {"ucc", answer.toCall}}); break;
    case Move::check: message.update({{"cmd", Command::KHONG_TO}, {"cfl", answer.toCall}}); break;
    case Move::call:
        message.update({{"cmd", Command::THEO}, {"ucc", answer.put}, {"ccn", answer.toCall}});
        break;
    case Move::raise:
        message.update({{"cmd", Command::TO}, {"rac", answer.put}, {"cfl", answer.toCall}});
        break;
    }
    return message;
}

void XiToDealer::roundOver() {
    isOver = round == lastRound || bets->playing().size() < 2;
    pause.count = 1;
    pause.call = {this, isOver ? &XiToDealer::finish : &XiToDealer::dealCard};
    pause.restart(1500ms);
}

void XiToDealer::dealCard() {
    ++round;
    for (int number : bets->playing()) giveCard(number);
    int first = leader();
    bool isAllIn = !bets->canBet();
    turn = bets->begin(first); // the leader may have nothing left to bet
    table.tell([&](int receiver) -> Json {
        Json fresh = Json::array();
        bool isHidden = round == lastRound && hidesLast();
        for (int number : bets->playing()) {
            if (!isHidden || number == receiver) fresh.push_back(seenBy(receiver, number).back());
        }
        return {{"cmd", Command::DEAL_NEXT_CARD},
                {"lc", fresh},
                {"rfp", turn ? turn : first},
                {"pgf", first},
                {"jouhc", isAllIn}};
    });
    turn ? table.ask({turn}, table.turnTime(), 2s) : endRound();
}

// --- Bots go by what they hold, and now and then by their mood.

void XiToDealer::playFor(int player) {
    if (table.player(player).hasLeft) return playerLeft(player);
    if (round == 1) return isOpened() ? answer(player, 0) : open();
    int kind = Rule::getGiaTriBai(handOf(player));
    int mood = base::Loop::current().random.between(0, 9);
    double bet = table.bet(), called = bets->toCall(player);
    bool isWeak = kind == Rule::MAU_THAU;
    if (called > 3 * bet && isWeak && mood < 8) return answer(player, 0, true);
    if (called > 0 && isWeak && mood < 3) return answer(player, 0, true);
    if (mood == 9 && kind >= Rule::THU) return answer(player, bets->player(player).stack);
    if (mood > 6 && !isWeak) return answer(player, bet * (mood - 6));
    answer(player, 0);
}

// --- The end.

void XiToDealer::finish() {
    auto wins = settle([&](int number) {
        auto hand = cards::sortedDown(handOf(number));
        double value = Rule::getGiaTriBai(hand);
        auto made = Rule::getCompoCardlist(hand, static_cast<int>(value));
        if (!made.empty()) value += *std::ranges::max_element(made) / 100.0;
        return value + hand.front() / 10000.0;
    });
    bool isShowDown = bets->playing().size() > 1;
    Json rows = Json::array(), opened{{"lc", Json::array()}, {"lpn", Json::array()}};
    std::string records;
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        bool hasFolded = bets->player(number).hasFolded;
        int type = player.hasLeft ? 11 : hasFolded ? 0 : isShowDown ? Rule::getGiaTriBai(handOf(number)) : 10;
        rows.push_back({player.id(), gainOf(number), 0, 0, 0, player.nick()});
        records += (records.empty() ? "" : "|") + std::to_string(player.id()) + "," + std::to_string(number) +
                   "," + base::numberText(stackOf(number)) + "," + std::to_string(type);
        if (!isShowDown || hasFolded) continue;
        for (std::size_t hidden : {1u, 4u}) {
            if (hidden == 4 && !hidesLast()) continue;
            opened["lc"].push_back(handOf(number)[hidden]);
            opened["lpn"].push_back(number);
        }
    }
    std::string reveal = isShowDown ? textWith(opened) : "{}";
    int best = wins.empty() ? bets->playing().front() : wins.front().player; // nobody may have bet yet
    Id winner = table.player(best).id();
    bets.reset();
    table.end(rows, records + "#" + std::to_string(winner) + "#" + reveal);
}

// --- The match as it stands.

Json XiToDealer::data(int receiver) const {
    if (!bets) return nullptr;
    Json players = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        players.push_back(record(number));
        players.back()["dc"] = seenBy(receiver, number);
    }
    return {{"mt", players}, {"st", startTime()}, {"gdt", potList(!turn)}};
}

Json XiToDealer::snapshotAtRest(bool) {
    Json rest{{"iem", false}};
    if (Json seated = seatedAtRest(); !seated.is_null())
        rest.update({{"md", Json::object()}, {"dau", {{"mt", seated}}}});
    return rest;
}

Json XiToDealer::snapshot(int player) {
    if (!bets || isOver) return {{"iem", true}}; // the result is about to come
    Json mine = Json::object();
    if (player) {
        mine = {{"dc", handOf(player)},
                {"cp", turn},
                {"nac", turn ? actionOf(turn) : Action::NO_ACTION},
                {"cfl", turn ? bets->toCall(turn) : 0},
                {"ia", !bets->player(player).hasFolded}};
    }
    return {{"iem", false}, {"md", mine}, {"dau", data(player)}};
}

} // namespace club
