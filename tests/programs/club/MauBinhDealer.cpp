#include "club/MauBinhDealer.h"
#include "base/Text.h"
#include "club/Foreign.h"
#include "club/MauBinhHints.h"
#include "games/maubinh/rules/BXXProtocol.h"

namespace club {

using namespace std::chrono_literals;
using Command = maubinh::BXXCommand;
using Keys = maubinh::BXXJSONKeys;
using Rule = maubinh::XapXamRule;

namespace {

constexpr std::size_t handSize = 13;
constexpr base::Time timeToTakeBack = 3s; // when all are ready
constexpr base::Time timeToDeal = 4s;     // of which a foreign club takes account

Json record(base::Id user, int number, int seat, bool hasLeft) {
    return {{Keys::USER_ID, user},
            {Keys::PLAYER_NO, number},
            {Keys::POSITION, seat},
            {Keys::PLAYER_STATUS, hasLeft ? 2 : 0}};
}

} // namespace

// --- The deal.

void MauBinhDealer::deal() {
    auto& random = base::Loop::current().random;
    auto deck = cards::shuffledDeck(random);
    auto count = static_cast<std::size_t>(table.count());
    hands.assign(count, {});
    seats.assign(count, {});
    shown = result = nullptr;
    for (std::size_t i = 0; i < count; ++i) {
        auto from = deck.begin() + static_cast<long>(i * handSize);
        Cards cards(from, from + handSize);
        hands[i] = {.dealt = cards, .cards = cards};
        seats[i].isMauBinh = Rule::checkMauBinhType(cards);
        int chance = random.below(24);
        if (seats[i].isMauBinh == 0 && !table.player(static_cast<int>(i) + 1).person->isGuest)
            hands[i].way = chance < 4 ? doubtful : chance < 7 ? late : chance == 7 ? leaving : quick;
    }
    table.tell([&](int receiver) -> Json {
        Json message{{Keys::COMMAND, Command::RAND_CARD},
                     {Keys::DEALING_TIME_OUT, 10},
                     {Keys::UPDATE_PLAYER_INFO, players()}};
        if (receiver > 0) {
            message.update({{Keys::LIST_CARD, hand(receiver).dealt},
                            {Keys::MAUBINH_TYPE, specialOf(receiver)},
                            {Keys::LIST_BINHSAN, hintsFor(receiver)}});
        }
        return message;
    });
    std::vector<int> everybody(count);
    std::iota(everybody.begin(), everybody.end(), 1);
    base::Time deal = isForeign ? timeToDeal : 0s;
    table.ask(everybody, table.turnTime(), deal);
    arranging.restart(table.turnTime() + deal);
}

Json MauBinhDealer::hintsFor(int player) {
    Json all = Json::array();
    for (auto& each : suggestMauBinh(hand(player).dealt))
        all.push_back({{Keys::LIST_CARD, each.cards}, {Keys::TYPE_BINHSAN, each.types}});
    return all;
}

// --- Arranging.

// Now and then a foreign club refuses a move by an error like any other, or without a word.
bool MauBinhDealer::passesOver(int player, int command) {
    constexpr int each = 5;
    bool isMove =
        command == Command::BINH_XONG || command == Command::DOI_BAI || command == Command::MAU_BINH;
    if (!isForeign || !isMove || ++moves % each != 2) return false;
    if (hasHabit("errors refuse moves"))
        table.player(player).person->say("err", {{"ec", 5}, {"msg", "Thao tác không hợp lệ"}});
    return true;
}

void MauBinhDealer::take(int player, const Json& move) {
    int command = base::integer(move, Keys::COMMAND, -1);
    if (passesOver(player, command)) return;
    const Json& sent = base::member(move, Keys::CARDS);
    if (command == Command::BINH_XONG || command == Command::MAU_BINH)
        ready(player, cards::readCards(sent), command == Command::MAU_BINH);
    if (command == Command::DOI_BAI) takeBack(player);
    if (command != Command::LIST_CARD_BINH) return;
    Cards cards = cards::readCards(base::split(base::replaceAll(base::text(sent), "-", ","), ","));
    auto& own = hand(player);
    if (!own.isReady && shown.is_null() && std::ranges::is_permutation(cards, own.dealt)) own.cards = cards;
    table.tell(player,
               {{Keys::COMMAND, command}, {Keys::SENDED_COUNT, base::member(move, Keys::SENDED_COUNT)}});
}

void MauBinhDealer::ready(int player, const Cards& cards, bool isDeclared) {
    auto& own = hand(player);
    auto chi = Rule::splitChi(cards);
    bool isOwn = std::ranges::is_permutation(cards, own.dealt);
    bool stands = isOwn && (isDeclared ? specialOf(player) > 0 : Rule::CheckCHI(chi) == 0);
    int command = isDeclared ? Command::MAU_BINH : Command::BINH_XONG;
    const char* reason = !shown.is_null() ? "Ván chơi chưa bắt đầu!"
                         : own.isReady    ? "Người chơi đã binh rồi!"
                         : !stands        ? "Bài không hợp lệ"
                                          : nullptr;
    if (reason)
        return table.tell(player,
                          {{Keys::COMMAND, command}, {Keys::ERROR_CODE, 1}, {Keys::ERROR_MSG, reason}});
    own.cards = cards;
    own.isReady = true;
    if (own.way != doubtful) table.answered(player);
    table.tell([&](int receiver) -> Json {
        if (receiver == player && isDeclared) return {{Keys::COMMAND, command}};
        return {{Keys::COMMAND, Command::BINH_XONG}, {Keys::PLAYER_NO, player}};
    });
    if (std::ranges::all_of(hands, &Hand::isReady)) arranging.restart(timeToTakeBack);
}

void MauBinhDealer::takeBack(int player) {
    auto& own = hand(player);
    base::Time left = table.timeLeft();
    if (!own.isReady || !shown.is_null() || left == base::Time(0))
        return table.tell(player, {{Keys::COMMAND, Command::DOI_BAI},
                                   {Keys::ERROR_CODE, 1},
                                   {Keys::ERROR_MSG, "Đã hết giờ binh bài"}});
    own.isReady = false;
    table.tell({{Keys::COMMAND, Command::DOI_BAI}, {Keys::PLAYER_NO, player}});
    arranging.restart(left);
}

void MauBinhDealer::playFor(int player) {
    auto& own = hand(player);
    auto& who = table.player(player);
    if (!who.hasLeft) {
        if (own.way == late) return table.answered(player);
        if (own.way == doubtful && own.isReady) {
            own.way = quick;
            return takeBack(player);
        }
        if (own.way == leaving && table.owner != who.person) return table.leave(*who.person);
    }
    auto hints = suggestMauBinh(own.dealt);
    ready(player, hints.empty() ? own.dealt : hints[0].cards, specialOf(player) > 0);
}

// --- The end.

void MauBinhDealer::showDown() {
    Json rows = Json::array(), hands = Json::array(), isReady = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        table.answered(number);
        auto& seat = seats[static_cast<std::size_t>(number - 1)];
        maubinh::offline::arrange(seat, hand(number).cards);
        hand(number).isReady = seat.isMauBinh > 0 || seat.chi[0].typeChi > 0;
        hands.push_back(hand(number).cards);
        isReady.push_back(hand(number).isReady);
    }
    maubinh::offline::score(seats);
    for (int number = 1; number <= table.count(); ++number)
        rows.push_back(maubinh::offline::resultOf(seats[static_cast<std::size_t>(number - 1)],
                                                  table.player(number).nick()));
    shown = {{Keys::COMMAND, Command::VIEW_ALL},
             {Keys::RESULT_DATA, rows},
             {Keys::LIST_CARD, hands},
             {Keys::READY_LIST, isReady}};
    bool isToldFirst = hasHabit("results come before the hands");
    if (isToldFirst) settle();
    table.tell(shown);
    if (!isToldFirst) isForeign ? settling.restart() : settle();
    // Every step of the show-down takes four seconds, and there are three chi to compare.
    auto has = [this](auto count) {
        return std::ranges::any_of(seats, [=](auto& seat) { return seat.*count > 0; });
    };
    using Seat = maubinh::offline::Seat;
    bool isAnyReady = std::ranges::any_of(this->hands, &Hand::isReady);
    int steps =
        !isAnyReady ? 0 : 3 + has(&Seat::isMauBinh) + has(&Seat::DemChiSapHam) + has(&Seat::DemChiAch);
    comparing.restart(3s + steps * 4s);
}

void MauBinhDealer::settle() {
    std::vector<double> owed;
    for (auto& seat : seats) owed.push_back(seat.DemChi * table.bet());
    auto won = table.affordable(owed);
    Json rows = Json::array();
    std::string records;
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        auto& seat = seats[static_cast<std::size_t>(number - 1)];
        double coins = won[static_cast<std::size_t>(number - 1)];
        table.pay(number, coins);
        rows.push_back({player.id(), coins, player.coins(), 0, 0, player.nick(), 0});
        records += maubinh::offline::recordOf(seat, player.id(), hand(number).cards, player.nick(),
                                              hand(number).isReady);
    }
    result = table.tellResult(rows, records);
}

// --- The match as it stands.

Json MauBinhDealer::players() const {
    Json all = Json::array();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        all.push_back(record(player.id(), number, player.seat, player.hasLeft));
    }
    return all;
}

// Whoever comes to look on while hands are compared has missed too much.
Json MauBinhDealer::viewerSnapshot() {
    if (shown.is_null()) return {{Keys::MATCH_DATA, players()}};
    if (!isForeign) return nullptr;
    return hasHabit("nobody is a list") ? Json{{Keys::MATCH_DATA, Json::array()}} : Json::object();
}

// A foreign club lists who sits there.
Json MauBinhDealer::snapshotAtRest(bool) {
    Json rest{{"Status", "NOT_BOARD"}};
    if (!isForeign) return rest;
    Json all = Json::array();
    for (auto each : table.seated())
        all.push_back(record(each->id(), static_cast<int>(all.size()) + 1, each->seat, false));
    rest.update({{"IsReady", 0}, {"RemainTime", 0}, {"PlayerList", {{Keys::MATCH_DATA, all}}}});
    return rest;
}

Json MauBinhDealer::snapshot(int player) {
    base::Time left = table.timeLeft(), toDeal = left - table.turnTime();
    bool isDealing = toDeal > 0s;
    const char* status = isDealing          ? "DEALING"
                         : shown.is_null()  ? "WAITTING_BINH"
                         : result.is_null() ? "CALCULATING_RESULT"
                                            : "ENDED";
    Json match{{"Status", status},
               {"RoomID", table.id},
               {"RemainTime", (isDealing ? toDeal : left) / 1ms},
               {"PlayerList", {{Keys::MATCH_DATA, players()}}}};
    if (!result.is_null()) match.update({{"ResultMatch", shown}, {"DataResult", result}});
    if (player > 0) {
        match.update({{"MauBinhType", specialOf(player)},
                      {"IsReady", hand(player).isReady ? 1 : 0},
                      {"MyCards", hand(player).dealt}});
    }
    return match;
}

} // namespace club
