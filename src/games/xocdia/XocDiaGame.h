#pragma once
#include "games/doors/DoorTable.h"
#include "games/xocdia/CompoBetBoard.h"
#include "games/xocdia/CompoResult.h"
#include "games/xocdia/CountDownTimer.h"
#include "games/xocdia/HieuUngChu.h"
#include "games/xocdia/HieuUngXocDia.h"

namespace xocdia {

using base::Json;
using net::Id;

// Xóc đĩa at the table: four coins under a bowl, and a room full of people who bet on how they lie. The house
// deals, or a player, who may sell even or odd before the bowl is lifted. The server says what happens; its
// messages come to playMove().
class XocDiaGame : public doors::DoorTable {
public:
    explicit XocDiaGame(table::IHost& host);

    void setGameConfig(const Json& texts) override;

    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void updateBoardOwner(Id, Id) override {}
    void setLockBoard(bool locked) override;
    bool isPlaying(Id) const override { return false; } // or nobody would hear of a running match
    int getTotalPlayer() const override { return 1; }

    void playMove(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    bool closeOne() override { return closeFirst(pages()); }

    const doors::History& history() const { return played; }

private:
    enum GameState { WAITING_BET_TIME_OUT, BAN_CUA, TIME_BET_MORE, FINISH_GAME, NOT_PLAYING };
    struct Bet {
        int door;
        double coins;
    };

    // --- Messages.
    void startGame(const Json& data);
    void openBets(int seconds);
    void userBet(const Json& data);
    void showCoinsLeft(const Json& data); // of who has bet
    void reBet(const Json& data);
    void cancelBet(const Json& data);
    void banCua(const Json& data);
    void timeBetMore(const Json& data);
    void timeMuaCua(const Json& data);
    void receiveResult(const Json& data);
    void becomeOwner(Id user);
    void changeOwner();

    // --- The end of a match.
    void openPlate(const std::string& hash, const std::string& key);
    void handleResultEffect();
    std::set<int> winners() const;
    void showWin();

    void setState(GameState state);
    void setOwner(Id user);
    bool isMe(Id user) const { return user == global.MyInfo().userId(); }
    bool isMeDealing() const { return ownerID > 0 && !global.isRoomDefault() && isMe(ownerID); }
    void showView();
    void showPeople();
    void showMyCoin();
    void setGoldTraCuoc(double coins);
    void fly(int door, double coins, Id user);
    void lay(int door, double coins, Id user);
    void giveBack(int door, double coins, Id user);
    void sell(int door, double coins, bool slides);
    void showHash(const std::string& hash, const std::string& key = "");
    void clearUIForNewMatch();
    std::array<doors::TablePage*, 2> pages() const { return {compoHistoryBet, compoListUserInBoard}; }
    void go(std::vector<Ref<stage::Motion>> steps);
    void sendDatCuoc(int door);
    void sendMuaCuoc(int door);
    static std::vector<Bet> readBets(const std::string& text); // "5:1000@6:500"
    doors::History::Bets readMine(const std::string& users, double match) const;

    GameState gameState = NOT_PLAYING;
    Id ownerID = 0;
    int lockDoor = 0; // the sold one
    int currentResult = 0;
    double coinWinLose = 0; // of the player, once the match has been judged
    double goldTraCuoc = 0; // what the dealer has for those who win
    doors::History played;

    // From below to above.
    Ref<stage::Sprite> layerBG = addNew<stage::Sprite>("layerBG");
    Ref<CompoResult> compoResult = addNew<CompoResult>("compoResult");
    Ref<CompoBetBoard> compoBetBoard = addNew<CompoBetBoard>("compoBetBoard");
    Ref<doors::DatCuocLayer> datCuocLayer;
    Ref<doors::AvatarUserLayer> listAvatarlayer;
    Ref<doors::HashLines> md5Info = addNew<doors::HashLines>("md5Info");
    Ref<stage::Sprite> ownerContainer = addNew<stage::Sprite>("ownerContainer"); // in place of the chips
    Ref<doors::AvatarUserTX> mySeat = addNew<doors::AvatarUserTX>("mySeat");
    Ref<stage::Text> lblGoldTraCuoc;
    Ref<HieuUngXocDia> hieuUngXocDia = addNew<HieuUngXocDia>("hieuUngXocDia");
    Ref<CountDownTimer> countDownTimer = addNew<CountDownTimer>("countDownTimer");
    Ref<HieuUngChu> hieuUngChu = addNew<HieuUngChu>("hieuUngChu");
    Ref<doors::PhinhAnimationHandler> compoPhinhAnimation;
    Ref<doors::HieuUngThangThua> effectCoinTextFly;
    Ref<stage::Clip> flower;
    Ref<doors::CompoHistoryBetTX> compoHistoryBet = addNew<doors::CompoHistoryBetTX>("compoHistoryBet");
    Ref<doors::CompoListUserInBoard> compoListUserInBoard =
        addNew<doors::CompoListUserInBoard>("compoListUserInBoard");

    Ref<stage::Motion> course; // what comes next in this match by itself
};

} // namespace xocdia
