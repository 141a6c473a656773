#pragma once
#include "base/Timer.h"
#include "games/tienlen/offline/AIEngine.h"
#include "games/tienlen/offline/Board.h"
#include "games/tienlen/offline/OfflineTable.h"

namespace tienlen::offline {

// Plays the game server's part at a table, offline one of four: it deals, runs turns, rounds, cuts and
// results, keeps the coins, and plays the three bots. The table sends it the same requests as online, and
// gets the same messages.
class Server : public base::Tied {
public:
    enum class State { NOT_START, DEALLING, WAIT_SEND_AUTOWIN, WAIT_DOWNCARD, WAIT_DOWNORPASS, FINISH };
    struct Person {
        base::Id userId;
        double coins = 100000;
        std::string name = ""; // of a bot; the table knows the player's own
    };

    explicit Server(OfflineTable& table);

    // --- Between two matches these may change.
    std::vector<Person> people{
        {111111}, {222222, 100000, "Boss 1"}, {333333, 100000, "Boss 2"}, {444444, 100000, "Boss 3"}};
    bool firstTakesAll = false;
    double betCoin = 1000;
    base::Time turnTime = std::chrono::seconds(30);
    // The numbers of those whom the table plays; the others are bots. The deal brings the first one's cards.
    std::set<int> persons{1};

    void showAllCoins(); // for each entry to the table
    // Deals, unless a match is running.
    void aiStartGame();
    // A move of the player with that number. What isn't allowed to him now is ignored.
    void handlePlayMoveRequest(int playerNo, const Json& body);
    // Leaves a running match; the next deal is a first match again.
    void cancelMatch();

    State state() const { return gameState; }
    Board* match() const { return mainBoard.get(); } // the last one dealt
    double coins(int playerNo) const { return people[static_cast<std::size_t>(playerNo - 1)].coins; }

private:
    void openRound();
    void downCard(TLMNUser& player, const Cards& cards);
    void moveOn(TLMNUser& player);
    void passPlay(TLMNUser& player);
    void layLuot(TLMNUser& player);
    void autoWin();
    void autoMove(TLMNUser& player);

    void wait(State state, int player);
    void offerTurn(int actor, bool hasPassed);
    void caculateCut2EndRound();
    void endMatch();
    void saveData();
    void updateCoinUser(int playerNo, double coins);
    bool isBotsTurn() const;
    void suggestPlay();
    void playBot();

    OfflineTable& table;
    std::unique_ptr<Board> mainBoard;
    AIEngine aiPlayer;
    int STTMatch = 0; // matches since the last first one
    base::Id dealerUserId;
    State gameState = State::NOT_START;
    std::map<base::Id, int> autoWinUserList; // of the last instant win
    std::set<int> mayTakeTurn;               // who of the persons was offered the turn
    base::Timer timer, botTimer;
};

} // namespace tienlen::offline
