#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/Sounds.h"
#include "games/tienlen/TienLenMN.h"
#include "games/tienlen/rules/SmartSelection.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

namespace tienlen {

using namespace std::chrono_literals;
using Keys = TLMNJSONKeys;
using Command = TLMNCommand;
using Rule = TienLenMNRule;
using session::Global;

namespace {

constexpr int rounds = 13;

} // namespace

GUIProcess::GUIProcess(TienLenMN& gameMovie)
    : CardMatch(gameMovie, std::make_unique<TienLenBoard>()), gameMovie(gameMovie),
      timerToClearTable(
          2s, base::Call<>(gameMovie.downCardLayer.get(), &cards::ThrownPile::removeCurrentCards), 1) {
    hear(Command::RAND_CARD, &GUIProcess::ReceiveDealCard);
    hear(Command::AUTO_WIN, &GUIProcess::ReceiveAutoWin);
    hear(Command::DOWN_CARD, &GUIProcess::ReceiveDownCard);
    hear(Command::PASS_PLAY, &GUIProcess::ReceivePassPlay);
    hear(Command::USER_LEAVE, &GUIProcess::ReceiveUserLeave);
    hear(Command::USER_FINISH, &GUIProcess::ReceiveUserFinish);
    hear(Command::LIST_USER_FINISH, &GUIProcess::ReceiveListUserFinish);
    hear(Command::REMAIN_CARD, &GUIProcess::ReceiveRemainCard);
    hear(Command::END_ROUND, &GUIProcess::ReceiveEndRound);
    hear(Command::NEXT_PLAYER, &GUIProcess::ReceiveNextPlayer);
    hear(Command::ACTIVE_LAY_LUOT, &GUIProcess::ReceiveActiveLayLuot);
    hear(Command::LAY_LUOT, &GUIProcess::ReceiveLayLuot);
    hear(Command::SUB_COIN_START_MATCH, &GUIProcess::recieveSubCoinWhenStartMatch);
    hear(Command::CHO_LAY_LUOT, &GUIProcess::choLayLuot);
    hear(Command::GET_LIST_CARD_ON_ERROR, &GUIProcess::getListCardOnError);
    hear(Command::GROUP_COMMAND, &GUIProcess::receiveGroupCommand);
}

void GUIProcess::receiveGroupCommand(const Json& message) {
    for (auto& each : base::listOf(message, Keys::LIST_GROUP)) playMove(each);
}

// --- Who is who.

TienLenUser* GUIProcess::userOf(const Json& message, const char* key) {
    auto user = mainBoard.getUserByPlayerNo(base::integer(message, key));
    return user && user->playerNo > 0 ? user : nullptr;
}

UserSeat_mc* GUIProcess::overlayOf(int playerNo) {
    auto panel = panelOf(playerNo);
    return panel ? panel->find<UserSeat_mc>("UserSeat_mc") : nullptr;
}

bool GUIProcess::countsCards() const {
    return Global::getInstance().getRoomRules() == CompoLuatTienLen::LUAT_DEM_LA;
}

std::optional<Cards> GUIProcess::complete(const Cards& picked) {
    if (!gameMovie.isCheckAutoChooseCard()) return {};
    auto user = me();
    auto& hand = gameMovie.CardOwner->Cards();
    // Who has taken the turn has to beat what lay there before.
    bool beatsPrevious = mainBoard.currentCards.empty() && mainBoard.isLayLuot;
    auto& toBeat = beatsPrevious ? previousCardsDown : mainBoard.currentCards;
    if (!toBeat.empty()) {
        Cards found = SmartSelection::selectCardAutomatically(picked, toBeat, hand, !user || user->isInRound);
        return found.empty() ? std::nullopt : std::optional(found);
    }
    if (picked.size() != 2 || hand.size() <= 2) return {};
    return SmartSelection::arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(picked, hand);
}

// --- What shows.

// All that can be pressed follows from whose turn it is.
void GUIProcess::showButtons() {
    auto& hand = *gameMovie.CardOwner;
    int mine = MPlayerNo();
    bool plays = mine > 0 && !isDealing && Global::getInstance().isPlaying() && !hand.Cards().empty();
    bool isMyTurn = plays && mainBoard.currentPlayer == mine;
    bool mustLead = mainBoard.currentCards.empty() && !mainBoard.isLayLuot;
    bool maySteal = plays && !isMyTurn && mayLayLuot;
    gameMovie.turnBar->show(isMyTurn,
                            {isMyTurn && !hand.selectedCards().empty() ? gameMovie.play_btn.get() : nullptr,
                             isMyTurn && !mustLead ? gameMovie.pass_btn.get() : nullptr,
                             maySteal ? gameMovie.layLuot_btn.get() : nullptr},
                            isWaiting);
    auto& hint = *gameMovie.hieuUngLayLuot_mc;
    if (!hint.visible && maySteal) hint.gotoAndPlay(1);
    hint.visible = maySteal;
    makeRoomForHand(!hand.Cards().empty());
}

void GUIProcess::playTurnSound() { gameMovie.PlaySound(TLMNConstants::TOI_LUOT); }

// The match is decided: nobody has anything more to do in it.
void GUIProcess::endTurns() {
    hideAllClock();
    mainBoard.currentPlayer = 0;
    mayLayLuot = false;
    showButtons();
}

void GUIProcess::clearUI() {
    timerToClearTable.stop();
    mayLayLuot = false;
    previousCardsDown.clear();
    listCardDen.clear();
    endings = {};
    gameMovie.downCardLayer->removeAllCards();
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.openHands->removeAll();
    gameMovie.seats->each([](Panel& panel) {
        if (auto overlay = panel.find<UserSeat_mc>("UserSeat_mc")) overlay->reset();
    });
    startHand();
    CardMatch::clearUI();
}

void GUIProcess::userExit(Id user) {
    if (user == Global::getInstance().MyInfo().userId()) gameMovie.CardOwner->RemoveAll();
    CardMatch::userExit(user);
}

// With nothing left of the match before.
void GUIProcess::startHand() {
    auto& hand = *gameMovie.CardOwner;
    hand.RemoveAll();
    hand.removeEffectCardFirstPlay();
    hand.isCompleted = hand.isPassPlay = hand.isGiet3Bich = false;
}

// --- The deal.

void GUIProcess::recieveSubCoinWhenStartMatch(const Json&) { isSubCoinWhenStartMatch = isLuatTLMN41 = true; }

void GUIProcess::ReceiveDealCard(const Json& message) {
    start(base::member(message, Keys::UPDATE_PLAYER_INFO));
    mainBoard.sttMatch = base::integer(message, Keys::STT_MATCH);
    mainBoard.isAutoWin = base::flag(message, Keys::AUTO_WIN);
    int mine = MPlayerNo();
    if (mine > 0) {
        mainBoard.startMatchTime = base::text(message, Keys::START_TIME);
        gameMovie.CardOwner->AddCards(readCards(base::member(message, Keys::LIST_CARD)));
    }
    if (auto first = userOf(message, Keys::PLAYER_GO_FIRST)) {
        mainBoard.currentPlayer = first->playerNo;
        first->isFirstPlay = mainBoard.sttMatch == 0;
        first->cardFirstPlay = first->isFirstPlay ? base::integer(message, Keys::CARD_FIRST_PLAY, -1) : -1;
    }

    auto& hand = *gameMovie.CardOwner;
    deal(mainBoard.currentPlayer, rounds, {.place = cards::inRow({hand.x, hand.y}, {96, 0}), .scale = 2});
    if (std::exchange(isSubCoinWhenStartMatch, false)) {
        for (int n = 1; n <= mainBoard.totalPlayer; ++n) {
            if (auto panel = panelOf(n)) panel->showEffectCoin(-Global::getInstance().betCoin);
        }
    }
}

void GUIProcess::landed(int round) { gameMovie.CardOwner->showCardByIndex(round); }

void GUIProcess::dealt() {
    gameMovie.CardOwner->showAll();
    gameMovie.CardOwner->Sort();
    enableTimer(mainBoard.currentPlayer);
    if (mainBoard.isAutoWin && MPlayerNo() > 0) send(TLMNRequests::autoWin());
}

// --- Turns.

void GUIProcess::ReceiveNextPlayer(const Json& message) {
    auto user = userOf(message);
    if (!user) return;
    isWaiting = false;
    user->isInRound = base::flag(message, Keys::IS_IN_ROUND);
    mainBoard.currentPlayer = user->playerNo;
    bool isNewRound = base::flag(message, Keys::IS_END_ROUND);
    if (isNewRound) {
        gameMovie.CardOwner->isPassPlay = false;
        mainBoard.currentCards.clear();
    }
    if (!isDealing) {
        gameMovie.CardOwner->showAll();
        enableTimer(user->playerNo);
    }
    auto overlay = overlayOf(user->playerNo);
    if (overlay && base::integer(message, Keys::INHERITANCE_NOPLAYER) == user->playerNo) {
        overlay->showTextHuongSoai(true);
    }
    for (auto& each : base::listOf(message, Keys::LIST_USER)) showNotInRound(base::integer(each), false);
}

void GUIProcess::showNotInRound(int playerNo, bool isOut) {
    if (auto panel = panelOf(playerNo)) panel->setPassed(isOut);
    if (auto overlay = overlayOf(playerNo)) overlay->showEffectNotInRound(isOut);
}

void GUIProcess::ReceiveDownCard(const Json& message) {
    auto& hand = *gameMovie.CardOwner;
    Cards cards = readCards(base::member(message, Keys::LIST_CARD));
    std::string reason = base::text(message, Keys::ERROR_MSG);
    if (MPlayerNo() > 0 && !(reason + base::text(message, Keys::ERROR_CODE)).empty()) {
        isWaiting = false;
        hand.AddCards(cards);
        hand.showAll();
        gameMovie.refusal->say(reason.empty() ? gameMovie.text("CardInValid") : reason);
        return;
    }
    auto user = userOf(message);
    if (!user || cards.empty()) return;
    isWaiting = mainBoard.isLayLuot = user->isFirstPlay = false;
    user->cardFirstPlay = -1;
    std::sort(cards.begin(), cards.end());
    if (auto overlay = overlayOf(user->playerNo)) overlay->showTextHuongSoai(false);

    gameMovie.PlaySound(cards.size() > 2 ? TLMNConstants::DOWN_CARD_2 : TLMNConstants::DOWN_CARD_1);
    int before = Rule::getType(mainBoard.currentCards), type = Rule::getType(cards);
    bool isStrong = type == Rule::DOITHONG || type == Rule::TUQUY;
    if (isStrong && (before == Rule::COCHAI || before == Rule::DOIHAI || before == Rule::DOITHONG ||
                     before == Rule::TUQUY)) {
        gameMovie.PlaySound(TLMNConstants::CHAT_NE);
    } else if (type == Rule::SANH && before == Rule::SANH && cards.size() >= 5) {
        gameMovie.PlaySound(TLMNConstants::DUNG_LAI);
    }

    layDown(cards, user->playerNo);
    if (user->playerNo == MPlayerNo()) {
        hand.isCompleted = false;
        hand.removeCards(cards);
    }
    mainBoard.previousPlayer = user->playerNo;
    mainBoard.currentCards = previousCardsDown = cards;
}

// What the player holds flies from his hand, everything else from the seat.
void GUIProcess::layDown(const Cards& cards, int playerNo) {
    auto panel = panelOf(playerNo);
    auto& hand = *gameMovie.CardOwner;
    std::vector<cards::ThrownPile::Start> play;
    for (int id : cards) {
        if (auto card = hand.getCardMC(id)) {
            play.push_back({id, {hand.x + card->x, hand.y + card->y}, hand.form.width, hand.form.height});
        } else if (panel) {
            play.push_back({id, {panel->x, panel->y}});
        }
    }
    if (play.empty()) return;
    gameMovie.downCardLayer->addDownCards(play, panel ? panel->IndexStartFromMe : 1);
    gameMovie.hieuUngGiaTriBai->show(cards);
}

void GUIProcess::ReceivePassPlay(const Json& message) {
    auto user = userOf(message);
    if (!user) return;
    isWaiting = mainBoard.isLayLuot = false;
    mainBoard.previousPlayer = user->playerNo;
    gameMovie.PlaySound(TLMNConstants::BO_LUOT);
    if (user->playerNo == MPlayerNo()) {
        gameMovie.CardOwner->isCompleted = false;
        gameMovie.CardOwner->isPassPlay = true;
    } else {
        showNotInRound(user->playerNo, true);
    }
    if (base::flag(message, Keys::IS_END_ROUND)) endRound();
}

void GUIProcess::endRound() {
    gameMovie.downCardLayer->removeCardsThrew();
    gameMovie.downCardLayer->removeCurrentCards();
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.CardOwner->isPassPlay = false;
    mainBoard.currentCards.clear();
}

// --- With four consecutive pairs a player who is out of the round may take the turn.

void GUIProcess::ReceiveActiveLayLuot(const Json& message) {
    auto user = userOf(message);
    if (user && user->playerNo == MPlayerNo()) mayLayLuot = base::flag(message, Keys::IS_ACTIVE_BUTTON);
}

void GUIProcess::choLayLuot(const Json&) {
    gameMovie.host.gameScreen().NoticeTLMN(gameMovie.text("WaitingTakeNewRound"));
}

void GUIProcess::ReceiveLayLuot(const Json& message) {
    auto user = userOf(message);
    if (!user) return;
    if (user->playerNo == MPlayerNo()) gameMovie.CardOwner->isPassPlay = false;
    isWaiting = user->isInRound = false;
    mainBoard.isLayLuot = true;
    mainBoard.currentPlayer = user->playerNo;
    enableTimer(user->playerNo);
}

void GUIProcess::getListCardOnError(const Json& message) {
    Cards cards = readCards(base::member(message, Keys::LIST_CARD));
    if (cards.empty() || MPlayerNo() == 0) return;
    isWaiting = false;
    auto& hand = *gameMovie.CardOwner;
    hand.RemoveAll();
    hand.AddCards(cards);
    hand.Sort(false);
    hand.showAll();
}

// --- The player's moves. Offline the answers come before send() returns, and may begin a new match.

void GUIProcess::Play_btn_Click() {
    auto& hand = *gameMovie.CardOwner;
    auto user = me();
    if (!user || mainBoard.currentPlayer != user->playerNo) return;
    gameMovie.host.playSoundClick();
    Cards cards = hand.selectedCards();
    if (cards.empty()) return gameMovie.refusal->say(gameMovie.text("NotSelectCard"));
    if (!mainBoard.checkCardsToDown(cards, user)) {
        bool lacksCard = user->isFirstPlay && Rule::getType(cards) != 0;
        if (lacksCard) hand.effectCardFirstPlay(user->cardFirstPlay);
        gameMovie.refusal->say(gameMovie.text(lacksCard ? "RequireLessCard" : "CardInValid"));
        return hand.select({});
    }
    isWaiting = true;
    hand.isCompleted = false;
    showButtons();
    send(TLMNRequests::downCard(cards, user->playerNo, mainBoard.startMatchTime));
}

void GUIProcess::Pass_btn_Click() {
    auto user = me();
    if (!user) return;
    gameMovie.host.playSoundClick();
    gameMovie.CardOwner->select({});
    user->isInRound = false;
    isWaiting = true;
    showButtons();
    send(TLMNRequests::passPlay(user->playerNo, mainBoard.startMatchTime));
}

void GUIProcess::LayLuot_btn_Click() {
    gameMovie.host.playSoundClick();
    isWaiting = true;
    showButtons();
    send(TLMNRequests::layLuot());
}

void GUIProcess::onTimeOut() { send(TLMNRequests::timeOut(MPlayerNo())); }

} // namespace tienlen
