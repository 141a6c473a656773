#include "club/LiengDealer.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "club/Accent.h"
#include "club/Foreign.h"
#include "club/Person.h"
#include "games/betting/rules/BettingBoard.h"
#include "games/lieng/rules/LiengProtocol.h"
#include "games/lieng/rules/MoreInfo.h"

namespace club {

using namespace std::chrono_literals;
using Action = betting::NextAction;
using Command = lieng::LiengCommand;
using Hand = lieng::MoreInfo;
using Rules = lieng::LiengRules;

LiengDealer::Worth LiengDealer::worthOf(const cards::Cards& hand) {
    std::vector<int> ranks;
    int points = 0;
    bool isOneSuit = true, areFaces = true;
    for (int card : hand) {
        int rank = Rules::getCardValue(card);
        ranks.push_back(rank);
        points += std::min(rank, 10);
        isOneSuit &= Rules::getCardStyle(card) == Rules::getCardStyle(hand[0]);
        areFaces &= rank > 10;
    }
    std::ranges::sort(ranks);
    bool isTriple = ranks.front() == ranks.back(), isQueenKingAce = ranks == std::vector{1, 12, 13};
    bool isStraight = isQueenKingAce || (ranks[0] + 1 == ranks[1] && ranks[1] + 1 == ranks[2]);
    int type = isTriple     ? Hand::SAP
               : isStraight ? (isOneSuit ? Hand::LIENG_DONG_CHAT : Hand::LIENG)
               : areFaces   ? Hand::ANH
                            : Hand::NUT;
    points = type == Hand::NUT ? points % 10 : 0;
    return {type, points, type * 1000 + points * 100 + *std::ranges::max_element(hand)};
}

// --- Coins on the table.

void LiengDealer::satDown(Person& person) {
    BettingDealer::satDown(person);
    undecided[person.id()] = base::Loop::current().now() + 12s;
}

bool LiengDealer::isWaiting() const {
    return std::ranges::any_of(undecided, [this](auto& each) {
        return !stacks.contains(each.first) && base::Loop::current().now() < each.second;
    });
}

// --- A match.

void LiengDealer::deal() {
    shown.clear();
    isDealt = isOver = false;
    begin(3);
    dealer = dealer % table.count() + 1;
    bets->ante(table.bet());
    turn = bets->begin(dealer % table.count() + 1);
    Json players = Json::array();
    for (int number = 1; number <= table.count(); ++number) players.push_back(record(number));
    table.tell({{"cmd", Command::START_GAME}, {"dp", dealer}, {"upi", players}, {"c", table.bet()}});
    if (!hasHabit("deals a moment after it has named the players")) return dealCards();
    pause.count = 1;
    pause.call = {this, &LiengDealer::dealCards};
    pause.restart(2s);
}

void LiengDealer::dealCards() {
    isDealt = true;
    table.tell([&](int receiver) -> Json {
        Json hands = Json::array();
        for (int number = 1; number <= table.count(); ++number)
            hands.push_back(number == receiver ? Json(handOf(number)) : Json::array());
        Worth mine = receiver ? worthOf(handOf(receiver)) : Worth{};
        return {{"cmd", Command::RAND_CARD},
                {"dto", 5},
                {"lc", hands},
                {"fprc", dealer % table.count() + 1},
                {"cp", turn},
                {"stm", 1},
                {"st", startTime()},
                {"abc", table.bet()},
                {"ty", mine.type},
                {"p", mine.points},
                {"nac", actionOf(turn)}};
    });
    turn ? table.ask({turn}, table.turnTime(), 4s) : endRound(); // with the ante
}

void LiengDealer::take(int player, const Json& move) {
    int command = base::integer(move, "cmd", -1);
    double amount = base::number(move, "rac");
    if (std::isnan(amount)) amount = 0;
    if (command == Command::LAT_TAY) {
        shown.insert(player);
    } else if (command == Command::DON_TAY) {
        late.emplace_back(table.player(player).person, base::number(move, "dtc"));
    } else if (player != turn || !table.isAsked(player)) {
        return;
    } else if (refuses(player)) {
        return;
    } else if (command == Command::UP_BO) {
        answer(player, 0, true);
    } else if (command == Command::THEO_VA_KHONG_TO ||
               (command == Command::KHONG_TO && !bets->toCall(player))) {
        answer(player, 0);
    } else if (command == Command::TO || command == Command::THEO_VA_TO) {
        answer(player, amount - bets->toCall(player));
    }
}

Json LiengDealer::write(const Answer& answer) const {
    Json message{{"pn", answer.player}, {"np", answer.next}, {"nac", answer.action}};
    switch (answer.move) {
    case Move::fold: message.update({{"cmd", Command::UP_BO}, {"cc", answer.toCall}}); break;
    case Move::check: message.update({{"cmd", Command::KHONG_TO}, {"cfl", answer.toCall}}); break;
    case Move::call:
        message.update({{"cmd", Command::THEO}, {"cc", answer.put}, {"ccn", answer.toCall}, {"ri", 1}});
        break;
    case Move::raise:
        message.update({{"cmd", Command::TO}, {"rac", answer.put}, {"cfl", answer.toCall}, {"rob", 1}});
        break;
    }
    return message;
}

void LiengDealer::playFor(int player) {
    if (table.player(player).hasLeft) return playerLeft(player);
    Worth mine = worthOf(handOf(player));
    int mood = base::Loop::current().random.between(0, 9);
    double bet = table.bet(), called = bets->toCall(player);
    bool isStrong = mine.type > Hand::NUT, isWeak = !isStrong && mine.points < 5;
    if (called > 0 && isWeak && mood < (called > 2 * bet ? 8 : 4)) return answer(player, 0, true);
    if (isStrong && mood == 9) return answer(player, bets->player(player).stack);
    if (!isWeak && mood > 6) return answer(player, bet * (mood - 6));
    answer(player, 0);
}

// --- The end.

void LiengDealer::roundOver() {
    isOver = true;
    pause.count = 1;
    pause.call = {this, &LiengDealer::finish};
    pause.restart(1500ms);
}

void LiengDealer::finish() {
    auto wins = settle([&](int number) { return worthOf(handOf(number)).rank; });
    bool haveAllFolded = bets->playing().size() < 2;
    std::vector<std::string> open, owners, records, winners, payments;
    Json rows = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        Worth worth = worthOf(handOf(number));
        bool hasFolded = bets->player(number).hasFolded;
        // Nobody else is told what wasn't shown.
        bool isOpen = !hasFolded && (!haveAllFolded || shown.contains(number));
        std::vector<std::string> hand;
        for (int card : isOpen ? handOf(number) : cards::Cards()) {
            hand.push_back(std::to_string(card));
            owners.push_back(std::to_string(number));
        }
        open.insert(open.end(), hand.begin(), hand.end());
        int type = player.hasLeft ? Hand::THOAT
                   : hasFolded    ? Hand::UP_BAI
                   : isOpen       ? worth.type
                                  : Hand::KO_KET_QUA;
        std::string id = std::to_string(player.id());
        records.push_back(id + "," + std::to_string(number) + "," + base::numberText(stackOf(number)) + "," +
                          std::to_string(type) + "," + base::join(hand, "^") + "," +
                          std::to_string(type == Hand::NUT ? worth.points : -1));
        rows.push_back(id + "," + base::numberText(gainOf(number)) + ",0,0,0," + player.nick());
        Json won = Json::array();
        for (auto& each : wins) {
            if (each.player == number) won.push_back({{"gci", each.pot}, {"c", each.amount}});
        }
        if (won.empty()) continue;
        winners.push_back(id);
        payments.push_back(textWith({{"pn", number}, {"dgw", won}}));
    }
    Json hands{{"cmd", Command::OPEN_CARD_FAKE},
               {"lc", base::join(open, ",")},
               {"lpn", base::join(owners, ",")},
               {"ubh", haveAllFolded},
               {"lt", !shown.empty()}};
    bool comeLater = hasHabit("opens hands after the result");
    if (!comeLater) table.tell(hands);
    std::string more = base::join(records, "|") + "#" + base::join(winners, ",") + "#" +
                       std::to_string(dealer) + "#$" + base::join(payments, "|");
    lastResult = {{"rd", rows}, {"rmi", more}};
    bets.reset();
    table.end(rows, more);
    if (comeLater) table.tell(hands);
    for (auto& [person, amount] : std::exchange(late, {})) topUp(*person, amount);
}

// --- The match as it stands.

Json LiengDealer::match(int receiver) const {
    auto left = std::min(table.timeLeft(), table.turnTime()); // his clock begins after the deal
    Json players = Json::array();
    for (int number = 1; number <= table.count(); ++number) players.push_back(record(number));
    Json all{{"upi", players},
             {"gdt", potList(!turn)},
             {"dc", isDealt},
             {"dp", table.player(dealer).id()},
             {"st", startTime()},
             {"nac", turn && isDealt ? actionOf(turn) : Action::NO_ACTION},
             {"cp", turn},
             {"cfl", turn ? bets->toCall(turn) : 0},
             {"tr", std::chrono::duration_cast<std::chrono::milliseconds>(left).count()}};
    if (!receiver || !isDealt) return all;
    Worth mine = worthOf(handOf(receiver));
    all.update(
        {{"lc", handOf(receiver)}, {"ty", mine.type}, {"p", mine.points}, {"lt", shown.contains(receiver)}});
    return all;
}

Json LiengDealer::snapshot(int player) {
    if (!bets) return snapshotAtRest(false);
    return {{"isp", player > 0}, {"dp", false}, {"mt", match(player)}};
}

Json LiengDealer::snapshotAtRest(bool mayDeal) {
    Json rest{{"isp", false}, {"dp", mayDeal}};
    if (!lastResult.is_null()) rest["DataResult"] = lastResult;
    if (Json seated = seatedAtRest(); !seated.is_null()) rest["mt"] = {{"upi", seated}};
    return rest;
}

} // namespace club
