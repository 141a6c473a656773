#pragma once
#include "games/doors/DoorMatch.h"
#include "games/taixiu/ResultDicesMc.h"

namespace taixiu {

using base::Json;
using net::Id;
class TaiXiu;

// Plays the matches of Tài xỉu: bets are taken for a while, then the dice are shaken and fall, and the house
// pays.
class GUIProcess : public doors::DoorMatch {
public:
    explicit GUIProcess(TaiXiu& table);

    void processGameDataForViewer(const Json& data) override;
    void clearUI() override;
    void userExit(Id user);
    // Who deals bears the sign. The player himself is told when it is his turn to.
    void setDealer(Id user);
    void askForPeople();

private:
    void startGame(const Json& data);
    void openBets(int seconds);
    void sendDatCuoc(int door);
    void processReceiveDatCuoc(const Json& data);
    void processGetListBet(const Json& data);
    void cancelGame(const Json& data);
    void processListUserInRoom(const Json& data);
    void buyItem(const Json& data);
    void endBetting();
    void hideInvitation(); // to bet

    void processResult(const Json& data);
    void shake();
    void showResult(const std::string& hash, const std::string& key);
    Ref<stage::Motion> afterTheDice();
    void endMatch();
    void take(const doors::Ending& ending) override;
    std::set<int> winners() const override { return listCuocIDWin; }
    void showWin() override;
    void processHistoryResult(const Json& data);
    void list(const Dice& dice, const std::string& hits, double match);
    void awaitDice();
    void showMissed();

    void setPlaying(bool isOn);
    void setTienDaDat(double coins);
    bool isNhaCai() const;  // the player deals: the table is his own, not the house's
    double matchId() const; // the running one's, which goes with each bet
    // What the configuration's texts say of a hash and its key; empty while they aren't shown.
    std::string hashLine(const std::string& hash) const;
    std::string keyLine(const std::string& key) const;
    void openLink(double match, const doors::History::Hash& hash) const; // the page that checks it
    std::set<int> doorsOf(const std::string& text) const;
    std::string describe(const Dice& dice) const;

    TaiXiu& table;
    double tienDaDat = 0; // what the player has bet in this match
    bool isNhaCaiLeave = false;
    bool knowsHeDeals = false;
    Dice dice;
    std::set<int> listCuocIdOfDice, listCuocIDWin;
    base::Timer inviting{std::chrono::seconds(3), base::Call<>(this, &GUIProcess::hideInvitation), 1};
    Ref<stage::Motion> shaking;
};

} // namespace taixiu
