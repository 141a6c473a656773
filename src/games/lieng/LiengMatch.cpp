#include "games/lieng/LiengMatch.h"
#include "base/Text.h"
#include "games/lieng/Lieng.h"
#include "games/lieng/rules/LiengProtocol.h"
#include "session/Global.h"
#include "stage/Stage.h"
#include <nlohmann/json.hpp>

namespace lieng {

using namespace std::chrono_literals;
using Command = LiengCommand;
using Keys = LiengJSONKeys;
using betting::NextAction;
using session::Global;

LiengMatch::LiengMatch(Lieng& table) : BettingMatch(table, 5), lieng(table), showDown(table, *this) {
    hear(Command::START_GAME, &LiengMatch::ReceiveStartGame);
    hear(-1, &LiengMatch::ReceiveErrorMessage);
    hear(Command::RAND_CARD, &LiengMatch::ReceiveDealing);
    hearMove(Command::THEO, &LiengMatch::ReceiveCalling, "ccn");
    hearMove(Command::TO, &LiengMatch::ReceiveUserTo, Keys::COIN_FOLLOW);
    hearMove(Command::KHONG_TO, &LiengMatch::ReceiveUserKhongTo, Keys::COIN_FOLLOW);
    hearMove(Command::UP_BO, &LiengMatch::ReceiveFolding, Keys::CALL_COIN);
    hear(Command::LIST_COIN_GROUP, &LiengMatch::ReceivePots);
    hear(Command::RETURN_COIN, &LiengMatch::ReceiveReturnCoin);
    hear(Command::DON_TAY, &LiengMatch::ReceiveDonTay);
    hear(Command::OPEN_CARD_FAKE, &LiengMatch::ReceiveOpenCardFake);
    hear(Command::USER_LEAVE, &LiengMatch::ReceiveUserLeave);
}

void LiengMatch::clearUI() {
    showDown.stopClock();
    if (anteing) anteing->stop();
    typeCard = point = 0;
    canShowHand = false;
    BettingMatch::clearUI();
}

void LiengMatch::breakOff() {
    if (anteing) anteing->stop();
    canShowHand = false;
    BettingMatch::breakOff();
}

void LiengMatch::showButtons() {
    BettingMatch::showButtons();
    lieng.btnShowHand->visible = canShowHand && MPlayerNo() > 0;
}

std::string LiengMatch::nameOf(int type, int points) const {
    MoreInfo info({});
    info.typeCard = type;
    std::string name = info.getMyMoreInfo(lieng.texts());
    return type == MoreInfo::NUT ? std::to_string(points) + " " + name : name;
}

// --- The deal and the ante.

void LiengMatch::ReceiveStartGame(const Json& message) {
    auto me = Global::getInstance().MyInfo();
    bool hasLeft = numberOf(me.userId()) > 0 && !me.isPlayer(); // since the last one
    start(base::member(message, Keys::UPDATE_INFO));
    if (hasLeft) board.userExit(me.userId());
    lieng.hideOffer();
    lieng.hasNewOwner = false;
    lieng.huPhinh->betCoin = Global::getInstance().getRoomBetCoin();
    dealerPlayerNo = base::integer(message, Keys::DEALER);
    layPlayers();
}

void LiengMatch::ReceiveDealing(const Json& message) {
    beginRound();
    // Who has come back right before it may have been told of the antes that are paid now.
    board.pots.reset();
    lieng.huPhinh->clear();
    lieng.host.globalComponents().compoNotify().Hide(); // of a match that is over
    board.startMatchTime = base::text(message, Keys::START_TIME);
    ante = coins(message, Keys::AUTO_BET_COIN);
    board.currentPlayer = base::integer(message, Keys::CURRENT_PLAYER);
    firstAction = base::integer(message, Keys::NEXT_ACTION, NextAction::NO_ACTION);
    typeCard = base::integer(message, Keys::TYPE);
    point = base::integer(message, Keys::POINT);
    auto self = board.getUserById(Global::getInstance().MyInfo().userId());
    Json mine;
    if (self && self->isAvailable)
        mine = base::element(base::listOf(message, Keys::LIST_CARDS),
                             static_cast<std::size_t>(self->playerNo - 1));
    if (!mine.empty() && takeSeat(*self)) { // he had no place in it yet
        layPlayers();
        lieng.hideOffer();
    }
    showHands(mine);
    dealTo(board.playing(base::integer(message, Keys::FIRST_PLAYER_RECEIVE_CARD, 1)), {0, 1, 2});
}

// Three backs for everybody but the player himself.
void LiengMatch::showHands(const Json& own) {
    Cards mine = cards::readCards(own);
    for (int number = 1; number <= board.totalPlayer; ++number) {
        auto user = board.getUserByPlayerNo(number);
        auto seat = lieng.seatOf(number);
        if (!seat || !user || user->isExit) continue;
        bool isMine = user->userId == Global::getInstance().MyInfo().userId() && mine.size() == 3;
        seat->row->show(isMine ? mine : Cards(3, cards::back));
    }
}

// The ante: from one player after the other, also from who has left since. A moment later all of it goes into
// the pot.
void LiengMatch::dealt() {
    landAll(); // who had put the program aside has seen none of them fly
    std::vector<cards::Ref<stage::Motion>> steps;
    for (int player = 1; player <= board.totalPlayer; ++player) {
        steps.push_back(stage::step(100ms, {this, [this, player] {
                                                if (!(ante > 0)) return;
                                                board.pots.add(ante);
                                                stake(player, ante);
                                                stage::Stage::current().speaker.play("chip");
                                            }}));
    }
    steps.push_back(stage::step(1000ms, {this, &LiengMatch::gatherAntes}));
    anteing = stage::sequence(std::move(steps));
    anteing->play();
}

// What has been bet meanwhile, while the program was put aside, stays before its players.
void LiengMatch::gatherAntes() {
    if (!hasBegun || !(ante > 0)) return moveCoinInBoard({this, &LiengMatch::beginBets});
    betting::Pots antes(board.pots.most());
    for (int number = 1; number <= board.totalPlayer; ++number) {
        antes.add(ante);
        auto player = board.getUserByPlayerNo(number);
        auto seat = lieng.seatOf(number);
        if (!player || !seat) continue;
        player->coinFollow = std::max(0.0, player->coinFollow - ante);
        seat->stake->show(player->coinFollow, lieng.huPhinh->betCoin);
    }
    lieng.huPhinh->show(antes);
    beginBets();
}

// Somebody may have been faster.
void LiengMatch::beginBets() {
    if (!Global::getInstance().isPlaying() || isEnding()) return;
    if (!hasBegun) processNextAction(board.currentPlayer, firstAction, 0);
    showOwnHand();
}

void LiengMatch::showOwnHand() {
    if (auto seat = lieng.seatOf(MPlayerNo()))
        seat->showHand(nameOf(typeCard, point), betting::UserSeat_mc::Tag::open);
    canShowHand = true;
    showButtons();
}

// --- Bets.

// Who calls nothing is told only as the one whose turn ends.
void LiengMatch::ReceiveCalling(const Json& message) {
    if (coins(message, Keys::CALL_COIN) > 0) call(message, Keys::CALL_COIN);
}

void LiengMatch::ReceiveFolding(const Json& message) { fold(base::integer(message, Keys::PLAYER_NO)); }

void LiengMatch::ReceivePots(const Json& message) {
    ante = 0; // it is in them
    ReceiveListCoinGroup(message);
}

// What a player brings during the show-down shows with his new stack.
void LiengMatch::ReceiveDonTay(const Json& message) {
    auto player = board.getUserById(base::readId(base::member(message, Keys::USER_ID)).value_or(0));
    bool isAwaited = player && !player->isExit && isEnding() && Global::getInstance().isPlaying();
    if (!isAwaited) return ReceiveUserDonTay(message);
    player->coin += coins(message, Keys::COIN_DONTAY);
}

// --- The player's turn.

void LiengMatch::offerRaise(double stack) {
    lieng.boxTo->offer(Global::getInstance().getRoomBetCoin(), stack, 0);
    lieng.boxTo->showTo();
}

void LiengMatch::offerCall(double amount, double stack) {
    lieng.boxTo->offer(Global::getInstance().getRoomBetCoin(), stack, amount);
    lieng.boxTo->showTheo(amount);
}

void LiengMatch::takeOfferBack() { lieng.boxTo->MoveOut(); }
bool LiengMatch::isAsked() const { return lieng.boxTo->isIn(); }
betting::Point LiengMatch::ownChips(int face) const { return lieng.boxTo->chipsOf(face); }

void LiengMatch::onFold() { answer(LiengRequests::sendUpBo(MPlayerNo())); }
void LiengMatch::onCall() { answer(LiengRequests::sendTheoVaKhongTo(toCall, MPlayerNo()), true); }
void LiengMatch::onCheck() { answer(LiengRequests::sendKhongTo(MPlayerNo())); }

void LiengMatch::onRaise(double amount) {
    if (!(amount > 0)) return;
    answer(isFacingCall() ? LiengRequests::sendTheoVaTo(amount, MPlayerNo(), board.startMatchTime)
                          : LiengRequests::sendTo(amount, MPlayerNo(), board.startMatchTime));
}

void LiengMatch::onShowHand() {
    lieng.host.playSoundClick();
    canShowHand = false;
    if (int me = MPlayerNo()) send(LiengRequests::sendShowHand(me));
    showButtons();
}

// --- The end.

std::string LiengMatch::updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) {
    landAll();
    breakOff();
    lieng.isMatchAskedFor = false;
    moveCoinInBoard();
    MatchResult result(resultData, moreInfo);
    showDown.openCardUserAndShowResultMatch(result, textOf(result));
    return "";
}

// Who has won most leads.
std::string LiengMatch::textOf(const MatchResult& result) const {
    auto lines = result.lines;
    std::ranges::stable_sort(lines, std::greater(), &table::ResultLine::coins);
    for (auto& line : lines) {
        if (auto info = result.of(line.userId)) line.notes = nameOf(info->typeCard, info->point);
    }
    return table::resultText(std::move(lines));
}

// --- A match that is under way.

void LiengMatch::showMatch(const Json& match) {
    start(base::member(match, Keys::UPDATE_INFO));
    lieng.huPhinh->betCoin = Global::getInstance().getRoomBetCoin();
    // Whoever plays may not be told it again.
    auto& startTime = base::member(match, Keys::START_TIME);
    if (!startTime.is_null()) board.startMatchTime = base::text(startTime);
    dealerPlayerNo = numberOf(base::readId(base::member(match, Keys::DEALER)).value_or(0));
    layPlayers();
    if (!board.isAnybodyPlaying()) return lieng.clearPlayers();
    if (base::flag(match, Keys::DEAL_CARD)) showHands(base::member(match, Keys::LIST_CARDS));
    restore(base::member(match, Keys::GROUP_COIN_DATA));
}

void LiengMatch::processGameDataForViewer(const Json& match) {
    if (match.is_object()) showMatch(match);
}

void LiengMatch::processGameDataForReconnect(const Json& data) {
    if (!data.is_object() || !base::member(data, Keys::ERROR_MSG).is_null()) return;
    auto& global = Global::getInstance();
    auto& match = base::member(data, Keys::MATCH_DATA);
    bool runs = isUnderWay(base::member(match, Keys::UPDATE_INFO));
    bool mayDeal = base::flag(data, Keys::DEALER), plays = base::flag(data, Keys::IS_PLAYER);
    clearUI();
    board.resetBoard();
    lieng.clearPlayers();
    global.setPlaying(runs && !mayDeal);
    if (mayDeal) global.dealerId = global.MyInfo().userId();
    lieng.laySeatsOut();
    showLastResult(base::member(data, Keys::DATARESULT));
    lieng.hideOffer();
    lieng.setDisplayDealerButton(global.whoDeals());
    if (runs && plays) return mayDeal ? void() : resume(match);
    if (match.is_object()) lieng.processGameDataForViewer(match);
    if (!runs) lieng.offerMissingCoins();
}

void LiengMatch::resume(const Json& match) {
    showMatch(match);
    typeCard = base::integer(match, Keys::TYPE);
    point = base::integer(match, Keys::POINT);
    bool isDealt = base::flag(match, Keys::DEAL_CARD);
    if (isDealt) showOwnHand();
    canShowHand = isDealt && !base::flag(match, Keys::LAT_TAY);
    int seconds = base::whole(coins(match, Keys::TIME_REMAIN) / 1000);
    processNextAction(base::integer(match, Keys::CURRENT_PLAYER),
                      base::integer(match, Keys::NEXT_ACTION, NextAction::NO_ACTION),
                      coins(match, Keys::COIN_FOLLOW), seconds > 0 ? std::optional(seconds) : std::nullopt);
}

// Of a match that ended while he was away.
void LiengMatch::showLastResult(const Json& data) {
    if (!data.is_object()) return;
    MatchResult result(base::member(data, "rd"), base::text(data, "rmi"));
    std::string text = textOf(result);
    if (text.empty()) return;
    if (Global::getInstance().isPlaying()) return lieng.host.globalComponents().setMatchResult(text);
    for (auto& player : result.players) {
        if (lieng.seats->of(player.userId)) lieng.setStack(player.userId, player.coin);
    }
    lieng.host.finishMatch(text);
}

} // namespace lieng
