#include "games/lieng/OpenCardFakeHandler.h"
#include "base/Text.h"
#include "games/lieng/Lieng.h"
#include "games/lieng/rules/LiengProtocol.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace lieng {

using namespace std::chrono_literals;
using Keys = LiengJSONKeys;
using Tag = betting::UserSeat_mc::Tag;
using session::Global;

namespace {

constexpr int untilNextMatch = 5; // seconds

// Lists come as texts, joined by commas, or as lists.
std::vector<int> numbers(const Json& message, const char* key) {
    std::vector<int> all;
    auto& list = base::member(message, key);
    if (list.is_array()) {
        for (auto& each : list) all.push_back(base::integer(each, -1));
    } else {
        for (auto& each : base::split(base::text(list), ",")) all.push_back(base::integer(Json(each), -1));
    }
    return all;
}

} // namespace

// --- What the server says.

// Four parts, separated by "#": a record for each player; the winners; who opens first; the bets, "$", and
// for each winner what he gets of which pot.
MatchResult::MatchResult(const Json& rows, const std::string& moreInfo) : lines(table::readResult(rows)) {
    auto parts = base::split(moreInfo, "#");
    parts.resize(4);
    for (auto& each : base::split(parts[0], "|")) players.emplace_back(base::split(each, ","));
    auto pots = base::split(parts[3], "$");
    pots.resize(2);
    for (auto& each : base::split(pots[1], "|")) {
        auto winner = base::parseJson(each);
        if (!winner) continue;
        for (auto& won : base::listOf(*winner, Keys::DETAIL_GROUP_COIN_WIN)) {
            double amount = base::number(won, Keys::COIN);
            if (amount > 0 && std::isfinite(amount))
                payments.push_back({base::integer(*winner, Keys::PLAYER_NO),
                                    base::integer(won, Keys::GROUP_COIN_ID) + 1, amount, false});
        }
        if (!payments.empty()) payments.back().isLast = true;
    }
}

const MoreInfo* MatchResult::of(base::Id user) const {
    auto found = std::ranges::find(players, user, &MoreInfo::userId);
    return found == players.end() ? nullptr : &*found;
}

bool MatchResult::hasWon(int player) const {
    return std::ranges::count(payments, player, &Payment::player) > 0;
}

void OpenCardFakeHandler::take(const Json& message) {
    bool isLate = hands.empty();
    hands.clear();
    upBoHet = base::flag(message, Keys::UP_BO_HET);
    isLatTay = base::flag(message, Keys::LAT_TAY);
    auto owners = numbers(message, Keys::LIST_PLAYER_NO), cards = numbers(message, Keys::LIST_CARDS);
    for (std::size_t i = 0; i < std::min(owners.size(), cards.size()); ++i) {
        if (cards::isCard(cards[i])) hands[owners[i]].push_back(cards[i]);
    }
    if (!isLate || hands.empty() || !unjudged) return;
    auto [result, text] = *unjudged;
    openCardUserAndShowResultMatch(result, text);
}

// --- The sequence.

void OpenCardFakeHandler::stopClock() {
    unjudged.reset();
    hands.clear();
    upBoHet = isLatTay = false;
}

// Around the table, from the dealer's neighbour on. The player's own hand lies open already, but takes its
// time like the others: so all see the end together.
std::vector<int> OpenCardFakeHandler::revealOrder() const {
    std::vector<int> order;
    if (upBoHet && !isLatTay) return order;
    for (int player : match.board.playing(match.dealerPlayerNo + 1)) {
        if (hands.contains(player)) order.push_back(player);
    }
    return order;
}

void OpenCardFakeHandler::openCardUserAndShowResultMatch(const MatchResult& result, const std::string& text) {
    unjudged = {result, text};
    for (auto& player : result.players) {
        if (player.typeCard != MoreInfo::THOAT) match.takeStack(player.userId, player.coin);
    }
    std::vector<stage::Ref<stage::Motion>> steps;
    auto then = [&](base::Time wait, auto act) {
        steps.push_back(stage::step(wait, base::Call<>(this, std::move(act))));
    };
    base::Time pause = 10ms;
    for (int player : revealOrder()) {
        then(pause, [=, this] { open(player, result); });
        pause = 1000ms;
    }
    // By then the last stakes are in the pots.
    then(std::max<base::Time>(pause, 800ms), [=, this] {
        unjudged.reset();
        judge(result);
    });
    pause = 0ms;
    for (auto& payment : result.payments) {
        then(pause, [=, this] { pay(payment, result); });
        pause = 2000ms;
    }
    then(pause, [=, this] {
        showStacks(result);
        finish(text);
    });
    then(std::chrono::seconds(untilNextMatch), [this] { table.startNextMatch(); });
    match.playEnding(std::move(steps));
}

void OpenCardFakeHandler::open(int player, const MatchResult& result) {
    auto seat = table.seatOf(player);
    auto user = match.board.getUserByPlayerNo(player);
    if (!seat || !user || player == match.MPlayerNo()) return;
    auto& hand = hands[player];
    for (std::size_t i = 0; i < hand.size(); ++i) seat->row->turn(i, hand[i]);
    stage::Stage::current().speaker.play("flip");
    if (auto info = result.of(user->userId))
        seat->showHand(match.nameOf(info->typeCard, info->point), Tag::open);
}

// The winners' cards are in full light; while a pot is paid, only those of the player who gets it.
void OpenCardFakeHandler::judge(const MatchResult& result, int paid) {
    for (int player = 1; player <= match.board.totalPlayer; ++player) {
        if (auto seat = table.seatOf(player)) seat->judge(paid ? player == paid : result.hasWon(player));
    }
}

// The coins also fly to where somebody has sat.
void OpenCardFakeHandler::pay(const MatchResult::Payment& payment, const MatchResult& result) {
    auto user = match.board.getUserByPlayerNo(payment.player);
    auto seat = table.seatOf(payment.player);
    if (!user || !seat) return;
    judge(result, payment.player);
    if (table.seats->of(user->userId)) seat->showWin();
    if (payment.player == match.MPlayerNo()) stage::Stage::current().speaker.play("win");
    table.huPhinh->award(payment.pot, payment.amount, table.pictureOf(*seat),
                         {this, [=, this, id = user->userId] {
                              auto line = std::ranges::find(result.lines, id, &table::ResultLine::userId);
                              if (!payment.isLast || line == result.lines.end()) return;
                              if (auto panel = table.seats->of(id)) panel->showEffectCoin(line->coins);
                              match.showStack(id);
                          }});
}

void OpenCardFakeHandler::showStacks(const MatchResult& result) {
    judge(result);
    for (auto& line : result.lines) {
        auto info = result.of(line.userId);
        auto panel = table.seats->of(line.userId);
        if (!info || !panel) continue;
        if (panel->isMe && !result.hasWon(info->playerNo)) {
            panel->showEffectCoin(line.coins);
            stage::Stage::current().speaker.play("lose");
        }
        match.showStack(line.userId);
    }
}

void OpenCardFakeHandler::finish(const std::string& text) {
    auto& global = Global::getInstance();
    bool areSettingsDue = table.host.globalComponents().isOpenSettingAfterMatch || table.hasNewOwner;
    bool canGoOn = !areSettingsDue || !(global.getMaxBet() < global.getRoomBetCoin());
    table.host.finishMatch(text);
    table.resultShows();
    auto panel = table.seats->of(global.MyInfo().userId());
    if (panel && canGoOn) panel->StartClock(untilNextMatch, false);
    table.offerMissingCoins();
    if (!canGoOn) match.stopEnding();
}

} // namespace lieng
