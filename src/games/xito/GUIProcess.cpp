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
    hearMove(Command::TO, &GUIProcess::ReceiveUserTo, Keys::COIN_FOLLOW);
    hearMove(Command::THEO, &GUIProcess::ReceiveUserTheo, "ccn");
    hearMove(Command::KHONG_TO, &GUIProcess::ReceiveUserKhongTo, Keys::COIN_FOLLOW);
    hearMove(Command::UP_BO, &GUIProcess::ReceiveUserUpBo, Keys::USER_CALLING_COIN);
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

void GUIProcess::clearUI() {
    nextCard.stop();
    lateResult.stop();
    mine.clear();
    currentRound = 0;
    justHaveOneUserHaveCoin = false;
    openingBets = 0;
    gameMovie.latTay_btn->visible = false;
    gameMovie.statusGiaTriBaiCuaUserChinh->showStatusBai(0);
    BettingMatch::clearUI();
}

void GUIProcess::breakOff() {
    nextCard.stop();
    lateResult.stop();
    gameMovie.latTay_btn->visible = false;
    BettingMatch::breakOff();
}

// Who has folded has nothing to show.
void GUIProcess::showButtons() {
    BettingMatch::showButtons();
    if (MPlayerNo() > 0) return;
    gameMovie.latTay_btn->visible = false;
    gameMovie.statusGiaTriBaiCuaUserChinh->showStatusBai(0);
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
    board.currentPlayer = base::integer(message, Keys::RAISE_FIRST_PLAYER);
    playerGoFirst = base::integer(message, Keys::PLAYER_GO_FIRST, 1);
    currentRound = 1;
    shownHand = {};
    for (int number : board.playing()) {
        Cards dealt = cardsFor(number, message);
        if (number == MPlayerNo()) mine = dealt;
        if (dealt.size() > 1) dealt[1] = cards::back; // his own turns over when all have theirs
        showHand(number, dealt);
    }
    dealTo(board.playing(playerGoFirst), {1, 0});
}

// The hole card lies first.
void GUIProcess::showHand(int player, const Cards& dealt) {
    auto seat = gameMovie.seatOf(player);
    if (!seat) return;
    Cards row = dealt;
    if (row.size() > 1) std::swap(row[0], row[1]);
    seat->row->show(row);
}

// Each card is in the deck once, and a hand has five.
bool GUIProcess::isDealt(const Cards& told) const {
    auto lies = [this](int card) {
        for (int number = 1; number <= board.totalPlayer; ++number) {
            auto seat = gameMovie.seatOf(number);
            if (seat && std::ranges::count(seat->row->Cards(), card) > 0) return true;
        }
        return false;
    };
    return currentRound >= 4 ||
           std::ranges::any_of(told, [&](int card) { return card != cards::back && lies(card); });
}

void GUIProcess::ReceiveNextCard(const Json& message) {
    Cards dealt = cards::readCards(base::member(message, Keys::LIST_CARD), true);
    if (isDealt(dealt)) return; // it may be told twice
    beginRound();
    ++currentRound;
    justHaveOneUserHaveCoin = base::flag(message, Keys::JUST_ONE_USER_HAVE_COIN);
    board.currentPlayer = base::integer(message, Keys::RAISE_FIRST_PLAYER);
    playerGoFirst = base::integer(message, Keys::PLAYER_GO_FIRST, 1);
    // The last one may be for its owner's eyes alone. Some servers list the others' backs with it.
    bool isHidden = currentRound >= 4 && hasRule(CompoLuatXiTo::LUAT_TAY_LA_THU_5);
    bool isOnlyMine = isHidden && dealt.size() == 1;
    std::size_t place = 0;
    for (int number : board.receivers(dealt.size())) {
        bool isMine = number == MPlayerNo();
        std::size_t at = isOnlyMine ? 0 : place++;
        int card = (isHidden && !isMine) || at >= dealt.size() ? cards::back : dealt[at];
        if (isMine && card != cards::back) mine.push_back(card);
        auto seat = gameMovie.seatOf(number);
        if (!seat || seat->hasFolded()) continue;
        seat->row->add(card);
        seat->row->at(seat->row->Cards().size() - 1)->visible = false;
    }
    gatherSoon();
    justHaveOneUserHaveCoin ? dealNextCard() : nextCard.restart();
}

void GUIProcess::dealNextCard() {
    dealTo(board.playing(playerGoFirst), {static_cast<std::size_t>(currentRound)});
}

void GUIProcess::layCards() {
    landAll();
    auto seat =
        gameMovie.seatOf(numberOf(Global::getInstance().MyInfo().userId())); // also when he has folded
    auto hidden = seat ? seat->row->at(0) : nullptr;
    if (hidden && hidden->id == cards::back && mine.size() > 1) seat->row->turn(0, mine[1]);
    showValue();
}

void GUIProcess::dealt() {
    layCards();
    if (mine.size() == 3 && MPlayerNo() > 0) gameMovie.latTay_btn->visible = true; // once a match
    if (currentRound == 1) return isMyTurn() && !isOpened() ? openBetting() : void();
    if (hasBegun) return; // somebody was faster than his cards
    int next = justHaveOneUserHaveCoin ? betting::NextAction::NO_ACTION : betting::NextAction::TO_OR_NOT;
    processNextAction(board.currentPlayer, next, 0);
}

// Somebody has bet, even if he has left since.
bool GUIProcess::isOpened() const {
    return isFacingCall() || std::ranges::any_of(board.inHand(), [this](int number) {
               return board.getUserByPlayerNo(number)->coinFollow > 0;
           });
}

// Who opens a match puts in a bet without being asked, and once more if the club doesn't take it: it may
// still deal. Then he is asked.
void GUIProcess::openBetting() {
    ++openingBets;
    sendMove(XiToRequests::sendTo(betCoin(), static_cast<Id>(Global::getInstance().matchId),
                                  board.startMatchTime));
}

void GUIProcess::refused() {
    bool isOpening = isWaiting && !hasBegun; // until then his turn has no clock
    isOpening ? processNextAction(board.currentPlayer, betting::NextAction::TO_OR_NOT, 0)
              : BettingMatch::refused();
}

void GUIProcess::showValue() {
    bool plays = MPlayerNo() > 0 && mine.size() > 1;
    gameMovie.statusGiaTriBaiCuaUserChinh->showStatusBai(plays ? XiToRule::getGiaTriBai(mine) : 0);
    if (!plays) return;
    if (auto seat = gameMovie.seatOf(MPlayerNo())) seat->row->mark({mine[1]}); // nobody else sees it
}

// --- Bets.

void GUIProcess::ReceiveUserTheo(const Json& message) { call(message, Keys::USER_CALLING_COIN); }

void GUIProcess::ReceiveUserUpBo(const Json& message) {
    int player = base::integer(message, Keys::PLAYER_NO);
    // Whoever folds before the third card leaves a little, which the club pays.
    if (currentRound == 1) {
        double left = betCoin() * 5 / 100;
        board.pots.add(left);
        stake(player, left);
    }
    fold(player);
}

// --- The player's turn.

// The opening bet is followed without a question.
bool GUIProcess::isOffered(int action) const {
    return currentRound > 1 || action != betting::NextAction::FOLLOW_OR_NOT;
}

// With two cards there is nothing to decide.
void GUIProcess::playTurnSound() {
    if (currentRound > 1 || !hasRule(CompoLuatXiTo::LUAT_TU_DONG_THEO_2LA)) BettingMatch::playTurnSound();
}

betting::Point GUIProcess::ownChips(int) const { return gameMovie.boxTo->middle(); }

void GUIProcess::offerRaise(double stack) {
    // Who should have opened has left, or his line was cut before: he opens once the cards lie.
    if (currentRound == 1 && !isOpened() && openingBets < 2) return isDealing ? void() : openBetting();
    gameMovie.boxTo->offer(betCoin(), stack);
    gameMovie.boxTo->showTo();
}

void GUIProcess::offerCall(double amount, double stack) {
    gameMovie.boxTo->offer(betCoin(), stack);
    gameMovie.boxTo->showTheo(amount);
}

void GUIProcess::takeOfferBack() {
    gameMovie.boxTo->closeMenu();
    gameMovie.boxTo->MoveOut();
}

bool GUIProcess::isAsked() const { return gameMovie.boxTo->isIn(); }

void GUIProcess::onFold() { answer(XiToRequests::sendUpBo()); }
void GUIProcess::onCall() { answer(XiToRequests::sendTheoVaKhongTo(toCall, MPlayerNo()), true); }
void GUIProcess::onCheck() { answer(XiToRequests::sendKhongTo()); }

void GUIProcess::onRaise(double amount) {
    if (!(amount > 0)) return;
    isFacingCall() ? answer(XiToRequests::sendTheoVaTo(amount, MPlayerNo(), board.startMatchTime), true)
                   : answer(XiToRequests::sendTo(amount, static_cast<Id>(Global::getInstance().matchId),
                                                 board.startMatchTime));
}

void GUIProcess::onShowHoleCard() {
    gameMovie.host.playSoundClick();
    gameMovie.latTay_btn->visible = false;
    shownHand = {mine[0], mine[1]};
    send(XiToRequests::sendLatTay());
}

} // namespace xito
