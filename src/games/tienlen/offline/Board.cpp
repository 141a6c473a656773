/*
 * Carries a match from the deal to its settlement. DealCards comes first and sets the hands, the
 * leader and isAutoWin, which dealMessage and handleAutoWin then turn into messages. After a play,
 * checkAndHandleEndMatchWhenDownCard picks one of the process methods; these charge the players,
 * clear isAvailable for whoever is done and fill an Ending. The counters of finished and beaten
 * players carry over between those calls and give the ranks. handleEndMatch settles the factors,
 * and ranking and resultText read the results afterwards.
 */
#include "games/tienlen/offline/Board.h"
#include "base/Loop.h"
#include "base/Text.h"
#include "games/tienlen/offline/Rules.h"
#include <nlohmann/json.hpp>

namespace tienlen::offline {

namespace {

using Keys = TLMNJSONKeys;
constexpr int threeOfSpades = 0, handSize = 13;
constexpr int dealingTime = 4000;

} // namespace

// Goes round the table from the seat after this one: with four players, 4 % 4 + 1 leads from seat
// 4 to seat 1. The number must be a real seat, since coming back to it is what ends the search
// when nobody is available.
int Board::getNextPlayerAvaiOf(int number) {
    for (int next = number % count() + 1; next != number; next = next % count() + 1) {
        if (player(next).isAvailable) return next;
    }
    return number;
}

// The list is made once, so callers may clear isAvailable while they walk through it. The pointers
// lead into `users`, which must not grow or shrink meanwhile.
std::vector<TLMNUser*> Board::others(const TLMNUser& except) {
    std::vector<TLMNUser*> found;
    for (auto& each : users) {
        if (each.isAvailable && &each != &except) found.push_back(&each);
    }
    return found;
}

// Four hands of 13 use up the 52 cards. Each hand is sorted downwards before anything reads it,
// because getPlayerGoFirst expects the lowest card at the back.
void Board::DealCards(bool firstMatch, base::Id dealerUserId, const std::map<base::Id, int>& lastWinners) {
    Cards deck = cards::shuffledDeck(base::Loop::current().random);
    auto next = deck.begin();
    for (auto& user : users) {
        user.cards.assign(next, next + handSize);
        next += handSize;
        cards::sortDown(user.cards);
        // Kept as dealt for resultText, while `cards` shrinks with each play.
        user.fullCards = user.cards;
        for (int kind : Rules::checkAutoWin(user.cards, firstMatch)) {
            bool isMinor = kind == FinishType::TU_QUI_3 || kind == FinishType::BA_DOI_THONG_3_BICH ||
                           kind == FinishType::BON_DOI_THONG_3_BICH;
            // Skips only this kind; a later one in the list can still count. The first kind
            // accepted ends the search.
            if (isMinor && !lastWinners.contains(user.userId)) continue;
            user.result.autoWin = kind;
            isAutoWin = true;
            break;
        }
    }
    // Comes after the loop, since all hands must be dealt and sorted before the lowest cards can
    // be compared.
    activePlayer = getPlayerGoFirst(firstMatch, dealerUserId);
}

// In a first match the lowest card leads, and has to be played; but the 3 of spades itself doesn't count.
int Board::getPlayerGoFirst(bool firstMatch, base::Id dealerUserId) {
    // Later matches are led by the dealer, or by seat 1 if he isn't at the table; cardFirstPlay is
    // left alone then.
    if (!firstMatch) {
        auto dealer =
            std::find_if(users.begin(), users.end(), [&](auto& each) { return each.userId == dealerUserId; });
        return dealer == users.end() ? 1 : dealer->playerNo;
    }
    int leader = 1;
    // One above the highest card, 51, so that the first hand always replaces it.
    cardFirstPlay = 52;
    for (auto& user : users) {
        // A hand that ends in 9, 5, 0 counts with its 5.
        int lowest = user.cards.back() == threeOfSpades ? user.cards[handSize - 2] : user.cards.back();
        if (lowest < cardFirstPlay) {
            cardFirstPlay = lowest;
            leader = user.playerNo;
        }
    }
    return leader;
}

Json Board::dealMessage(int sttMatch, int receiver) {
    Json players = Json::array();
    for (auto& user : users) {
        players.push_back(
            {{Keys::PLAYER_NO, user.playerNo}, {Keys::UserID, user.userId}, {Keys::Position, user.playerNo}});
    }
    // The leader, the card to be played and isAutoWin come from DealCards, so it must have run.
    // Receiver 0 gets an empty hand.
    return {{Keys::COMMAND, TLMNCommand::RAND_CARD},
            {Keys::LIST_CARD, receiver ? player(receiver).cards : Cards()},
            {Keys::UPDATE_PLAYER_INFO, std::move(players)},
            {Keys::DEALING_TIME_OUT, dealingTime},
            {Keys::PLAYER_GO_FIRST, activePlayer},
            {Keys::CARD_FIRST_PLAY, cardFirstPlay},
            {Keys::AUTO_WIN, isAutoWin},
            {Keys::STT_MATCH, sttMatch},
            {Keys::START_TIME, "0:0:0"}};
}

std::map<base::Id, int> Board::handleAutoWin(Json& message) {
    std::map<base::Id, int> record;
    std::vector<std::pair<int, int>> winners;
    for (auto& user : users) {
        // Reads the kind and leaves only a mark in its place: 1 for an instant winner, -1 for the
        // others. This works once for each deal, because a second call would report the mark 1 as
        // the kind.
        int kind = std::exchange(user.result.autoWin, user.result.autoWin > 0 ? 1 : -1);
        if (kind <= 0) continue;
        record[user.userId] = kind;
        winners.emplace_back(user.playerNo, kind);
    }
    message = MessageBuilder::autoWin(winners);
    return record;
}

// Expects the played cards to be gone from the user's hand already, and previousPlayer to be still
// the one who played before him. The held 3 of spades is checked first, so it decides even when
// this play empties the user's hand.
Board::Ending Board::checkAndHandleEndMatchWhenDownCard(TLMNUser& user, const Cards& cards) {
    Ending ending;
    TLMNUser* before = previousPlayer > 0 ? &player(previousPlayer) : nullptr;
    // The braces make a hand of one card, number 0, not an empty hand.
    if (numPlayerFinish == 0 && before && before != &user && before->cards == Cards{threeOfSpades}) {
        processEndMatchDen3Bich(user, *before, ending);
    } else if (user.cards.empty()) {
        roundHelper.playerFinish(user.playerNo);
        // Raised before the finish is processed, so the process methods see 1 for the first to go
        // out.
        ++numPlayerFinish;
        if (numPlayerFinish == 1 && cards == Cards{threeOfSpades}) {
            processEndMatch3Bich(user, ending);
        } else {
            processUserFinish(user, ending);
        }
    }
    return ending;
}

// He played while the one before him was left with nothing but the 3 of spades.
void Board::processEndMatchDen3Bich(TLMNUser& killer, TLMNUser& holder, Ending& ending) {
    resultCaculator.userFinish3Bich(killer);
    killer.isAvailable = false;
    for (TLMNUser* each : others(killer)) {
        each == &holder ? resultCaculator.userFinishDen3Bich(*each) : resultCaculator.userLoose3Bich(*each);
    }
    ending.isOver = true;
    ending.before = {MessageBuilder::userFinish({killer.playerNo, FinishType::FINISH_GIET3BICH, 1}),
                     MessageBuilder::userFinish({holder.playerNo, FinishType::FINISH_DEN3BICH, count()})};
}

// He went out first, with the 3 of spades as his last card.
void Board::processEndMatch3Bich(TLMNUser& winner, Ending& ending) {
    ending.isOver = true;
    // Above 0 if the winner alone has played and somebody passed. That passer, players who still
    // hold a whole hand and the rest are each charged in a different way.
    int passer = denTrangHelper.checkUserDenTrang(winner.playerNo);
    resultCaculator.userFinish3Bich(winner);
    winner.isAvailable = false;
    for (TLMNUser* each : others(winner)) {
        if (each->playerNo == passer) {
            resultCaculator.userFinishDen3Bich13La(*each);
        } else if (each->cards.size() >= handSize) {
            resultCaculator.userLoose3Bich13La(*each);
        } else {
            resultCaculator.userLoose3Bich(*each);
        }
    }
    if (passer > 0) {
        ending.after = {
            MessageBuilder::userFinish({winner.playerNo, FinishType::FINISH_THANG13LA, 1}),
            MessageBuilder::userFinish({passer, FinishType::FINISH_DENTRANG, count()}, player(passer).cards)};
    } else {
        ending.before = {MessageBuilder::userFinish({winner.playerNo, FinishType::FINISH_THANG3BICH, 1})};
    }
}

// Only the first to go out can make a passer pay for the table, so later finishers skip that
// question. Without such a passer, the table's mode decides whether the match ends here or goes on
// for the next places.
void Board::processUserFinish(TLMNUser& user, Ending& ending) {
    int passer = numPlayerFinish == 1 ? denTrangHelper.checkUserDenTrang(user.playerNo) : 0;
    passer > 0      ? checkAndProcessDenTrang(user, player(passer), ending)
    : firstTakesAll ? processFirstTakesAll(user, ending)
                    : processUserFinishNormal(user, ending);
}

void Board::checkAndProcessDenTrang(TLMNUser& winner, TLMNUser& passer, Ending& ending) {
    resultCaculator.userFinish(winner);
    winner.isAvailable = false;
    for (TLMNUser* each : others(winner)) {
        each == &passer ? resultCaculator.userFinishDenTrang(*each) : resultCaculator.userLoose13La(*each);
        // Taking everybody out ends the match at once, with no play for second place.
        each->isAvailable = false;
    }
    ending.isOver = true;
    ending.after = {
        MessageBuilder::listUsersFinish({{winner.playerNo, FinishType::FINISH_THANG13LA, 1}}),
        MessageBuilder::userFinish({passer.playerNo, FinishType::FINISH_DENTRANG, count()}, passer.cards)};
}

// Ranks are given from both ends. Say the first of four goes out while one player still has 13
// cards: that one gets rank 4, the winner rank 1, and two play on. When the next goes out with
// rank 2, the last gets 4 - 1 = 3.
void Board::processUserFinishNormal(TLMNUser& user, Ending& ending) {
    std::vector<Finish> finishes;
    resultCaculator.userFinish(user);
    user.isAvailable = false;
    // Whoever hasn't played a card when the first one goes out is out too.
    for (TLMNUser* each : others(user)) {
        if (numPlayerFinish > 1 || each->cards.size() != handSize) continue;
        resultCaculator.userLoose13La(*each);
        roundHelper.playerLoose(each->playerNo);
        each->isAvailable = false;
        ++numPlayerLoose;
        finishes.push_back({each->playerNo, FinishType::FINISH_CHET13LA, count()});
    }
    bool knockedOut = !finishes.empty();
    auto left = others(user);
    if (left.size() == 1) {
        resultCaculator.userLoose(*left[0], !knockedOut);
        left[0]->isAvailable = false;
        // The rank is worked out before the counter rises, so players knocked out earlier keep the
        // places behind this one.
        finishes.push_back({left[0]->playerNo, FinishType::FINISH_CHOT, count() - numPlayerLoose});
        ++numPlayerLoose;
    }
    finishes.push_back({user.playerNo, knockedOut ? FinishType::FINISH_THANG13LA : FinishType::FINISH_THANG,
                        numPlayerFinish});
    // Looks again at who is available, after the flags above were cleared.
    ending.isOver = others(user).empty();
    ending.after = {MessageBuilder::listUsersFinish(finishes)};
}

// Everybody pays him a bet for each card that he still holds, twice as much for a whole hand, and for his 2s.
void Board::processFirstTakesAll(TLMNUser& winner, Ending& ending) {
    resultCaculator.userFinish(winner);
    winner.isAvailable = false;
    auto losers = others(winner);
    // The fewest cards come first and get rank 2; equal counts stay in seat order.
    std::ranges::stable_sort(losers, {}, [](auto* each) { return each->cards.size(); });
    for (int rank = 2; TLMNUser * each : losers) {
        // Five cards left count as 5, but an untouched hand of 13 counts as 26. That is divided by
        // betsPerFactor, and the value of the special cards still held is added.
        auto cards = static_cast<double>(each->cards.size() * (each->cards.size() == handSize ? 2 : 1));
        PaidCards left = TLMNResultCaculator::checkCardLeft(each->cards);
        double lost = cards / TLMNResultCaculator::betsPerFactor + left.value();
        each->result.moneyWinFactor -= lost;
        winner.result.moneyWinFactor += lost;
        // What is taken from the loser's tallies goes to the winner's, as with the money, so both
        // sides cancel out.
        each->result += -left;
        winner.result += left;
        each->result.winRank = rank++;
        each->isAvailable = false;
    }
    ending.isOver = true;
    ending.after = {MessageBuilder::listUsersFinish({{winner.playerNo, FinishType::FINISH_THANG, 1}})};
}

TLMNUser& Board::handleEndMatch() {
    if (!isAutoWin) {
        resultCaculator.updateResult();
        return *resultCaculator.getUserWinFirst();
    }
    // After an instant win each loser pays factorAutowin and the winners share the sum: with two
    // winners among four, 2 * factor / 2 gives each one factor. DealCards sets isAutoWin only
    // together with a winner, so the divisor isn't zero.
    auto winners =
        std::count_if(users.begin(), users.end(), [](auto& each) { return each.result.autoWin > 0; });
    double lost = TLMNResultCaculator::factorAutowin * static_cast<double>(count() - winners);
    for (auto& user : users) {
        user.result.moneyWinFactor = user.result.autoWin > 0 ? lost / static_cast<double>(winners)
                                                             : -TLMNResultCaculator::factorAutowin;
    }
    return player(1);
}

std::vector<TLMNUser*> Board::ranking() {
    std::vector<TLMNUser*> order;
    for (auto& user : users) order.push_back(&user);
    // The highest winRank, the last place, comes first; equal ranks stay in seat order.
    std::stable_sort(order.begin(), order.end(),
                     [](auto* one, auto* other) { return one->result.winRank > other->result.winRank; });
    return order;
}

// Commas separate a player's fields, colons his cards as dealt, and bars the players. The numbers
// carry no names, so their order is part of the format. A winRank above the number of players is
// cut down to it.
std::string Board::resultText(const std::vector<TLMNUser*>& order) {
    std::vector<std::string> records;
    for (const TLMNUser* user : order) {
        const PlayerResult& result = user->result;
        std::vector<std::string> cards, fields{std::to_string(user->userId), user->nik};
        for (int card : user->fullCards) cards.push_back(std::to_string(card));
        fields.push_back(base::join(cards, ":"));
        for (int number :
             {result.autoWin, result.win13, result.baBich, result.haiDen + result.haiDo, result.baDoi,
              result.tuQui, result.bonDoi, user->playerNo, std::min(result.winRank, count()),
              static_cast<int>(user->cards.size()), user->playerNo}) {
            fields.push_back(std::to_string(number));
        }
        records.push_back(base::join(fields, ","));
    }
    return base::join(records, "|");
}

// Meant for a player who is out of the round: whoever is still in it, or is at turn and hasn't
// passed, simply plays. There must also be a cut round and cards to beat.
bool Board::mayTakeTurn(TLMNUser& user, int actor, bool hasPassed) {
    if (!user.isAvailable || (user.playerNo == actor && !hasPassed) || user.isAlreadyPassAfterLayLuot)
        return false;
    if (roundHelper.isInRound(user.playerNo) || !roundHelper.isCut2Round || lastDownCards.empty())
        return false;
    // Lengths in cards: four, five and six pairs. One run that beats the last play is enough.
    for (int length : {8, 10, 12}) {
        Cards run = Rule::getDoiToCheckDoiThong(user.cards, true, length);
        if (!run.empty() && Rule::checkToDown(lastDownCards, run)) return true;
    }
    return false;
}

} // namespace tienlen::offline
