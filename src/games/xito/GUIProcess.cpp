#include "games/xito/GUIProcess.h"
#include "games/xito/XiTo4.h"
#include "games/xito/rules/XiToRule.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

namespace xito {

using Command = XiToCommand;
using Keys = XiToJSONKeys;
using session::Global;

GUIProcess::GUIProcess(XiTo4& gameMovie) : BettingMatch(gameMovie, 4), gameMovie(gameMovie) {
    hearDeal(Command::RAND_CARD, &GUIProcess::ReceiveDealCard);
    hear(Command::DEAL_NEXT_CARD, &GUIProcess::ReceiveNextCard);
    hear(Command::TO, &GUIProcess::ReceiveUserTo);
    hear(Command::THEO, &GUIProcess::ReceiveUserTheo);
    hear(Command::KHONG_TO, &GUIProcess::ReceiveUserKhongTo);
    hear(Command::UP_BO, &GUIProcess::ReceiveUserUpBo);
    hear(Command::USER_LEAVE, &GUIProcess::ReceiveUserLeave);
    hear(Command::LIST_COIN_GROUP, &GUIProcess::ReceiveListCoinGroup);
    hear(Command::RETURN_COIN, &GUIProcess::ReceiveReturnCoin);
    hear(Command::DON_TAY, &GUIProcess::ReceiveUserDonTay);
    hear(Command::ERROR_MESSAGE, &GUIProcess::ReceiveErrorMessage);
}

bool GUIProcess::hasRule(const char* code) const {
    return Global::getInstance().getRoomRules().find(code) != std::string::npos;
}

double GUIProcess::betCoin() const { return Global::getInstance().getRoomBetCoin(); }

std::vector<int> GUIProcess::from(int first) const {
    auto numbers = board.playing();
    std::ranges::rotate(numbers, std::ranges::lower_bound(numbers, first));
    return numbers;
}

void GUIProcess::clearUI() {
    if (ending) ending->stop();
    nextCard.stop();
    mine.clear();
    currentRound = playerRaiseFirst = 0;
    justHaveOneUserHaveCoin = false;
    gameMovie.latTay_btn->visible = false;
    gameMovie.statusGiaTriBaiCuaUserChinh->showStatusBai(0);
    BettingMatch::clearUI();
}

// --- Cards.

// It holds the cards of all.
Cards GUIProcess::cardsFor(int number, const Json& deal) const {
    return cards::readCards(
        base::element(base::listOf(deal, Keys::LIST_CARD), static_cast<std::size_t>(number - 1)), true);
}

void GUIProcess::ReceiveDealCard(const Json& message) {
    start(base::member(message, Keys::UPDATE_PLAYER_INFO));
    ++gameMovie.totalPlayedMatch;
    gameMovie.huPhinh->betCoin = betCoin();
    layPlayers();
    board.startMatchTime = base::text(message, Keys::START_TIME);
    board.currentPlayer = playerRaiseFirst = base::integer(message, Keys::RAISE_FIRST_PLAYER);
    playerGoFirst = base::integer(message, Keys::PLAYER_GO_FIRST, 1);
    currentRound = 1;
    for (int number : board.playing()) {
        Cards dealt = cardsFor(number, message);
        if (number == MPlayerNo()) mine = dealt;
        if (dealt.size() > 1) dealt[1] = cards::back; // his own turns over when all have theirs
        showHand(number, dealt);
    }
    dealTo(from(playerGoFirst), {1, 0});
}

// The hole card lies first.
void GUIProcess::showHand(int player, const Cards& dealt) {
    auto seat = gameMovie.seatOf(player);
    if (!seat) return;
    Cards row = dealt;
    if (row.size() > 1) std::swap(row[0], row[1]);
    seat->row->show(row);
}

void GUIProcess::ReceiveNextCard(const Json& message) {
    hideAllClock();
    takeOfferBack();
    ++currentRound;
    justHaveOneUserHaveCoin = base::flag(message, Keys::JUST_ONE_USER_HAVE_COIN);
    board.currentPlayer = playerRaiseFirst = base::integer(message, Keys::RAISE_FIRST_PLAYER);
    playerGoFirst = base::integer(message, Keys::PLAYER_GO_FIRST, 1);
    Cards dealt = cards::readCards(base::member(message, Keys::LIST_CARD), true);
    // The last one may be for its owner's eyes alone.
    bool isHidden = currentRound >= 4 && hasRule(CompoLuatXiTo::LUAT_TAY_LA_THU_5);
    std::size_t place = 0;
    for (int number : board.playing()) {
        bool isMine = number == MPlayerNo();
        std::size_t at = isHidden ? 0 : place++;
        int card = (isHidden && !isMine) || at >= dealt.size() ? cards::back : dealt[at];
        if (isMine && card != cards::back) mine.push_back(card);
        if (auto seat = gameMovie.seatOf(number)) {
            seat->row->add(card);
            seat->row->at(seat->row->Cards().size() - 1)->visible = false;
        }
    }
    justHaveOneUserHaveCoin ? dealNextCard() : nextCard.restart();
}

void GUIProcess::dealNextCard() { dealTo(from(playerGoFirst), {static_cast<std::size_t>(currentRound)}); }

void GUIProcess::dealt() {
    int me = MPlayerNo();
    for (int number : board.playing()) {
        auto seat = gameMovie.seatOf(number);
        if (!seat) continue;
        for (std::size_t i = 0; auto card = seat->row->at(i); ++i) card->visible = true;
        if (number == me && currentRound == 1 && mine.size() > 1) seat->row->turn(0, mine[1]);
    }
    showValue();
    if (board.playing().size() < 2) return;
    bool isMine = me > 0 && playerRaiseFirst == me;
    if (currentRound == 1) {
        // Who opens a match puts in a bet without being asked.
        if (isMine)
            send(XiToRequests::sendTo(betCoin(), static_cast<Id>(Global::getInstance().matchId),
                                      board.startMatchTime));
        return;
    }
    int next = justHaveOneUserHaveCoin ? betting::NextAction::NO_ACTION : betting::NextAction::TO_OR_NOT;
    processNextAction(playerRaiseFirst, next, 0);
}

void GUIProcess::showValue() {
    bool plays = MPlayerNo() > 0 && mine.size() > 1;
    gameMovie.statusGiaTriBaiCuaUserChinh->showStatusBai(plays ? XiToRule::getGiaTriBai(mine) : 0);
    if (!plays) return;
    if (auto seat = gameMovie.seatOf(MPlayerNo())) seat->row->mark({mine[1]}); // nobody else sees it
    if (mine.size() > 2) gameMovie.latTay_btn->visible = true;
}

// --- Bets.

void GUIProcess::next(const Json& message, const char* toCallKey) {
    double amount = base::number(message, toCallKey);
    processNextAction(base::integer(message, Keys::NEXT_PLAYER),
                      base::integer(message, Keys::NEXT_ACTION, betting::NextAction::NO_ACTION),
                      std::isnan(amount) ? 0 : amount);
}

void GUIProcess::ReceiveUserTo(const Json& message) {
    double amount = base::number(message, Keys::RAISING_COIN);
    bet({base::integer(message, Keys::PLAYER_NO), std::isnan(amount) ? 0 : amount, gameMovie.text("To")});
    next(message, Keys::COIN_FOLLOW);
}

void GUIProcess::ReceiveUserTheo(const Json& message) {
    double amount = base::number(message, Keys::USER_CALLING_COIN);
    bet({base::integer(message, Keys::PLAYER_NO), std::isnan(amount) ? 0 : amount, gameMovie.text("Theo")});
    next(message, Keys::CALL_COIN_NEXTPlayer);
}

void GUIProcess::ReceiveUserKhongTo(const Json& message) {
    if (auto seat = gameMovie.seatOf(base::integer(message, Keys::PLAYER_NO)))
        seat->setStatusText(gameMovie.text("NhuongTo"));
    next(message, Keys::COIN_FOLLOW);
}

void GUIProcess::ReceiveUserUpBo(const Json& message) {
    int player = base::integer(message, Keys::PLAYER_NO);
    if (player == MPlayerNo()) gameMovie.latTay_btn->visible = false;
    // Whoever folds before the third card leaves a little, which the club pays.
    if (currentRound == 1) {
        double left = betCoin() * 5 / 100;
        board.pots.add(left);
        stake(player, left);
    }
    fold(player, gameMovie.text("BoBai"));
    next(message, Keys::USER_CALLING_COIN);
}

void GUIProcess::ReceiveUserLeave(const Json& message) {
    int player = base::integer(message, Keys::PLAYER_NO);
    bool hadTurn = board.currentPlayer == player;
    if (player == MPlayerNo()) gameMovie.latTay_btn->visible = false;
    fold(player, gameMovie.text("BoBai"));
    if (hadTurn && !base::flag(message, Keys::IS_END_ROUND)) return next(message, Keys::COIN_FOLLOW);
    board.currentPlayer = base::integer(message, Keys::NEXT_PLAYER);
    if (hadTurn) enableTimer(board.currentPlayer);
}

void GUIProcess::ReceiveErrorMessage(const Json& message) {
    std::string reason = base::text(message, Keys::ERROR_MSG);
    isWaiting = false;
    if (!reason.empty()) gameMovie.host.globalComponents().compoNotify().Show(reason);
}

// --- The player's turn.

// The opening bet is followed without a question.
bool GUIProcess::isOffered(int action) const {
    return currentRound > 1 || action != betting::NextAction::FOLLOW_OR_NOT;
}

void GUIProcess::offerRaise(double stack) {
    isFacingCall = false;
    gameMovie.boxTo->offer(betCoin(), stack);
    gameMovie.boxTo->showTo();
}

void GUIProcess::offerCall(double amount, double stack) {
    isFacingCall = true;
    toCall = amount;
    gameMovie.boxTo->offer(betCoin(), stack);
    gameMovie.boxTo->showTheo(amount);
}

void GUIProcess::takeOfferBack() {
    gameMovie.boxTo->closeMenu();
    gameMovie.boxTo->MoveOut();
}

void GUIProcess::onFold() {
    if (std::exchange(isWaiting, true)) return;
    send(XiToRequests::sendUpBo());
    takeOfferBack();
}

void GUIProcess::onCall() {
    if (std::exchange(isWaiting, true)) return;
    send(XiToRequests::sendTheoVaKhongTo(toCall, MPlayerNo()));
    takeOfferBack();
}

void GUIProcess::onCheck() {
    if (std::exchange(isWaiting, true)) return;
    send(XiToRequests::sendKhongTo());
    takeOfferBack();
}

void GUIProcess::onRaise(double amount) {
    if (!(amount > 0) || std::exchange(isWaiting, true)) return;
    send(isFacingCall ? XiToRequests::sendTheoVaTo(amount, MPlayerNo(), board.startMatchTime)
                      : XiToRequests::sendTo(amount, static_cast<Id>(Global::getInstance().matchId),
                                             board.startMatchTime));
    takeOfferBack();
}

void GUIProcess::onShowHoleCard() {
    gameMovie.host.playSoundClick();
    gameMovie.latTay_btn->visible = false;
    send(XiToRequests::sendLatTay());
}

} // namespace xito
