/*
 * Runs a Tiến lên match at a club table by standing between the table and the judge, an offline
 * game server that this dealer owns. Moves from players, from the bot and from the clock all reach
 * the judge through judgeMove. His answers come back through playMove, showCoins and showResult,
 * which turn them into messages, payments and the next question to a player. Players go by their
 * number at the table, from 1, while the judge's coins and results name user ids, so numberOf
 * leads back from those.
 */
#include "club/TienLenDealer.h"
#include "club/Foreign.h"
#include "club/Person.h"
#include "games/tienlen/rules/TLMNProtocol.h"

namespace club {

using tienlen::Cards;
using tienlen::TLMNCommand;
using tienlen::TLMNRequests;
using Keys = tienlen::TLMNJSONKeys;
using Rule = tienlen::TienLenMNRule;
using State = tienlen::offline::Server::State;

namespace {

// Whether the first match begins with the 3 of spades, where whoever leads has it, and otherwise with
// anything.
bool beginsWith3OfSpades() { return hasHabit("a first match begins with the 3 of spades"); }

} // namespace

TienLenDealer::TienLenDealer(CardClub& table) : Dealer(table) {
    judge.turnTime = std::chrono::hours(1); // the club has its own clock
}

// An empty answer accepts the setup, and other text is the reason shown for refusing it. deal
// reads the same "rules" text again and takes "2" as the first takes all.
std::string TienLenDealer::refuse(const Json& setup) const {
    std::string rules = base::text(setup, "rules");
    return rules == "1" || rules == "2" ? "" : "Bàn này chỉ chơi luật Nhất Nhì hoặc Nhất Ăn Tất";
}

void TienLenDealer::deal() {
    // The people are entered in the order of their numbers, so that number n is at index n - 1.
    // judgeMove counts on that order when it refreshes their coins.
    judge.people.clear();
    judge.persons.clear();
    for (int number = 1; number <= table.count(); ++number) {
        auto& player = table.player(number);
        judge.people.push_back({player.id(), player.coins(), player.nick()});
        judge.persons.insert(number);
    }
    judge.betCoin = table.bet();
    judge.firstTakesAll = base::text(table.setup, "rules") == "2";
    // Emptied before the judge starts, since playMove appends to this list as soon as he reports
    // somebody's finish.
    finishes.clear();
    judge.aiStartGame();
}

// --- Moves.

void TienLenDealer::take(int player, const Json& move) {
    Cards cards = tienlen::readCards(base::member(move, Keys::CARDS));
    // Only cards laid down are checked here beforehand; other commands go straight to the judge. A
    // play that fails the check doesn't reach him, so the match stays as it was.
    if (base::integer(move, Keys::COMMAND) != TLMNCommand::DOWN_CARD || isAllowed(player, cards)) {
        return judgeMove(player, move);
    }
    if (hasHabit("a play that isn't allowed is passed over")) return;
    if (hasHabit("a play is refused like anything else")) {
        return table.player(player).person->say("err", {{"ec", 21}, {"msg", "Bài không hợp lệ"}});
    }
    table.tell(player, {{Keys::COMMAND, TLMNCommand::DOWN_CARD},
                        {Keys::LIST_CARD, cards},
                        {Keys::ERROR_MSG, "Bài không hợp lệ"}});
    // After the error he gets his hand as the judge holds it, so that cards he has already moved
    // on his screen can return.
    table.tell(player, {{Keys::COMMAND, TLMNCommand::GET_LIST_CARD_ON_ERROR},
                        {Keys::LIST_CARD, judge.match()->player(player).cards}});
}

// He may have got coins since the deal, or lost some elsewhere.
void TienLenDealer::judgeMove(int player, const Json& move) {
    // The judge reckons with the coins in his own list, and showCoins later pays the difference
    // from the table's. Both must start from the same amount, so the list is refreshed before
    // every move.
    for (int number = 1; auto& each : judge.people) each.coins = table.player(number++).coins();
    judge.handlePlayMoveRequest(player, move);
}

// Whether he may lay these down now. The judge himself sees to whose cards they are.
bool TienLenDealer::isAllowed(int player, const Cards& cards) const {
    auto& match = *judge.match();
    if (match.activePlayer != player || Rule::getType(cards) == 0) return false;
    // A negative cardFirstPlay means that no particular card is owed. With the habit of the 3 of
    // spades this check is left out as well.
    bool owesCard = match.cardFirstPlay >= 0 && !beginsWith3OfSpades();
    if (owesCard && !Rule::isExistInThisArr(match.cardFirstPlay, cards)) return false;
    // Whoever is marked gotLuot may come back only with a DOITHONG of at least 8 cards: one of 6
    // is refused, one of 8 goes on to the comparison below.
    bool hasTaken = match.player(player).gotLuot;
    if (hasTaken && (Rule::getType(cards) != Rule::DOITHONG || cards.size() < 8)) return false;
    return leads() || Rule::checkToDown(match.lastDownCards, cards);
}

// Taken from the judge's state each time, so the answer changes the moment he moves on. Ask again
// after a move instead of keeping it.
bool TienLenDealer::leads() const { return judge.state() != State::WAIT_DOWNORPASS; }

void TienLenDealer::playFor(int player) {
    auto& match = *judge.match();
    const Cards& hand = match.player(player).cards;
    // The bot needs two different questions answered: what to open with, where a card may be owed,
    // or what beats the last play. When it finds no cards, that becomes a pass.
    Cards cards = leads() ? bot.selectCardForFirstPlay(hand, match.cardFirstPlay)
                          : bot.selectCardForNextPlay(match.lastDownCards, hand);
    judgeMove(player,
              cards.empty() ? TLMNRequests::passPlay(player, "") : TLMNRequests::downCard(cards, player, ""));
}

// Whoever sits behind him is named, though he hasn't the turn.
void TienLenDealer::playerLeft(int player) {
    if (!isForeign || judge.match()->activePlayer == player) return;
    // The next number wraps round at the end of the table: with four players, 2 is followed by 3,
    // and 4 by 4 % 4 + 1 = 1.
    table.tell({{Keys::COMMAND, TLMNCommand::USER_LEAVE},
                {Keys::PLAYER_NO, player},
                {Keys::NEXT_PLAYER, player % table.count() + 1},
                {Keys::IS_END_ROUND, false},
                {Keys::IS_IN_ROUND, true}});
}

// The move names no player's cards; AUTO_MOVE leaves the choice to the judge.
void TienLenDealer::timeIsUp(int player) { judgeMove(player, {{Keys::COMMAND, TLMNCommand::AUTO_MOVE}}); }

// --- What the judge says.

void TienLenDealer::playMove(const Json& message) {
    // Three steps in a fixed order: finishes are noted for snapshot, then the table is told, and
    // only then is the next player asked, so that he has heard what he must answer.
    int command = base::integer(message, Keys::COMMAND);
    auto finish = [this](const Json& number, const Json& type, const Json& rank) {
        finishes.push_back({{Keys::PLAYER_NO, number}, {Keys::FINISH_TYPE, type}, {Keys::FINISH_RANK, rank}});
    };
    const Json &numbers = base::member(message, Keys::PLAYER_NO),
               &types = base::member(message, Keys::FINISH_TYPE),
               &ranks = base::member(message, Keys::FINISH_RANK);
    if (command == TLMNCommand::USER_FINISH) finish(numbers, types, ranks);
    if (command == TLMNCommand::LIST_USER_FINISH) {
        // In the list form the three fields are arrays side by side: entry i of each belongs to
        // the same player.
        for (std::size_t i = 0; i < numbers.size(); ++i) finish(numbers[i], types[i], ranks[i]);
    }
    table.tell([&](int receiver) -> Json {
        // This one concerns a single player, so the others get null in its place.
        if (command == TLMNCommand::ACTIVE_LAY_LUOT && numbers != receiver) return nullptr;
        // Each receiver gets a copy, because the changes below depend on who he is.
        Json own = message;
        // The judge only knows numbers.
        for (auto seat : {Keys::PLAYER_CHAT_HEO, Keys::PLAYER_BI_CHAT_HEO}) {
            if (own.contains(seat)) own[seat] = table.player(own[seat]).seat;
        }
        if (isForeign && command == TLMNCommand::NEXT_PLAYER) {
            own.erase(Keys::IS_IN_ROUND);
            // Of the last round.
            if (hasHabit("whoever leads a round is out of it")) own[Keys::IS_IN_ROUND] = !leads();
        }
        if (command != TLMNCommand::RAND_CARD) return own;
        if (beginsWith3OfSpades()) own[Keys::CARD_FIRST_PLAY] = 0;
        for (auto& each : own[Keys::UPDATE_PLAYER_INFO])
            each[Keys::Position] = table.player(each[Keys::PLAYER_NO]).seat;
        own[Keys::START_TIME] = startTime();
        // Receiver 0 is no player, as numbers start at 1. He gets an empty hand and no automatic
        // win, and the judge isn't asked for a player 0.
        own[Keys::LIST_CARD] = receiver ? judge.match()->player(receiver).cards : Cards();
        own[Keys::AUTO_WIN] = receiver && judge.match()->player(receiver).result.autoWin > 0;
        return own;
    });
    bool isTurn = command == TLMNCommand::RAND_CARD || command == TLMNCommand::NEXT_PLAYER ||
                  command == TLMNCommand::LAY_LUOT;
    // After an automatic win there is no turn to play, though the message would otherwise start
    // one.
    if (isTurn && !judge.match()->isAutoWin) table.ask(judge.match()->activePlayer);
}

// The user must sit at this table, for the search ends only when it meets his id.
int TienLenDealer::numberOf(base::Id user) const {
    int number = 1;
    while (table.player(number).id() != user) ++number;
    return number;
}

// What the whole match came to is paid with its result.
void TienLenDealer::showCoins(base::Id user, double coins) {
    // At the finish showResult pays the change itself; paying here as well would count it twice.
    if (judge.state() == State::FINISH) return;
    int number = numberOf(user);
    // The judge gives a new total, the table wants a change: 450 from him against 500 at the table
    // pays -50.
    table.pay(number, coins - table.player(number).coins());
}

// The judge lets people owe what they don't have.
void TienLenDealer::showResult(const Json& rows, const std::string& moreInfo) {
    // The rows may come in another order than the numbers, so the amounts are first put at number
    // - 1, as affordable takes them, and read back the same way.
    std::vector<double> owed(rows.size());
    for (auto& row : rows) owed[static_cast<std::size_t>(numberOf(row[0]) - 1)] = row[1];
    auto won = table.affordable(owed);
    Json paid = rows;
    for (auto& row : paid) {
        int number = numberOf(row[0]);
        row[1] = won[static_cast<std::size_t>(number - 1)];
        // Read before the payment, so the row shows what he had without this result.
        row[2] = table.player(number).coins();
        table.pay(number, row[1]);
    }
    table.end(paid, moreInfo);
}

// --- The match as it stands.

Json TienLenDealer::snapshot(int receiver) {
    auto& match = *judge.match();
    Json players = Json::array();
    for (auto& user : match.users) {
        players.push_back(
            {{Keys::UserID, user.userId},
             {Keys::PLAYER_NO, user.playerNo},
             {Keys::Position, table.player(user.playerNo).seat},
             {Keys::PLAYER_STATUS, user.isAvailable && !table.player(user.playerNo).hasLeft ? 0 : 1},
             {Keys::NUM_CARD_REMAIN, user.cards.size()}});
        // Only the receiver's own cards are added. The others show just how many they hold, and
        // receiver 0 matches nobody.
        if (user.playerNo == receiver) players.back()[Keys::CARDS] = user.cards;
    }
    // Whoever leads has nothing to beat, so the cards of the round before aren't shown as if they
    // still lay there.
    Cards last = leads() ? Cards() : match.lastDownCards;
    std::string written;
    // The cards become text with commas between them: 5 and 9 are written "5,9", and no cards give
    // an empty text. One habit below puts the list itself in its place.
    for (int card : last) written += (written.empty() ? "" : ",") + std::to_string(card);
    Json running{{Keys::CURRENT_PLAYER, match.activePlayer},
                 {Keys::PLAYER_NO, match.previousPlayer},
                 {Keys::LIST_CARD, written},
                 {Keys::TimeOutRemain, table.timeLeft() / std::chrono::milliseconds(1)},
                 {Keys::IS_END_ROUND, leads()},
                 {Keys::IS_IN_ROUND, match.roundHelper.isInRound(receiver)},
                 {Keys::UPDATE_PLAYER_INFO, players},
                 {Keys::MATCH_DATA, players},
                 {Keys::RESULT_DATA, finishes},
                 {Keys::START_TIME, startTime()}};
    if (hasHabit("the last play is always a list")) running[Keys::LIST_CARD] = last;
    if (hasHabit("nobody hears how long a turn still lasts")) running.erase(Keys::TimeOutRemain);
    return {{Keys::IS_PLAYER, receiver > 0}, {Keys::DEALER, false}, {Keys::MATCH_DATA, running}};
}

Json TienLenDealer::snapshotAtRest(bool mayDeal) {
    Json rest = Dealer::snapshotAtRest(mayDeal);
    if (isForeign) // a match in which nobody plays
        rest[Keys::MATCH_DATA] = {{Keys::UPDATE_PLAYER_INFO, Json::array()}, {Keys::LIST_CARD, ""}};
    return rest;
}

// Who is out has laid his cards down.
Json TienLenDealer::holding(int player) {
    auto& match = *judge.match();
    auto& own = match.player(player);
    return {{"cards", own.isAvailable ? own.cards : Cards()}, {"turn", match.activePlayer}};
}

} // namespace club
