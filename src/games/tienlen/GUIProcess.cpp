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

constexpr int cardsEach = 13;

} // namespace

GUIProcess::GUIProcess(TienLenMN& gameMovie)
    : SheddingMatch(gameMovie, std::make_unique<TienLenBoard>(),
                    {*gameMovie.CardOwner, *gameMovie.downCardLayer, *gameMovie.openHands}, cardsEach),
      gameMovie(gameMovie) {
    hear(Command::AUTO_WIN, &GUIProcess::ReceiveAutoWin);
    hear(Command::USER_FINISH, &GUIProcess::ReceiveUserFinish);
    hear(Command::LIST_USER_FINISH, &GUIProcess::ReceiveListUserFinish);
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
    auto& held = hand.Cards();
    // Who has taken the turn has to beat what lay there before.
    bool beatsPrevious = mainBoard.currentCards.empty() && mainBoard.isLayLuot;
    auto& toBeat = beatsPrevious ? mainBoard.previousCardsDown : mainBoard.currentCards;
    if (!toBeat.empty()) {
        Cards found = SmartSelection::selectCardAutomatically(picked, toBeat, held, !user || user->isInRound);
        return found.empty() ? std::nullopt : std::optional(found);
    }
    if (picked.size() != 2 || held.size() <= 2) return {};
    return SmartSelection::arrangeRaiseCardWhenDontHaveCurrentCardAndHaveTwoSelectedCards(picked, held);
}

// --- What shows.

// All that can be pressed follows from whose turn it is.
void GUIProcess::showButtons() {
    bool acts = isMyTurn();
    bool mustLead = mainBoard.currentCards.empty() && !mainBoard.isLayLuot;
    bool maySteal = isInPlay() && !acts && mayLayLuot;
    gameMovie.turnBar->show(acts,
                            {acts && !hand.selectedCards().empty() ? gameMovie.play_btn.get() : nullptr,
                             acts && !mustLead ? gameMovie.pass_btn.get() : nullptr,
                             maySteal ? gameMovie.layLuot_btn.get() : nullptr},
                            isWaiting);
    auto& hint = *gameMovie.hieuUngLayLuot_mc;
    if (std::exchange(hint.visible, maySteal) != maySteal) maySteal ? hint.gotoAndPlay(1) : hint.stop();
    makeRoomForHand(!hand.Cards().empty() && !gameMovie.CardOwner->isGiet3Bich);
}

void GUIProcess::playTurnSound() { gameMovie.PlaySound(TLMNConstants::TOI_LUOT); }

void GUIProcess::clearUI() {
    mayLayLuot = false;
    listCardDen.clear();
    endings = {};
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.seats->each([](Panel& panel) {
        if (auto overlay = panel.find<UserSeat_mc>("UserSeat_mc")) overlay->reset();
    });
    auto& own = *gameMovie.CardOwner;
    own.removeEffectCardFirstPlay();
    own.isPassPlay = own.isGiet3Bich = false;
    SheddingMatch::clearUI();
}

// --- The deal.

void GUIProcess::recieveSubCoinWhenStartMatch(const Json&) { isSubCoinWhenStartMatch = isLuatTLMN41 = true; }

void GUIProcess::ReceiveDealCard(const Json& message) {
    SheddingMatch::ReceiveDealCard(message);
    if (auto first = userOf(message, Keys::PLAYER_GO_FIRST)) {
        mainBoard.giveTurn(first->playerNo);
        // Whoever leaves out the 0 of a deal leaves out that of the lowest card, too.
        bool mayBeLowest = base::member(message, Keys::COMMAND).is_null();
        int card = base::integer(message, Keys::CARD_FIRST_PLAY, mayBeLowest ? 0 : -1);
        bool owesCard =
            mainBoard.sttMatch == 0 && first == me() && Rule::isExistInThisArr(card, hand.Cards());
        if (owesCard) mainBoard.cardFirstPlay = card;
    }
    if (std::exchange(isSubCoinWhenStartMatch, false)) {
        for (int n = 1; n <= mainBoard.totalPlayer; ++n) {
            if (auto panel = panelOf(n)) panel->showEffectCoin(-Global::getInstance().setup.betCoin);
        }
    }
}

void GUIProcess::dealt() {
    SheddingMatch::dealt();
    if (mainBoard.isAutoWin && MPlayerNo() > 0) send(TLMNRequests::autoWin());
}

// --- Turns.

void GUIProcess::ReceiveNextPlayer(const Json& message) {
    auto user = userOf(message);
    if (!user) return;
    if (base::flag(message, Keys::IS_END_ROUND)) gameMovie.CardOwner->isPassPlay = false;
    bool hasTaken = mainBoard.isLayLuot && mainBoard.isTurnOf(user->playerNo);
    SheddingMatch::ReceiveNextPlayer(message);
    if (hasTaken) user->isInRound = base::flag(message, Keys::IS_IN_ROUND); // else he still owes four pairs
    auto overlay = overlayOf(user->playerNo);
    if (overlay && base::integer(message, Keys::INHERITANCE_NOPLAYER) == user->playerNo) {
        overlay->showTextHuongSoai(true);
    }
    for (auto& each : base::listOf(message, Keys::LIST_USER)) showNotInRound(base::integer(each), false);
}

void GUIProcess::showNotInRound(int playerNo, bool isOut) {
    SheddingMatch::showNotInRound(playerNo, isOut);
    if (auto overlay = overlayOf(playerNo)) overlay->showEffectNotInRound(isOut);
}

void GUIProcess::played(TienLenUser& user, const Cards& cards) {
    mainBoard.isLayLuot = false;
    mainBoard.cardFirstPlay = -1;
    if (auto overlay = overlayOf(user.playerNo)) overlay->showTextHuongSoai(false);
    gameMovie.PlaySound(cards.size() > 2 ? TLMNConstants::DOWN_CARD_2 : TLMNConstants::DOWN_CARD_1);
    int before = Rule::getType(mainBoard.currentCards), type = Rule::getType(cards);
    bool isStrong = type == Rule::DOITHONG || type == Rule::TUQUY;
    if (isStrong && (before == Rule::COCHAI || before == Rule::DOIHAI || before == Rule::DOITHONG ||
                     before == Rule::TUQUY)) {
        gameMovie.PlaySound(TLMNConstants::CHAT_NE);
    } else if (type == Rule::SANH && before == Rule::SANH && cards.size() >= 5) {
        gameMovie.PlaySound(TLMNConstants::DUNG_LAI);
    }
    gameMovie.hieuUngGiaTriBai->show(cards);
}

void GUIProcess::passed(TienLenUser& user) {
    mainBoard.isLayLuot = false;
    gameMovie.PlaySound(TLMNConstants::BO_LUOT);
    if (user.playerNo == MPlayerNo()) gameMovie.CardOwner->isPassPlay = true;
}

void GUIProcess::endRound() {
    SheddingMatch::endRound();
    gameMovie.hieuUngGiaTriBai->hide();
    gameMovie.CardOwner->isPassPlay = false;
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
    if (user->playerNo == MPlayerNo()) gameMovie.CardOwner->isPassPlay = isWaiting = mayLayLuot = false;
    user->isInRound = false;
    mainBoard.isLayLuot = true;
    mainBoard.giveTurn(user->playerNo);
    enableTimer(user->playerNo);
}

void GUIProcess::getListCardOnError(const Json& message) {
    Cards cards = readCards(base::member(message, Keys::LIST_CARD));
    if (cards.empty() || MPlayerNo() == 0) return;
    hand.RemoveAll();
    hand.AddCards(cards);
    hand.Sort(false);
    hand.showAll();
    refused();
}

// --- The player's moves.

void GUIProcess::refuse(const Cards& cards) {
    if (cards.empty()) return gameMovie.refusal->say(gameMovie.text("NotSelectCard"));
    bool lacksCard = mainBoard.cardFirstPlay >= 0 && Rule::getType(cards) != 0;
    if (lacksCard) gameMovie.CardOwner->effectCardFirstPlay(mainBoard.cardFirstPlay);
    gameMovie.refusal->say(lacksCard ? gameMovie.text("RequireLessCard") : textOfRefusal());
    hand.select({});
}

std::string GUIProcess::textOfRefusal() const { return gameMovie.text("CardInValid"); }

void GUIProcess::LayLuot_btn_Click() {
    gameMovie.host.playSoundClick();
    sendMove(TLMNRequests::layLuot());
}

void GUIProcess::onTimeOut() { send(TLMNRequests::timeOut(MPlayerNo())); }

} // namespace tienlen
