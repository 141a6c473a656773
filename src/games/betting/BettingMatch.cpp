#include "games/betting/BettingMatch.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace betting {

using session::Global;

namespace {

void play(const char* sound) { stage::Stage::current().speaker.play(sound); }

} // namespace

BettingMatch::BettingMatch(BettingTable& table, int pots)
    : CardMatch(table, std::make_unique<BettingBoard>(pots)), table(table) {}

double BettingMatch::coins(const Json& message, const char* key) {
    double value = base::number(message, key);
    return std::isfinite(value) ? std::max(0.0, value) : 0;
}

void BettingMatch::clearUI() {
    stopEnding();
    gathering.stop();
    beginRound();
    table.huPhinh->clear();
    table.clearPlayers();
    CardMatch::clearUI();
}

// His cards stay, as those of somebody who has folded.
void BettingMatch::userExit(Id user) {
    auto seat = board.isPlaying(user) ? table.seatOf(numberOf(user)) : nullptr;
    if (seat && !isEnding() && Global::getInstance().isPlaying()) seat->UpBo(table.text("BoBai"));
    if (auto player = board.getUserById(user)) player->isExit = true;
    CardMatch::userExit(user);
    if (MPlayerNo() == 0) takeOfferBack();
}

void BettingMatch::breakOff() {
    board.currentPlayer = 0;
    takeOfferBack();
    CardMatch::breakOff();
}

// --- Moves.

// A move may be told twice, but nobody makes the same one two times in a row.
bool BettingMatch::isNewMove(int command, const Json& message) {
    std::pair move{command, base::integer(message, "pn")};
    return std::exchange(lastMove, move) != move;
}

// Perhaps the first time it was left out whose turn it is.
bool BettingMatch::namesSomebodyElse(const Json& message) const {
    int follows = base::integer(message, "np");
    return follows > 0 && follows != board.currentPlayer;
}

void BettingMatch::stake(int number, double amount) {
    auto player = board.getUserByPlayerNo(number);
    auto seat = table.seatOf(number);
    if (!player || !(amount > 0)) return;
    player->coinFollow += amount;
    if (!panelOf(number) || !seat) return;
    HUPhinh::Flight flight{table.pictureOf(*seat), table.stakeOf(*seat), amount};
    if (number == MPlayerNo()) flight.chips = [this](int face) { return ownChips(face); };
    // By the time the chips have come there may be more, or all may be in the pot.
    table.huPhinh->fly({flight}, {seat, [this, seat, number] {
                                      auto staked = board.getUserByPlayerNo(number);
                                      seat->stake->show(staked ? staked->coinFollow : 0,
                                                        table.huPhinh->betCoin);
                                  }});
}

// The player knows what he has done, and his chips lie where his balloon would be.
void BettingMatch::say(int player, const char* action) {
    auto seat = table.seatOf(player);
    if (seat && player != MPlayerNo()) seat->setStatusText(table.text(action));
}

void BettingMatch::bet(const Move& move) {
    auto player = board.getUserByPlayerNo(move.player);
    if (!player) return;
    if (gathering.isRunning()) moveCoinInBoard(); // of the round before
    board.pots.add(move.amount);
    stake(move.player, move.amount);
    setCoin(*player, std::max(0.0, player->coin - move.amount));
    say(move.player, move.action);
    if (move.amount > 0) play(move.amount > Global::getInstance().getRoomBetCoin() / 10 ? "heap" : "chips");
}

void BettingMatch::fold(int player) {
    if (auto gone = board.getUserByPlayerNo(player)) {
        gone->isAvailable = false;
        gone->hasFolded = true;
    }
    if (auto seat = table.seatOf(player)) seat->UpBo(table.text("BoBai"));
    if (auto panel = panelOf(player)) panel->setPassed(true);
    play("pass");
}

void BettingMatch::leave(int player) {
    if (auto gone = board.getUserByPlayerNo(player)) gone->isExit = true;
    fold(player);
    if (board.inHand().size() < 2) processNextAction(0, NextAction::END_ROUND, 0); // no bets any more
}

void BettingMatch::next(const Json& message, const char* toCallKey) {
    processNextAction(base::integer(message, "np"), base::integer(message, "nac", NextAction::NO_ACTION),
                      coins(message, toCallKey));
}

void BettingMatch::ReceiveUserTo(const Json& message) {
    bet({base::integer(message, "pn"), coins(message, "rac"), "To"});
}

void BettingMatch::call(const Json& message, const char* amount) {
    bet({base::integer(message, "pn"), coins(message, amount), "Theo"});
}

// Of a call without a raise the server may tell as a call and a check.
void BettingMatch::ReceiveUserKhongTo(const Json& message) {
    int player = base::integer(message, "pn");
    auto seat = table.seatOf(player);
    if (seat && seat->statusText() != table.text("Theo")) say(player, "NhuongTo");
}

// Only who has the turn hands it on, whomever the message names.
void BettingMatch::ReceiveUserLeave(const Json& message) {
    int player = base::integer(message, "pn"), follows = base::integer(message, "np");
    bool hadTurn = board.currentPlayer == player;
    if (isEnding()) return;
    leave(player);
    if (!hadTurn) return;
    bool canAct = base::integer(message, "nac", NextAction::NO_ACTION) != NextAction::NO_ACTION;
    if (!hasBegun && follows > 0 && !canAct) {
        board.currentPlayer = follows; // he begins when the cards lie
    } else if (!base::flag(message, "ier")) {
        next(message, "cfl");
    } else {
        board.currentPlayer = follows;
        follows > 0 ? enableTimer(follows) : hideAllClock();
    }
}

void BettingMatch::processNextAction(int player, int next, double amount, std::optional<int> seconds) {
    bool isOver =
        next == NextAction::NO_ACTION || next == NextAction::END_ROUND || next == NextAction::END_MATCH;
    board.currentPlayer = isOver ? 0 : player;
    asked = next;
    toCall = amount;
    isWaiting = false;
    hasBegun = true;
    showButtons();
    isOver ? hideAllClock() : enableTimer(player, seconds);
    bool hasAnswered = std::exchange(hasCalled, false) && next == NextAction::TO_OR_NOT;
    if (!isMyTurn() || (isOffered(next) && !hasAnswered)) return offer();
    takeOfferBack();
    awaitAnswer(); // the server goes on, or waits for him after all
}

bool BettingMatch::isMyTurn() {
    int mine = MPlayerNo();
    return mine > 0 && board.currentPlayer == mine;
}

void BettingMatch::offer() {
    auto me = isMyTurn() ? board.getUserByPlayerNo(board.currentPlayer) : nullptr;
    if (!me || !(me->coin > 0)) return takeOfferBack();
    isFacingCall() ? offerCall(toCall, me->coin) : offerRaise(me->coin);
}

// One answer a turn.
void BettingMatch::answer(const Json& move, bool isCall) {
    if (!isAsked() || MPlayerNo() < 1) return;
    hasCalled = isCall;
    takeOfferBack();
    sendMove(move);
}

// It may be about something else.
void BettingMatch::ReceiveErrorMessage(const Json& message) {
    std::string reason = base::text(message, "em");
    if (!reason.empty()) table.host.globalComponents().compoNotify().Show(reason);
    askWhatBecameOfMove();
}

void BettingMatch::refused() {
    if (!isWaiting) return;
    hasCalled = false;
    CardMatch::refused();
    offer();
}

void BettingMatch::showButtons() { table.turnBar->show(hasBegun && isMyTurn(), {}, false); }

void BettingMatch::playTurnSound() { play("turn"); }

// --- Coins.

void BettingMatch::takePots(const Json& list) {
    for (auto& share : board.pots.take(list)) {
        for (int player : share.players) {
            if (auto seat = table.seatOf(player)) seat->setPot(share.pot);
        }
    }
}

void BettingMatch::ReceiveListCoinGroup(const Json& message) {
    takePots(base::member(message, "gdt"));
    gatherSoon();
}

bool BettingMatch::isUnderWay(const Json& records) const {
    BettingBoard listed(board.pots.most());
    listed.updatePlayerInfo(records);
    return listed.isAnybodyPlaying();
}

void BettingMatch::restore(const Json& pots) {
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto player = board.getUserByPlayerNo(number);
        auto seat = table.seatOf(number);
        if (!player || !seat) continue;
        seat->stake->show(player->coinFollow, table.huPhinh->betCoin);
        if (!player->isAvailable) seat->UpBo(table.text("BoBai"));
    }
    takePots(pots);
    table.huPhinh->show(board.pots);
}

void BettingMatch::moveCoinInBoard(base::Call<> onEnd) {
    gathering.stop();
    std::vector<HUPhinh::Flight> stakes;
    Point pot = table.huPhinh->placeOf(board.pots.open());
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto seat = table.seatOf(number);
        auto player = board.getUserByPlayerNo(number);
        double amount = player ? std::exchange(player->coinFollow, 0) : 0;
        if (!seat) continue;
        if (amount > 0) stakes.push_back({table.stakeOf(*seat), pot, amount});
        seat->newRound();
    }
    table.huPhinh->moveInBoard(stakes, board.pots, std::move(onEnd));
}

void BettingMatch::ReceiveReturnCoin(const Json& message) {
    auto player = board.getUserByPlayerNo(base::integer(message, "pn"));
    double amount = base::number(message, "c");
    if (!player || !(amount > 0)) return;
    setCoin(*player, player->coin + amount);
    if (auto seat = table.seatOf(player->playerNo))
        table.huPhinh->fly({{table.huPhinh->placeOf(board.pots.open()), table.pictureOf(*seat), amount}}, {});
}

// Who has left and sits here again has nothing before him of what he played with.
void BettingMatch::setCoin(Bettor& player, double coins) {
    player.coin = coins;
    if (!player.isExit) table.setStack(player.userId, coins);
}

void BettingMatch::ReceiveUserDonTay(const Json& message) {
    Id user = base::readId(base::member(message, "uid")).value_or(0);
    double brought = base::number(message, "cdt"), now = base::number(message, "crt");
    auto panel = table.seats->of(user);
    if (!panel || !(brought > 0) || std::isnan(now)) return;
    if (auto player = board.getUserById(user)) player->coin = now;
    table.setStack(user, now);
    panel->showEffectCoin(brought);
}

// --- The end.

void BettingMatch::playEnding(std::vector<cards::Ref<stage::Motion>> steps) {
    stopEnding();
    ending = stage::sequence(std::move(steps));
    ending->play();
}

void BettingMatch::stopEnding() {
    if (ending) ending->stop();
}

void BettingMatch::takeStack(Id user, double coins) {
    auto player = board.getUserById(user);
    player ? void(player->coin = coins) : table.setStack(user, coins);
}

void BettingMatch::showStack(Id user) {
    if (auto player = board.getUserById(user)) setCoin(*player, player->coin);
}

// --- Cards.

void BettingMatch::layPlayers() {
    std::vector<BettingTable::Player> all;
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto player = board.getUserByPlayerNo(number);
        if (!player || player->userId == 0 || player->isExit) continue;
        all.push_back({number, player->userId});
        table.setStack(player->userId, player->coin);
    }
    table.layPlayers(all);
}

void BettingMatch::beginRound() {
    hideAllClock();
    takeOfferBack();
    asked = NextAction::NO_ACTION;
    hasBegun = hasCalled = isWaiting = false;
    lastMove = {};
}

void BettingMatch::dealTo(const std::vector<int>& order, const std::vector<std::size_t>& places) {
    landing = places;
    std::vector<cards::CompoChiaBai::Seat> flights;
    for (int number : order) {
        auto seat = table.seatOf(number);
        if (!seat) continue;
        for (auto each : places) {
            if (auto card = seat->row->at(each)) card->visible = false;
        }
        flights.push_back({.playerNo = number, .place = [seat, places](int round) {
                               Point at = seat->row->placeOf(places[static_cast<std::size_t>(round)]);
                               return Point{seat->x + seat->row->x + at.x, seat->y + seat->row->y + at.y};
                           }});
    }
    startDeal(flights, static_cast<int>(places.size()));
}

void BettingMatch::landed(int player, int round) {
    auto seat = table.seatOf(player);
    if (!seat || round < 0 || round >= static_cast<int>(landing.size())) return;
    if (auto card = seat->row->at(landing[static_cast<std::size_t>(round)])) card->visible = true;
}

void BettingMatch::landAll() {
    stopDeal();
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto seat = table.seatOf(number);
        for (std::size_t i = 0; seat && seat->row->at(i); ++i) seat->row->at(i)->visible = true;
    }
}

} // namespace betting
