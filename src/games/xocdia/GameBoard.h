#pragma once
#include "games/doors/DoorMatch.h"

namespace xocdia {

using base::Json;
using net::Id;
class XocDiaGame;

// Plays the matches of Xóc đĩa. The plate is shaken, bets are taken, and the bowl lifts. A player who deals
// may take all bets, or sell even or odd before that; who buys then stands in for him.
class GameBoard : public doors::DoorMatch {
public:
    explicit GameBoard(XocDiaGame& table);

    void processGameDataForViewer(const Json& data) override;
    void clearUI() override;
    void enter(); // the player has come to the table
    void showView();
    void askForPeople();

private:
    enum GameState { WAITING_BET_TIME_OUT, BAN_CUA, TIME_BET_MORE, FINISH_GAME, NOT_PLAYING };

    void showError(const Json& data);
    void startGame(const Json& data);
    void openBets(std::optional<base::Time> end);
    // So many seconds from now; nothing when the message comes after the program was put aside, and may be
    // old.
    static std::optional<base::Time> endOf(int seconds);
    void countDown(std::optional<base::Time> end);
    void processListUserInRoom(const Json& data);

    // --- Bets.
    doors::BetPlace* placeOf(int door) override;
    void showAllDoors();
    void sendDatCuoc(int door);
    void userBet(const Json& data);
    void reBet(const Json& data);
    void cancelBet(const Json& data);
    std::vector<Stake> readStakes(const Json& data);
    void showCoinsLeft(const Json& data); // of who has bet
    void giveBack(const Stake& stake);
    void giveAllBack(int door, double coins);

    // --- The dealer.
    bool isMeDealing() const;
    void setOwner(Id user);
    void becomeOwner(const Json& data);
    void changeOwner(const Json& data);
    void setGoldTraCuoc(double coins);
    void banCua(const Json& data);
    void timeBetMore(const Json& data);
    void sell(int door, double coins, bool slides);
    void sendMuaCuoc(int door);
    void timeMuaCua(const Json& data);

    // --- The end of a match.
    void receiveResult(const Json& data);
    void openPlate(const std::string& hash, const std::string& key);
    void listResult();
    void handleResultEffect();
    std::set<int> winners() const override;
    void showWin() override;
    void take(const doors::Ending& ending) override;
    std::vector<doors::History::Bet> describe(const doors::Ending::Row& mine) const;

    void setState(GameState state);

    XocDiaGame& table;
    GameState gameState = NOT_PLAYING;
    int lockDoor = 0; // the sold one
    int currentResult = 0;
    std::optional<int> unlisted; // players bet by the results that are listed
    double goldTraCuoc = 0;      // what the dealer has for those who win
};

} // namespace xocdia
