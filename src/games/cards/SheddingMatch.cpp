#include "games/cards/SheddingMatch.h"
#include "games/cards/CardTable.h"
#include "games/cards/rules/SheddingProtocol.h"
#include "session/Global.h"
#include <nlohmann/json.hpp>

namespace cards {

using namespace std::chrono_literals;
using Keys = SheddingJSONKeys;
using Command = SheddingCommand;
using session::Global;

SheddingMatch::SheddingMatch(CardTable& table, std::unique_ptr<SheddingBoard> fresh, Cloth cloth,
                             int handSize)
    : CardMatch(table, std::move(fresh)), hand(cloth.hand), pile(cloth.pile), openHands(cloth.openHands),
      handSize(handSize), timerToClearTable(2s, base::Call<>(&pile, &ThrownPile::removeCurrentCards), 1) {
    hearDeal(Command::RAND_CARD, &SheddingMatch::ReceiveDealCard);
    hear(Command::DOWN_CARD, &SheddingMatch::ReceiveDownCard);
    hear(Command::PASS_PLAY, &SheddingMatch::ReceivePassPlay);
    hear(Command::USER_LEAVE, &SheddingMatch::ReceiveUserLeave);
    hear(Command::REMAIN_CARD, &SheddingMatch::ReceiveRemainCard);
    hear(Command::END_ROUND, &SheddingMatch::ReceiveEndRound);
    hear(Command::NEXT_PLAYER, &SheddingMatch::ReceiveNextPlayer);
}

SheddingPlayer* SheddingMatch::userOf(const Json& message, const char* key) {
    auto user = board.getUserByPlayerNo(base::integer(message, key));
    return user && user->playerNo > 0 ? user : nullptr;
}

void SheddingMatch::clearUI() {
    timerToClearTable.stop();
    remaining.clear();
    pile.removeAllCards();
    openHands.removeAll();
    hand.RemoveAll();
    hand.isCompleted = false;
    CardMatch::clearUI();
}

void SheddingMatch::userExit(Id user) {
    if (user == Global::getInstance().MyInfo().userId()) hand.RemoveAll();
    CardMatch::userExit(user);
}

void SheddingMatch::breakOff() {
    board.currentPlayer = 0;
    CardMatch::breakOff();
}

void SheddingMatch::processGameDataForViewer(const Json& data) {
    Global::getInstance().setPlaying(true);
    takePlayers(base::member(data, Keys::MATCH_DATA));
    takeStartTime(data);
    showButtons();
}

void SheddingMatch::takeStartTime(const Json& match) {
    std::string time = base::text(match, Keys::START_TIME);
    if (!time.empty()) board.startMatchTime = time;
}

// --- The deal.

void SheddingMatch::ReceiveDealCard(const Json& message) {
    start(base::member(message, Keys::UPDATE_PLAYER_INFO));
    board.sttMatch = base::integer(message, Keys::STT_MATCH);
    board.isAutoWin = base::flag(message, Keys::AUTO_WIN);
    if (MPlayerNo() > 0) {
        board.startMatchTime = base::text(message, Keys::START_TIME);
        hand.AddCards(readCards(base::member(message, Keys::LIST_CARD)));
    }
    auto first = userOf(message, Keys::PLAYER_GO_FIRST);
    deal(first ? first->playerNo : 1, handSize, {.place = inRow({hand.x, hand.y}, {96, 0}), .scale = 2});
}

void SheddingMatch::dealt() {
    hand.showAll();
    hand.Sort();
    if (board.isTurnOf(board.currentPlayer)) enableTimer(board.currentPlayer);
}

// --- Turns.

bool SheddingMatch::isInPlay() {
    return MPlayerNo() > 0 && board.currentPlayer > 0 && !isDealing && Global::getInstance().isPlaying() &&
           !hand.Cards().empty();
}
bool SheddingMatch::isMyTurn() { return isInPlay() && board.isTurnOf(MPlayerNo()); }

void SheddingMatch::ReceiveNextPlayer(const Json& message) {
    if (auto user = userOf(message)) giveTurn(*user, message);
}

// A turn may be named again while it runs, as when somebody leaves: he has no more time for it then, and his
// move still waits for its answer.
void SheddingMatch::giveTurn(SheddingPlayer& user, const Json& message) {
    takeRound(user, message);
    bool goesOn = board.isTurnOf(user.playerNo);
    board.giveTurn(user.playerNo);
    if (!goesOn && user.playerNo == MPlayerNo()) isWaiting = false;
    if (isDealing) return;
    hand.showAll();
    bool isFirst = board.previousCardsDown.empty(); // the deal may have named him, before it began
    if (!goesOn || isFirst) enableTimer(user.playerNo);
}

// Whoever has nothing to beat leads a new round, and is in it though he has passed in the last one.
void SheddingMatch::takeRound(SheddingPlayer& user, const Json& message) {
    if (base::flag(message, Keys::IS_END_ROUND)) {
        board.beginRound();
        forgetPasses();
    }
    auto& isIn = base::member(message, Keys::IS_IN_ROUND);
    if (!isIn.is_null()) user.isInRound = base::flag(isIn) || board.currentCards.empty();
}

// The next player may have been named before.
void SheddingMatch::endTurn(int playerNo) {
    if (playerNo == MPlayerNo()) isWaiting = false;
    if (!board.isTurnOf(playerNo)) return;
    board.hasMoved = true;
    hideAllClock();
}

void SheddingMatch::resumeTurn(int playerNo, const Json& timeLeft) {
    board.giveTurn(playerNo);
    auto left = base::readInteger(timeLeft);
    enableTimer(playerNo, left ? std::optional(*left / 1000) : std::nullopt);
}

void SheddingMatch::showNotInRound(int playerNo, bool isOut) {
    if (auto panel = panelOf(playerNo)) panel->setPassed(isOut);
}

void SheddingMatch::forgetPasses() {
    for (int n = 1; n <= board.totalPlayer; ++n) showNotInRound(n, false);
}

// What he still has never left his hand.
bool SheddingMatch::isRefused(const Json& message) {
    std::string reason = base::text(message, Keys::ERROR_MSG);
    if ((reason + base::text(message, Keys::ERROR_CODE)).empty()) return false;
    if (MPlayerNo() == 0) return true;
    bool isPlay = base::integer(message, Keys::COMMAND) == Command::DOWN_CARD;
    if (reason.empty() && isPlay) reason = textOfRefusal();
    if (!reason.empty()) table.refusal->say(reason);
    refused();
    return true;
}

void SheddingMatch::ReceiveDownCard(const Json& message) {
    if (isRefused(message)) return;
    Cards cards = readCards(base::member(message, Keys::LIST_CARD));
    auto user = userOf(message);
    std::ranges::sort(cards);
    bool isKnown = cards == board.previousCardsDown; // it may be told again after a cut line
    if (!user || cards.empty() || isKnown) return;
    endTurn(user->playerNo);
    played(*user, cards);
    layDown(cards, user->playerNo);
    if (user->playerNo == MPlayerNo()) {
        table.refusal->visible = false;
        hand.isCompleted = false;
        hand.removeCards(cards);
    }
    board.currentCards = board.previousCardsDown = cards;
}

// What the player holds flies from his hand, everything else from the seat.
void SheddingMatch::layDown(const Cards& cards, int playerNo) {
    auto panel = panelOf(playerNo);
    std::vector<ThrownPile::Start> play;
    for (int id : asShown(cards)) {
        if (auto card = hand.getCardMC(id)) {
            play.push_back({id, {hand.x + card->x, hand.y + card->y}, hand.form.width, hand.form.height});
        } else if (panel) {
            play.push_back({id, {panel->x, panel->y}});
        }
    }
    if (!play.empty()) pile.addDownCards(play, panel ? panel->IndexStartFromMe : 1);
}

void SheddingMatch::ReceivePassPlay(const Json& message) {
    auto user = userOf(message);
    if (isRefused(message) || !user) return;
    endTurn(user->playerNo);
    user->isInRound = false;
    if (user->playerNo == MPlayerNo()) {
        table.refusal->visible = false;
        hand.isCompleted = false;
    } else {
        showNotInRound(user->playerNo, true);
    }
    passed(*user);
    if (base::flag(message, Keys::IS_END_ROUND)) endRound();
}

void SheddingMatch::endRound() {
    pile.removeCardsThrew();
    pile.removeCurrentCards();
    board.beginRound();
}

// Of whoever leaves out of turn a club may name the one who sits behind him: he has the turn only when that
// ends the round.
void SheddingMatch::ReceiveUserLeave(const Json& message) {
    auto next = userOf(message, Keys::NEXT_PLAYER);
    if (!next) return;
    bool isRoundOver = base::flag(message, Keys::IS_END_ROUND);
    if (isRoundOver) endRound();
    if (isRoundOver || board.currentPlayer == base::integer(message, Keys::PLAYER_NO))
        giveTurn(*next, message);
}

// A cut is paid.
void SheddingMatch::ReceiveEndRound(const Json& message) {
    auto show = [&](const char* who, const char* amount) {
        auto panel = table.seats->at(base::integer(message, who));
        double coins = base::number(message, amount);
        if (panel && !std::isnan(coins)) panel->showEffectCoin(coins);
    };
    show(Keys::PLAYER_CHAT_HEO, Keys::COIN_WIN);
    show(Keys::PLAYER_BI_CHAT_HEO, Keys::COIN_LOSE);
}

// --- The end.

void SheddingMatch::ReceiveRemainCard(const Json& message) {
    remaining.clear();
    for (auto& each : base::listOf(message, Keys::LIST_CARD)) remaining.push_back(readCards(each));
}

void SheddingMatch::openAllHands() {
    forgetPasses();
    for (int n = 1; n <= board.totalPlayer; ++n) {
        auto number = static_cast<std::size_t>(n);
        if (number <= remaining.size() && !remaining[number - 1].empty()) openHand(n, remaining[number - 1]);
    }
    breakOff();
    pile.coverAllCard();
    timerToClearTable.restart();
}

void SheddingMatch::openHand(int playerNo, Cards cards) {
    auto panel = panelOf(playerNo);
    if (!panel) return;
    if (playerNo == MPlayerNo()) hand.RemoveAll();
    std::ranges::sort(cards);
    openHands.open(*panel, cards).raise(cardsToRaise(playerNo, cards));
}

// --- The player's moves.

void SheddingMatch::Play_btn_Click() {
    auto user = me();
    if (!user || board.currentPlayer != user->playerNo) return;
    table.host.playSoundClick();
    Cards cards = hand.selectedCards();
    if (!board.checkCardsToDown(cards, user)) return refuse(cards);
    hand.isCompleted = false;
    sendMove(SheddingRequests::downCard(cards, user->playerNo, board.startMatchTime));
}

void SheddingMatch::Pass_btn_Click() {
    auto user = me();
    if (!user) return;
    table.host.playSoundClick();
    hand.select({});
    sendMove(SheddingRequests::passPlay(user->playerNo, board.startMatchTime));
}

} // namespace cards
