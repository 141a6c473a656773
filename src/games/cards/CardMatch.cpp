#include "games/cards/CardMatch.h"
#include "games/cards/CardTable.h"
#include "net/VeskClient.h"
#include "session/Global.h"
#include "session/RequestKeys.h"
#include <nlohmann/json.hpp>

namespace cards {

using session::DealCardEvent;
using session::Global;

CardMatch::CardMatch(CardTable& table, std::unique_ptr<AnyPlayers> players)
    : table(table), board(std::move(players)) {
    table.on(DealCardEvent::FINISH, this, &CardMatch::onFinishDealCards);
    table.on(DealCardEvent::FINISH_ALL, this, &CardMatch::processAfterDealCard);
    table.on(session::TimeOverEvent::TIME_OUT, this, &CardMatch::onClock);
}

int CardMatch::MPlayerNo() {
    auto self = Global::getInstance().MyInfo();
    auto user = self.isPlayer() ? players.getUserById(self.userId()) : nullptr;
    return user && user->isAvailable ? user->playerNo : 0;
}

CardMatch::Panel* CardMatch::panelOf(int playerNo) {
    auto user = players.getUserByPlayerNo(playerNo);
    return user && user->userId ? table.seats->of(user->userId) : nullptr;
}

void CardMatch::userExit(Id user) {
    players.userExit(user);
    showButtons();
}

void CardMatch::clearUI() {
    timerToShowAllCard.stop();
    isDealing = isWaiting = false;
    questions = 0;
    hideAllClock();
    table.compoChiaBai->stopDealCards();
    table.seats->each([](Panel& panel) { panel.resetNewMatch(); });
    showButtons();
}

// --- The deal.

// It says itself who plays, unless that stays as it was.
int CardMatch::numberIn(const Json& deal) {
    auto& records = base::member(deal, "upi");
    auto self = Global::getInstance().MyInfo();
    if (!records.is_array()) return MPlayerNo();
    auto all = readPlayers(records);
    auto found = std::ranges::find(all, self.userId(), &MatchPlayer::userId);
    return self.isPlayer() && found != all.end() ? found->playerNo : 0;
}

// Whoever gets cards at a free seat sits there, even if the server says so a moment later. But who was in the
// last match has given his seat back since, and an old deal doesn't return it.
void CardMatch::takeSeat(const Json& deal) {
    auto& records = base::member(deal, "upi");
    Id me = Global::getInstance().MyInfo().userId();
    if (numberOf(me) > 0 || !records.is_array()) return;
    auto all = readPlayers(records);
    auto mine = std::ranges::find(all, me, &MatchPlayer::userId);
    if (mine != all.end() && !cardsFor(mine->playerNo, deal).empty()) takeSeat(*mine);
}

bool CardMatch::takeSeat(const MatchPlayer& mine) {
    auto& global = Global::getInstance();
    if (global.MyInfo().isPlayer() || mine.position < 1 || table.seats->at(mine.position)) return false;
    global.Me()->setPlayerId(mine.position);
    table.laySeatsOut();
    return true;
}

Cards CardMatch::cardsFor(int, const Json& deal) const { return readCards(base::member(deal, "lc")); }

void CardMatch::start(const Json& records) {
    Global::getInstance().setPlaying(true);
    table.hideStartButton();
    clearUI();
    // After a bad line the last result may not have been shown to its end.
    table.seats->each([this](Panel& panel) { table.updateCompoUserInfoPlay(panel.UserId); });
    players.updatePlayerInfo(records);
    showNumbers();
}

void CardMatch::deal(int first, int rounds, const CompoChiaBai::Seat& mine) {
    std::vector<CompoChiaBai::Seat> seats;
    int own = MPlayerNo(), all = players.totalPlayer;
    for (int i = 0, next = std::max(1, first); i < all; ++i, next = next % all + 1) {
        auto panel = panelOf(next);
        if (!panel) continue;
        if (next == own) {
            seats.push_back(mine);
            seats.back().playerNo = own;
        } else {
            auto& place = table.seats->placeOf(*panel);
            seats.push_back(
                {.playerNo = next,
                 .place = inRow({panel->x + place.landing.x, panel->y + place.landing.y}, place.step),
                 .rotation = place.rotation});
        }
    }
    startDeal(seats, rounds);
}

void CardMatch::startDeal(const std::vector<CompoChiaBai::Seat>& seats, int rounds) {
    isDealing = true;
    timerToShowAllCard.restart();
    table.compoChiaBai->DealCards(seats, rounds);
    table.raise(DealCardEvent(DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY));
}

void CardMatch::onFinishDealCards(DealCardEvent& event) {
    landed(event.data.UserIndex, event.data.CurrentNumCard);
}

void CardMatch::processAfterDealCard() {
    timerToShowAllCard.stop();
    if (!std::exchange(isDealing, false) || !Global::getInstance().isPlaying()) return;
    table.compoChiaBai->stopDealCards();
    dealt();
    showButtons();
}

void CardMatch::stopDeal() {
    timerToShowAllCard.stop();
    isDealing = false;
    table.compoChiaBai->stopDealCards();
}

// --- A match that is under way.

void CardMatch::comeBack(const Json& data) {
    isComingBack = true;
    processGameDataForReconnect(data);
    isComingBack = false;
}

void CardMatch::processGameDataForReconnect(const Json& data) {
    if (!data.is_object()) return;
    auto& global = Global::getInstance();
    auto& match = base::member(data, "mt");
    auto& dealing = base::member(data, "dl");
    bool mayDeal = base::flag(dealing);
    table.clearUI();
    table.laySeatsOut();
    auto& all = base::member(match, "upi");
    takePlayers(all.is_null() ? base::member(match, "mt") : all); // as whoever comes to watch is told them
    bool runs = players.isAnybodyPlaying();
    global.setPlaying(runs && !mayDeal);
    Id me = global.MyInfo().userId();
    if (mayDeal) global.dealerId = me;
    bool isToldNo = !dealing.is_null() && !mayDeal;
    if (isToldNo && global.dealerId == me) global.dealerId = 0;
    table.setDisplayDealerButton(isToldNo ? 0 : global.whoDeals());
    if (!runs) return;
    if (!base::flag(data, "isp")) return table.processGameDataForViewer(match);
    if (mayDeal) return;
    resume(match);
    showButtons();
}

void CardMatch::takePlayers(const Json& records) {
    players.updatePlayerInfo(records);
    if (!records.is_array()) return;
    for (auto& record : records) {
        auto player = players.getUserByPlayerNo(base::integer(record, "pn"));
        if (player) player->isAvailable = base::integer(record, "pst") <= 0 && !base::flag(record, "ul");
    }
    showNumbers();
}

void CardMatch::breakOff() {
    stopDeal();
    isWaiting = false;
    hideAllClock();
    showButtons();
}

// --- Turns.

void CardMatch::hideAllClock() {
    turnSound.stop();
    unanswered.stop();
    table.seats->each([](Panel& panel) { panel.StopClock(); });
}

// Offline nobody goes on without the player.
bool CardMatch::isReadLate() const {
    return !net::VeskClient::isConnectLocal && (isComingBack || base::Loop::current().hasJustStoodStill());
}

void CardMatch::enableTimer(int playerNo, std::optional<int> seconds) {
    hideAllClock();
    int time = seconds.value_or(Global::getInstance().setup.betTime);
    bool isKnown = seconds || !isReadLate(), isMine = playerNo == MPlayerNo();
    turnEnds = isKnown ? base::Loop::current().now() + std::chrono::seconds(time) : base::Time(0);
    auto panel = panelOf(playerNo);
    // Who has sat down again in the middle of a match has no turn in it.
    if (panel && panel->isMe == isMine) {
        // The player's own panel lies under his cards: he reads the seconds in the bar.
        if (isMine) panel->setUpdateTimerClockFunction(table.turnBar->countDown(time));
        panel->StartClock(time);
        // If nobody has taken the turn by then, a move is asked for all the same.
        if (!isKnown) {
            panel->hideSeconds();
            table.turnBar->hideSeconds();
        }
    }
    if (isMine) turnSound.restart();
}

std::optional<int> CardMatch::secondsLeft() const {
    auto left = std::chrono::ceil<std::chrono::seconds>(turnEnds - base::Loop::current().now()).count();
    return left > 0 ? std::optional(static_cast<int>(left)) : std::nullopt;
}

void CardMatch::onClock(session::TimeOverEvent& event) {
    int mine = MPlayerNo();
    if (mine > 0 && event.data.playerNo == mine) isWaiting ? unanswered.restart() : onTimeOut();
}

void CardMatch::giveUpWaiting() {
    if (isWaiting) onTimeOut();
}

// --- The player's moves.

// Offline the answer comes before send() returns, and may begin a new match.
void CardMatch::sendMove(const Json& request) {
    awaitAnswer();
    send(request);
}

void CardMatch::awaitAnswer() {
    isWaiting = true;
    isAsking = hasHeardError = false;
    silence.restart();
    showButtons();
}

void CardMatch::askWhatBecameOfMove() {
    if (!isWaiting || isAsking || net::VeskClient::isConnectLocal) return;
    isAsking = true;
    ++questions;
    net::VeskClient::getInstance().sendRequest({session::RequestKeys::UPDATE_MAX_BET, Json::object()});
}

void CardMatch::onError() {
    hasHeardError = true;
    askWhatBecameOfMove();
}

// On a slow line it may be the answer about the move before.
void CardMatch::onAnswer() {
    questions = std::max(0, questions - 1);
    if (questions > 0 || !std::exchange(isAsking, false) || !isWaiting) return;
    hasHeardError ? refused() : passedOver();
}

void CardMatch::refused() { answered(); }

void CardMatch::answered() {
    isWaiting = false;
    showButtons();
    if (!unanswered.isRunning()) return;
    unanswered.stop();
    onTimeOut();
}

// --- What shows.

void CardMatch::makeRoomForHand(bool hasHand) {
    table.seats->each([hasHand](Panel& panel) { panel.setAside(panel.isMe && hasHand); });
}

void CardMatch::showNumber(Panel& panel) {
    panel.setNoPlayer(players.isPlaying(panel.UserId) ? numberOf(panel.UserId) : 0);
}

void CardMatch::showNumbers() {
    table.seats->each([this](Panel& panel) { showNumber(panel); });
}

std::string CardMatch::resultOf(std::vector<table::ResultLine> lines) {
    if (lines.empty()) table.host.finishMatch("");
    return table::resultText(std::move(lines));
}

int CardMatch::numberOf(Id user) {
    auto player = players.getUserById(user);
    return player ? player->playerNo : 0;
}

void CardMatch::send(const Json& body) {
    auto& client = net::VeskClient::getInstance();
    net::VeskClient::isConnectLocal ? client.sendRequestLocal(client.getME(), {"g", body})
                                    : client.sendRequest({"g", body});
}

} // namespace cards
