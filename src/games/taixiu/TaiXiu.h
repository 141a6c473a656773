#pragma once
#include "games/doors/DoorTable.h"
#include "games/taixiu/BetGroup.h"
#include "games/taixiu/ResultDicesMc.h"
#include "stage/Motion.h"
#include "ui/Veil.h"

namespace taixiu {

using base::Json;

// Tài xỉu ("big and small") at the table: three dice, and a room full of people who bet on them, one match
// after the other. Messages of its server come to playMove().
class TaiXiu : public doors::DoorTable {
public:
    explicit TaiXiu(table::IHost& host);

    void setGameConfig(const Json& texts) override;

    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void updateBoardOwner(Id, Id) override {}
    void handleUnknownObject(const std::string& key, const Json& data) override;

    void playMove(const Json& data) override;
    void processGameDataForViewer(const Json& data) override;
    std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                              const std::string& moreInfo) override;
    void clearUI() override;
    bool closeOne() override { return closeFirst(pages()); }

    const doors::History& history() const { return played; }

private:
    // --- A match.
    void startGame(const Json& data);
    void initTimers(int seconds);
    void onSecond();
    void processReceiveDatCuoc(const Json& data);
    void processGetListBet();
    void endBetting();
    void stopShowDown();
    void processResult(const Json& data);
    void showResult();
    void endMatch();
    void pay();
    void processHistoryResult(const Json& data);
    void showMissed(const Dice& dice, const std::string& hits);
    void clearBoard();

    void sendDatCuoc(int door);
    void refreshAllInfo();
    void showPhase(const std::string& caption);
    void setTienDaDat(double coins);
    void showPeople();
    void showMatchNumber(double match);
    void showOnline(int people);
    doors::History::Match read(const Dice& dice, double match) const;
    std::array<doors::TablePage*, 2> pages() const { return {compoHistoryBet, compoListUserInBoard}; }
    Ref<ui::ClipButton> addKey(const std::string& name, float x, float width, const char* icon);

    double tienDaDat = 0; // what the player has bet in this match
    Id ownerId = -1;      // who deals
    bool isNhaCaiLeave = false;
    int timerWaitingBetConfig = 25; // seconds
    doors::History played;
    Dice dice;
    std::set<int> listCuocIdOfDice, listCuocIDWin;
    double coinWin = 0, extraWin = 0; // of the player, in the match that has just ended

    // From below to above.
    Ref<stage::Sprite> board_mc = addNew<stage::Sprite>("board_mc");
    Ref<BetGroup> betGroup = addNew<BetGroup>("betGroup");
    Ref<doors::HashLines> md5TextField = addNew<doors::HashLines>("md5TextField");
    Ref<doors::ClockTX> clockTX = addNew<doors::ClockTX>("clockTX");
    Ref<stage::Text> phase; // beside the clock: whether bets are taken
    Ref<doors::DatCuocLayer> datCuocLayer;
    Ref<doors::AvatarUserLayer> avatarUserLayer;
    Ref<doors::PhinhAnimationHandler> phinhAnimation = addNew<doors::PhinhAnimationHandler>("phinhAnimation");
    Ref<stage::Sprite> hayDatCuocMC = addNew<stage::Sprite>("hayDatCuocMC");
    Ref<ui::Veil> maskBoard = addNew<ui::Veil>("maskBoard", 0.3f);
    Ref<ResultDicesMc> resultDicesMc = addNew<ResultDicesMc>("resultDicesMc");
    Ref<stage::Clip> hopLac = addNew<stage::Clip>("hopLac", "HULac");
    Ref<stage::Sprite> textLacXucXac_mc = addNew<stage::Sprite>("textLacXucXac_mc");
    Ref<doors::HieuUngThangThua> hieuUngThangThua = addNew<doors::HieuUngThangThua>("hieuUngThangThua");
    Ref<stage::Text> coinTxt, goldCuocUsercoinTxt, lblTotalUserOnline;
    Ref<ui::ClipButton> lichSuCuoc_btn;
    Ref<doors::CompoHistoryBetTX> compoHistoryBet = addNew<doors::CompoHistoryBetTX>("compoHistoryBet");
    Ref<doors::CompoListUserInBoard> compoListUserInBoard =
        addNew<doors::CompoListUserInBoard>("compoListUserInBoard");

    base::Timer timerWaitingBet{std::chrono::seconds(1), this, &TaiXiu::onSecond};
    Ref<stage::Motion> showDown, shaking;
};

} // namespace taixiu
