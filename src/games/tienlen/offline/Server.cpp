/*
 * Runs a match as a state machine. aiStartGame() deals, then requests from the table, the turn
 * timer and the bot timer all lead to downCard() or passPlay(), which let the round helper find
 * the next player. wait() records the state, the active player and the deadline before the message
 * about the next turn goes out, so that whatever the table does in answer meets the new state.
 * endMatch() stops both timers, settles the coins and leaves the server ready for another deal.
 */
#include "games/tienlen/offline/Server.h"
#include <nlohmann/json.hpp>

namespace tienlen::offline {

using namespace std::chrono_literals;

namespace {

constexpr base::Time autoWinTime = 2s, botTime = 2s;
constexpr int betsPerFactor = TLMNResultCaculator::betsPerFactor;

// Names stand in texts that are cut at these signs.
std::string plainName(std::string name) {
    for (char& each : name) {
        // A separator inside a name would split its field in two, so it becomes a blank and the
        // length stays the same.
        if (std::string_view(",;|").find(each) != std::string_view::npos) each = ' ';
    }
    return name;
}

} // namespace

Server::Server(OfflineTable& table)
    : table(table), dealerUserId(people[0].userId), botTimer(botTime, this, &Server::playBot, 1) {
    timer.count = 1;
}

void Server::showAllCoins() {
    for (int number = 1; number <= static_cast<int>(people.size()); ++number)
        updateCoinUser(number, coins(number));
}

void Server::updateCoinUser(int playerNo, double amount) {
    // Player numbers start at 1, the entries of people at 0.
    Person& person = people[static_cast<std::size_t>(playerNo - 1)];
    person.coins = amount;
    table.showCoins(person.userId, amount);
}

void Server::aiStartGame() {
    // Also refuses while an instant win is waiting to be announced, since that match isn't
    // finished yet.
    if (gameState != State::NOT_START && gameState != State::FINISH) return;
    std::vector<TLMNUser> users;
    for (int number = 1; auto& each : people) {
        users.push_back({each.userId, number, plainName(number == 1 ? table.playerName() : each.name)});
        ++number;
    }
    showAllCoins();
    gameState = State::DEALLING;
    mayTakeTurn.clear();
    mainBoard = std::make_unique<Board>(std::move(users), firstTakesAll);
    // Must come before the lines below, which read the active player and isAutoWin from the dealt
    // board. The winners of the last instant win go into the deal as well.
    mainBoard->DealCards(STTMatch == 0, dealerUserId, autoWinUserList);
    mainBoard->roundHelper.resetNewRound(mainBoard->activePlayer);
    if (mainBoard->isAutoWin) {
        gameState = State::WAIT_SEND_AUTOWIN;
        timer.call = {this, &Server::autoWin};
        timer.restart(autoWinTime);
    } else {
        wait(State::WAIT_DOWNCARD, mainBoard->activePlayer);
    }
    // Sent after the state is set, because the table handles a message completely before the call
    // returns. The count goes up only here, so the deal above still saw 0 for a first match.
    table.playMove(mainBoard->dealMessage(STTMatch++, 1));
    suggestPlay();
}

void Server::cancelMatch() {
    timer.stop();
    botTimer.stop();
    // The board stays, so match() still returns it, but in this state moves are ignored and a new
    // deal is allowed.
    gameState = State::FINISH;
    STTMatch = 0;
    dealerUserId = people[0].userId;
}

void Server::handlePlayMoveRequest(int playerNo, const Json& body) {
    int command = base::integer(body, TLMNJSONKeys::COMMAND, -1);
    // Handled before the check for a running turn, because the state is then WAIT_SEND_AUTOWIN;
    // autoWin() tests that itself.
    if (command == TLMNCommand::AUTO_WIN) return autoWin();
    bool running = gameState == State::WAIT_DOWNCARD || gameState == State::WAIT_DOWNORPASS;
    if (!running || playerNo < 1 || playerNo > mainBoard->count()) return;
    TLMNUser& player = mainBoard->player(playerNo);
    // Comes before the test for the active player, as the one who takes a turn is by definition
    // not on turn. The offer in mayTakeTurn is what entitles him.
    if (command == TLMNCommand::LAY_LUOT) {
        if (mayTakeTurn.contains(playerNo) && mainBoard->activePlayer != playerNo) layLuot(player);
        return;
    }
    if (playerNo != mainBoard->activePlayer) return;
    if (command == TLMNCommand::DOWN_CARD) {
        Cards cards = readCards(base::member(body, TLMNJSONKeys::CARDS));
        // Each card must be in his hand and be named once: a request for 5 and 5 is refused even
        // if he holds the 5.
        bool holds = !cards.empty() && std::all_of(cards.begin(), cards.end(), [&](int card) {
            return Rule::isExistInThisArr(card, player.cards) &&
                   std::count(cards.begin(), cards.end(), card) == 1;
        });
        cards::sortDown(cards);
        if (holds) downCard(player, cards);
    } else if (command == TLMNCommand::PASS_PLAY) {
        // Whoever leads a round can't pass, so in WAIT_DOWNCARD the request is dropped.
        if (gameState == State::WAIT_DOWNORPASS) passPlay(player);
    } else if (command == TLMNCommand::AUTO_MOVE) {
        autoMove(player);
    }
}

void Server::wait(State state, int player) {
    gameState = state;
    mainBoard->activePlayer = player;
    // Looks up the active player when the time is over, not when the timer is set.
    timer.call = {this, [this] { autoMove(mainBoard->player(mainBoard->activePlayer)); }};
    // Whoever may pass gets a moment more, so that his own clock at the table ends first.
    timer.restart(state == State::WAIT_DOWNCARD ? turnTime : turnTime + 2ms);
}

void Server::offerTurn(int actor, bool hasPassed) {
    mayTakeTurn.clear();
    for (int number : persons) {
        TLMNUser& player = mainBoard->player(number);
        if (!player.isAvailable) continue;
        bool may = mainBoard->mayTakeTurn(player, actor, hasPassed);
        if (may) mayTakeTurn.insert(number);
        // Sent for a refusal too, so that an offer made earlier is withdrawn at the table.
        table.playMove(MessageBuilder::userHas4DoiThong(number, may));
    }
}

void Server::autoWin() {
    // The timer and a request can both arrive here; the first one ends the match, and the state
    // then stops the second.
    if (gameState != State::WAIT_SEND_AUTOWIN) return;
    STTMatch = 0;
    Json message;
    autoWinUserList = mainBoard->handleAutoWin(message);
    table.playMove(message);
    endMatch();
}

// The cuts of a closed round are paid when the next one is led.
void Server::openRound() {
    RoundHelperEx& round = mainBoard->roundHelper;
    // Clears the flag while reading it, so a closed round is settled once. After a pass has closed
    // it, the round was already reset, and doing that again with the same leader changes nothing.
    if (!std::exchange(mainBoard->isHandleEndRound, false)) return;
    round.resetNewRound(round.getPlayerStartNextRound());
    if (!round.isCut2Round) return;
    caculateCut2EndRound();
    round.isCut2Round = round.isHavingUserLayLuot = false;
}

void Server::downCard(TLMNUser& player, const Cards& cards) {
    // Must come first: it pays the old chain and clears the last cards before the new play is
    // entered in both.
    openRound();
    RoundHelperEx& round = mainBoard->roundHelper;
    int type = Rule::getType(cards);
    mainBoard->lastDownCards = cards;
    player.removeCardDown(cards);
    mainBoard->cut2Helper.playerDownCard(player.playerNo, type, cards);
    round.playerDownCard(player, type, cards);
    player.gotLuot = false;
    mainBoard->denTrangHelper.playerDownCard(player.playerNo);

    Board::Ending ending = mainBoard->checkAndHandleEndMatchWhenDownCard(player, cards);
    for (auto& message : ending.before) table.playMove(message);
    table.playMove(MessageBuilder::downCard(player.playerNo, cards));
    for (auto& message : ending.after) table.playMove(message);
    // From here on no particular card is asked of whoever leads.
    mainBoard->cardFirstPlay = -1;
    if (!ending.isOver) moveOn(player);
    // A player who has just gone out doesn't wait for the next lead; the chain is settled now.
    if (!player.isAvailable) caculateCut2EndRound();
    ending.isOver ? endMatch() : suggestPlay();
}

// Who is next after a play.
void Server::moveOn(TLMNUser& player) {
    RoundHelperEx& round = mainBoard->roundHelper;
    // The round isn't reset yet. If somebody takes the turn, layLuot() drops this flag and the old
    // round goes on with its cards still to be beaten; otherwise openRound() resets it at the next
    // play.
    mainBoard->isHandleEndRound = round.isEndRound;
    mainBoard->previousPlayer = player.playerNo;
    int next = round.isEndRound ? round.getPlayerStartNextRound() : round.getActivePlayerNo();
    int heir = round.isEndRound && round.isInheritanceRound ? next : -1;
    wait(round.isEndRound ? State::WAIT_DOWNCARD : State::WAIT_DOWNORPASS, next);
    table.playMove(MessageBuilder::nextPlayer(next, round.isEndRound, heir, round.listPlayerInRound));
    offerTurn(player.playerNo, false);
    if (round.isEndRound && round.isCut2Round) {
        for (auto& user : mainBoard->users) user.gotLuot = false;
    }
}

void Server::passPlay(TLMNUser& player) {
    RoundHelperEx& round = mainBoard->roundHelper;
    mainBoard->denTrangHelper.playerPassPlay(player.playerNo);
    round.playerPass(player);
    bool isEnd = mainBoard->isHandleEndRound = round.isEndRound;
    int heir = -1;
    if (isEnd) {
        mainBoard->previousPlayer = -1;
        int leader = round.getPlayerStartNextRound();
        // Read before resetNewRound(), which clears isInheritanceRound.
        if (round.isInheritanceRound) heir = leader;
        round.resetNewRound(leader);
        wait(State::WAIT_DOWNCARD, leader);
    } else {
        wait(State::WAIT_DOWNORPASS, round.getActivePlayerNo());
    }
    table.playMove(MessageBuilder::passPlay(player.playerNo, mainBoard->activePlayer, isEnd));
    table.playMove(MessageBuilder::nextPlayer(mainBoard->activePlayer, isEnd, heir, round.listPlayerInRound));
    offerTurn(player.playerNo, true);
    suggestPlay();
}

void Server::layLuot(TLMNUser& player) {
    mainBoard->isHandleEndRound = false;
    mainBoard->roundHelper.layLuot(player);
    player.gotLuot = true;
    wait(State::WAIT_DOWNORPASS, player.playerNo);
    table.playMove(MessageBuilder::playerLayLuot(player.playerNo));
    // No bot needs to be started here, since the turn is offered to persons only. A bot timer
    // still running finds in playBot() that the turn isn't a bot's.
    offerTurn(player.playerNo, false);
}

// Whoever lets his time run out passes, or leads with his lowest card; but never with the 3 of spades from a
// full hand.
void Server::autoMove(TLMNUser& player) {
    if (gameState == State::WAIT_DOWNORPASS) return passPlay(player);
    // Hands are sorted from high to low, so the last card is the lowest. With all 13 cards and the
    // 3 of spades at index 12, index 11 is played.
    bool isFullWithThree = player.cards.size() == player.fullCards.size() && player.cards.back() == 0;
    downCard(player, {player.cards[player.cards.size() - (isFullWithThree ? 2 : 1)]});
}

// The last player who was cut pays for the whole chain, as far as he can.
void Server::caculateCut2EndRound() {
    CutHEOHelper& chain = mainBoard->cut2Helper;
    PaidCards worth = chain.value();
    bool isHavePoint = chain.isHavePoint();
    // The worth is taken out before the reset and the two numbers after it, so reset() has to
    // leave the numbers in place.
    chain.reset();
    if (!isHavePoint) return;
    TLMNUser &cutter = mainBoard->player(chain.getCuterNo()), &cut = mainBoard->player(chain.getCuteeNo());
    if (cut.cards.empty()) return;
    // The records get the full worth, while the coins below are limited: whoever owes 3000 and has
    // 500 pays 500, and with nothing or less he pays nothing.
    cutter.result += worth;
    cut.result += -worth;
    double amount =
        std::clamp(worth.value() * betCoin * betsPerFactor, 0.0, std::max(0.0, coins(cut.playerNo)));
    updateCoinUser(cutter.playerNo, coins(cutter.playerNo) + amount);
    updateCoinUser(cut.playerNo, coins(cut.playerNo) - amount);
    table.playMove(MessageBuilder::caculateEndRound(cutter.playerNo, cut.playerNo, amount));
}

void Server::endMatch() {
    timer.stop();
    botTimer.stop();
    std::vector<Cards> hands;
    for (auto& user : mainBoard->users) hands.push_back(user.cards);
    // The hands are shown before handleEndMatch() works out the results.
    table.playMove(MessageBuilder::remainCard(hands));
    // This user is handed to the next deal as the dealer.
    dealerUserId = mainBoard->handleEndMatch().userId;
    gameState = State::FINISH;
    saveData();
}

void Server::saveData() {
    Json rows = Json::array();
    auto order = mainBoard->ranking();
    for (TLMNUser* user : order) {
        // The coins before already contain the cuts paid during the match. Here a loss isn't
        // limited, so an account can fall below 0.
        double won = user->result.moneyWinFactor * betCoin * betsPerFactor, before = coins(user->playerNo);
        rows.push_back({user->userId, won, before, 1, 0, user->nik});
        updateCoinUser(user->playerNo, before + won);
    }
    table.showResult(rows, mainBoard->resultText(order));
}

bool Server::isBotsTurn() const {
    bool waits = gameState == State::WAIT_DOWNCARD || gameState == State::WAIT_DOWNORPASS;
    return waits && !persons.contains(mainBoard->activePlayer);
}

void Server::suggestPlay() {
    if (isBotsTurn()) botTimer.restart();
}

// Chosen only now: the turn may have moved on since.
void Server::playBot() {
    // A person may have taken the turn, or the match may have ended, while the timer ran.
    if (!isBotsTurn()) return;
    TLMNUser& bot = mainBoard->player(mainBoard->activePlayer);
    Cards cards = gameState == State::WAIT_DOWNCARD
                      ? aiPlayer.selectCardForFirstPlay(bot.cards, mainBoard->cardFirstPlay)
                      : aiPlayer.selectCardForNextPlay(mainBoard->lastDownCards, bot.cards);
    cards::sortDown(cards);
    // An empty choice means that the bot has nothing to play.
    cards.empty() ? passPlay(bot) : downCard(bot, cards);
}

} // namespace tienlen::offline
