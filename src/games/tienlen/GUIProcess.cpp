#include "games/tienlen/GUIProcess.h"
#include "games/tienlen/Sounds.h"
#include "games/tienlen/TienLenMN.h"
#include "net/VF.h"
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

// Where cards land at another player's panel, and how much further each next one: for each place, 1 is that
// of a player at the bottom whom one only watches.
struct Landing {
    stage::Point offset, step;
    float rotation;
} constexpr landings[] = {{{-131, 70}, {15, 0}, -180},
                          {{-70, 55}, {0, 15}, -90},
                          {{55, 70}, {15, 0}, -180},
                          {{-10, 55}, {0, 15}, -90}};

} // namespace

GUIProcess::GUIProcess(TienLenMN& gameMovie)
    : gameMovie(gameMovie), timerToShowAllCard(5s, this, &GUIProcess::processAfterDealCard, 1),
      timerToClearTable(
          2s, base::Call<>(gameMovie.downCardLayer.get(), &cards::ThrownPile::removeCurrentCards), 1) {}

void GUIProcess::playMove(const Json& message) {
    static const std::map<int, void (GUIProcess::*)(const Json&)> handlers{
        {Command::RAND_CARD, &GUIProcess::ReceiveDealCard},
        {Command::AUTO_WIN, &GUIProcess::ReceiveAutoWin},
        {Command::DOWN_CARD, &GUIProcess::ReceiveDownCard},
        {Command::PASS_PLAY, &GUIProcess::ReceivePassPlay},
        {Command::USER_LEAVE, &GUIProcess::ReceiveUserLeave},
        {Command::USER_FINISH, &GUIProcess::ReceiveUserFinish},
        {Command::LIST_USER_FINISH, &GUIProcess::ReceiveListUserFinish},
        {Command::REMAIN_CARD, &GUIProcess::ReceiveRemainCard},
        {Command::END_ROUND, &GUIProcess::ReceiveEndRound},
        {Command::NEXT_PLAYER, &GUIProcess::ReceiveNextPlayer},
        {Command::ACTIVE_LAY_LUOT, &GUIProcess::ReceiveActiveLayLuot},
        {Command::LAY_LUOT, &GUIProcess::ReceiveLayLuot},
        {Command::SUB_COIN_START_MATCH, &GUIProcess::recieveSubCoinWhenStartMatch},
        {Command::CHO_LAY_LUOT, &GUIProcess::choLayLuot},
        {Command::GET_LIST_CARD_ON_ERROR, &GUIProcess::getListCardOnError},
        {Command::GROUP_COMMAND, &GUIProcess::receiveGroupCommand}};
    auto found = handlers.find(base::integer(message, Keys::COMMAND, -1));
    if (found == handlers.end()) {
        return net::VF::showLog("There is no command name = " + base::text(message, Keys::COMMAND));
    }
    (this->*found->second)(message);
    showButtons();
}

void GUIProcess::receiveGroupCommand(const Json& message) {
    for (auto& each : base::listOf(message, Keys::LIST_GROUP)) playMove(each);
}

// --- Who is who.

int GUIProcess::MPlayerNo() {
    auto self = Global::getInstance().MyInfo();
    auto user = self.isPlayer() ? mainBoard.getUserById(self.userId()) : nullptr;
    return user && user->isAvailable ? user->playerNo : 0;
}

TienLenUser* GUIProcess::userOf(const Json& message, const char* key) {
    auto user = mainBoard.getUserByPlayerNo(base::integer(message, key));
    return user && user->playerNo > 0 ? user : nullptr;
}

GUIProcess::Panel* GUIProcess::panelOf(int playerNo) {
    return gameMovie.seats->at(mainBoard.getPositionByPlayerNo(playerNo));
}

UserSeat_mc* GUIProcess::overlayOf(int playerNo) {
    auto panel = panelOf(playerNo);
    return panel ? panel->find<UserSeat_mc>("UserSeat_mc") : nullptr;
}

bool GUIProcess::countsCards() const {
    return Global::getInstance().getRoomRules() == CompoLuatTienLen::LUAT_DEM_LA;
}

std::optional<BoxCardsOwner::Situation> GUIProcess::situation() {
    if (!gameMovie.isCheckAutoChooseCard()) return {};
    auto user = me();
    // Who has taken the turn has to beat what lay there before.
    bool beatsPrevious = mainBoard.currentCards.empty() && mainBoard.isLayLuot;
    return {{beatsPrevious ? previousCardsDown : mainBoard.currentCards, !user || user->isInRound}};
}

// --- What shows.

// All that can be pressed follows from whose turn it is.
void GUIProcess::showButtons() {
    auto& hand = *gameMovie.CardOwner;
    int mine = MPlayerNo();
    bool plays = mine > 0 && !isDealing && Global::getInstance().isPlaying() && !hand.Cards().empty();
    bool isMyTurn = plays && mainBoard.currentPlayer == mine;
    bool mustLead = mainBoard.currentCards.empty() && !mainBoard.isLayLuot;
    auto show = [this](cards::ActionButton& button, bool shown) {
        button.visible = shown;
        if (button.isEnabled() == isWaiting) button.setEnabled(!isWaiting);
    };
    gameMovie.yourTurn->visible = isMyTurn;
    show(*gameMovie.play_btn, isMyTurn && !hand.selectedCards().empty());
    show(*gameMovie.pass_btn, isMyTurn && !mustLead);
    show(*gameMovie.layLuot_btn, plays && !isMyTurn && mayLayLuot);
    auto& hint = *gameMovie.hieuUngLayLuot_mc;
    if (!hint.visible && gameMovie.layLuot_btn->visible) hint.gotoAndPlay(1);
    hint.visible = gameMovie.layLuot_btn->visible;
    showOwnPanel();
}

// It makes room for the hand.
void GUIProcess::showOwnPanel() {
    gameMovie.seats->each(
        [this](Panel& panel) { panel.setAside(panel.isMe && !gameMovie.CardOwner->Cards().empty()); });
}

// Who has none doesn't play, and is dimmed.
void GUIProcess::showNumbers() {
    gameMovie.seats->each([this](Panel& panel) {
        auto user = mainBoard.getUserById(panel.UserId);
        panel.setNoPlayer(user ? user->playerNo : 0);
    });
}

void GUIProcess::hideAllClock() {
    gameMovie.turnSound.stop();
    gameMovie.seats->each([](Panel& panel) { panel.StopClock(); });
}

// The match is decided: nobody has anything more to do in it.
void GUIProcess::endTurns() {
    hideAllClock();
    mainBoard.currentPlayer = 0;
    mayLayLuot = false;
    showButtons();
}

void GUIProcess::enableTimer(int playerNo) {
    hideAllClock();
    if (auto panel = panelOf(playerNo)) startClock(*panel, Global::getInstance().betTime);
    if (playerNo == MPlayerNo()) gameMovie.PlaySound(TLMNConstants::TOI_LUOT);
}

// The player's own panel lies under his cards: he reads the seconds in the bar.
void GUIProcess::startClock(Panel& panel, int seconds) {
    if (panel.isMe) {
        auto left = gameMovie.yourTurn->find<stage::Text>("seconds");
        panel.setUpdateTimerClockFunction({left, [left, seconds](float passed) {
                                               float rest = std::ceil(static_cast<float>(seconds) - passed);
                                               left->setText(std::to_string(static_cast<int>(rest)));
                                           }});
    }
    panel.StartClock(seconds);
}

void GUIProcess::clearUI() {
    timerToShowAllCard.stop();
    timerToClearTable.stop();
    isDealing = isWaiting = mayLayLuot = false;
    previousCardsDown.clear();
    listCardDen.clear();
    endings = {};
    hideAllClock();
    gameMovie.compoChiaBai->stopDealCards();
    gameMovie.downCardLayer->removeAllCards();
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.openHands->removeAll();
    gameMovie.seats->each([](Panel& panel) {
        if (auto overlay = panel.find<UserSeat_mc>("UserSeat_mc")) overlay->reset();
        panel.resetNewMatch();
    });
    startHand();
    showButtons();
}

// With nothing left of the match before.
void GUIProcess::startHand() {
    auto& hand = *gameMovie.CardOwner;
    hand.RemoveAll();
    hand.removeEffectCardFirstPlay();
    hand.isAlreadySelectedAutomatically = hand.isPassPlay = hand.isGiet3Bich = false;
}

// --- The deal.

void GUIProcess::recieveSubCoinWhenStartMatch(const Json&) { isSubCoinWhenStartMatch = isLuatTLMN41 = true; }

void GUIProcess::ReceiveDealCard(const Json& message) {
    auto& global = Global::getInstance();
    global.setPlaying(true);
    global.isStandUpAfterPlaying = false;
    global.listUserWillBeStandUp.clear();
    gameMovie.hideStartButton();
    gameMovie.deck->removeAll();
    clearUI();
    mainBoard.updatePlayerInfo(base::member(message, Keys::UPDATE_PLAYER_INFO));
    showNumbers();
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

    std::vector<cards::CompoChiaBai::Seat> flights;
    int next = std::max(1, mainBoard.currentPlayer);
    for (int i = 0; i < mainBoard.totalPlayer; ++i, next = mainBoard.getNextUser(next)) {
        auto panel = panelOf(next);
        if (!panel) continue;
        if (next == mine) {
            flights.push_back({next, {gameMovie.CardOwner->x, gameMovie.CardOwner->y}, {96, 0}, 2});
        } else {
            const Landing& landing = landings[std::clamp(panel->IndexStartFromMe, 1, 4) - 1];
            flights.push_back(
                {next,
                 {panel->x + landing.offset.x - landing.step.x, panel->y + landing.offset.y - landing.step.y},
                 landing.step,
                 1.05f,
                 landing.rotation});
        }
    }
    isDealing = true;
    timerToShowAllCard.restart();
    gameMovie.compoChiaBai->DealCards(flights, rounds);
    gameMovie.raise(session::DealCardEvent(session::DealCardEvent::REQUEST_START_GAME_SUCCESSFULLY));
    if (std::exchange(isSubCoinWhenStartMatch, false)) {
        for (int n = 1; n <= mainBoard.totalPlayer; ++n) {
            if (auto panel = panelOf(n)) panel->showEffectCoin(-global.betCoin);
        }
    }
}

void GUIProcess::onFinishDealCards(session::DealCardEvent& event) {
    if (event.data.UserIndex == MPlayerNo()) gameMovie.CardOwner->showCardByIndex(event.data.CurrentNumCard);
}

// When the last card has landed, or when that should have happened long ago.
void GUIProcess::processAfterDealCard() {
    timerToShowAllCard.stop();
    if (!std::exchange(isDealing, false) || !Global::getInstance().isPlaying()) return;
    gameMovie.compoChiaBai->stopDealCards();
    gameMovie.CardOwner->showAll();
    gameMovie.CardOwner->Sort();
    enableTimer(mainBoard.currentPlayer);
    showButtons();
    if (mainBoard.isAutoWin && MPlayerNo() > 0) gameMovie.send(TLMNRequests::autoWin());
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
        gameMovie.refuse(reason.empty() ? gameMovie.text("CardInValid") : reason);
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
        hand.isAlreadySelectedAutomatically = false;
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
            play.push_back({id, {hand.x + card->x, hand.y + card->y}, hand.WCARD, hand.HCARD});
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
    if (user->playerNo == MPlayerNo()) {
        gameMovie.CardOwner->isAlreadySelectedAutomatically = false;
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
    if (cards.empty()) return gameMovie.refuse(gameMovie.text("NotSelectCard"));
    if (!mainBoard.checkCardsToDown(cards, user)) {
        bool lacksCard = user->isFirstPlay && Rule::getType(cards) != 0;
        if (lacksCard) hand.effectCardFirstPlay(user->cardFirstPlay);
        gameMovie.refuse(gameMovie.text(lacksCard ? "RequireLessCard" : "CardInValid"));
        return hand.select({});
    }
    isWaiting = true;
    hand.isAlreadySelectedAutomatically = false;
    showButtons();
    gameMovie.send(TLMNRequests::downCard(cards, user->playerNo, mainBoard.startMatchTime));
}

void GUIProcess::Pass_btn_Click() {
    auto user = me();
    if (!user) return;
    gameMovie.host.playSoundClick();
    gameMovie.CardOwner->select({});
    user->isInRound = false;
    isWaiting = true;
    showButtons();
    gameMovie.send(TLMNRequests::passPlay(user->playerNo, mainBoard.startMatchTime));
}

void GUIProcess::LayLuot_btn_Click() {
    gameMovie.host.playSoundClick();
    isWaiting = true;
    showButtons();
    gameMovie.send(TLMNRequests::layLuot());
}

void GUIProcess::onTimeOut(session::TimeOverEvent& event) {
    if (int mine = MPlayerNo(); mine > 0 && event.data.playerNo == mine)
        gameMovie.send(TLMNRequests::timeOut(mine));
}

} // namespace tienlen
