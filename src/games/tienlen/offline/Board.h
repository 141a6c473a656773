#pragma once
#include "games/tienlen/offline/CutHEOHelper.h"
#include "games/tienlen/offline/DenTrangHelper.h"
#include "games/tienlen/offline/MessageBuilder.h"
#include "games/tienlen/offline/RoundHelperEx.h"
#include "games/tienlen/offline/TLMNResultCaculator.h"
#include <map>

namespace tienlen::offline {

// One match of two to four players: their cards, its rounds, and every way in which it ends. It announces
// nothing itself; what is to be sent it leaves to the server.
class Board {
public:
    // In the order of their numbers. Where the first takes all, nobody plays for a second place.
    explicit Board(std::vector<TLMNUser> players, bool firstTakesAll = false)
        : users(std::move(players)), firstTakesAll(firstTakesAll) {}
    Board(const Board&) = delete;
    Board& operator=(const Board&) = delete;

    int count() const { return static_cast<int>(users.size()); }
    TLMNUser& player(int number) { return users[static_cast<std::size_t>(number - 1)]; }
    // The next seats after this one, itself only when nobody else is left.
    int getNextPlayerAvaiOf(int number);

    // Shuffles and deals, finds hands that win at once, and who leads. `lastWinners` are those of the last
    // match that ended with such a hand: more kinds count for them.
    void DealCards(bool firstMatch, base::Id dealerUserId, const std::map<base::Id, int>& lastWinners);
    // With the cards of one player; 0: of nobody.
    Json dealMessage(int sttMatch, int receiver);
    // Marks the instant winners, and tells them with their kinds.
    std::map<base::Id, int> handleAutoWin(Json& message);

    // Whether a play ends the match, with what is to be announced: `before` the play, and after it in this
    // order.
    struct Ending {
        bool isOver = false;
        std::vector<Json> before, after;
    };
    Ending checkAndHandleEndMatchWhenDownCard(TLMNUser& player, const Cards& cards);

    // Settles the match, and says who leads the next one.
    TLMNUser& handleEndMatch();
    // The players from the last to the first, with the text that the table reads.
    std::vector<TLMNUser*> ranking();
    std::string resultText(const std::vector<TLMNUser*>& ranking);

    // Whether the player may take the turn now with four consecutive pairs.
    bool mayTakeTurn(TLMNUser& player, int actor, bool hasPassed);

    std::vector<TLMNUser> users;
    bool isAutoWin = false;
    Cards lastDownCards; // to be beaten; they stay until the next lead is played
    int activePlayer = 0;
    int previousPlayer = -1;       // who played last; -1 after a round ended with passes
    int cardFirstPlay = -1;        // what the first play of a first match must hold
    bool isHandleEndRound = false; // the next play opens a new round
    RoundHelperEx roundHelper{*this};
    CutHEOHelper cut2Helper;
    DenTrangHelper denTrangHelper;

private:
    int getPlayerGoFirst(bool firstMatch, base::Id dealerUserId);
    void processEndMatchDen3Bich(TLMNUser& killer, TLMNUser& holder, Ending& ending);
    void processEndMatch3Bich(TLMNUser& winner, Ending& ending);
    void processUserFinish(TLMNUser& player, Ending& ending);
    void processUserFinishNormal(TLMNUser& player, Ending& ending);
    void processFirstTakesAll(TLMNUser& winner, Ending& ending);
    void checkAndProcessDenTrang(TLMNUser& winner, TLMNUser& passer, Ending& ending);
    std::vector<TLMNUser*> others(const TLMNUser& player); // still playing

    const bool firstTakesAll;
    int numPlayerFinish = 0, numPlayerLoose = 0;
    TLMNResultCaculator resultCaculator{count()};
};

} // namespace tienlen::offline
