#pragma once
#include "games/doors/DoorTable.h"
#include "games/taixiu/BetGroup.h"
#include "games/taixiu/ResultDicesMc.h"
#include "ui/Veil.h"

namespace taixiu {

class GUIProcess;

// The table of Tài xỉu ("big and small"): 52 doors, and three dice that a whole room bets on.
class TaiXiu : public doors::DoorTable {
public:
    explicit TaiXiu(table::IHost& host);

    void setGameConfig(const Json& texts) override;

    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void updateBoardOwner(Id previousOwner, Id newOwner) override;
    void handleUnknownObject(const std::string& key, const Json& data) override;
    void clearUI() override;

    // --- For the match.
    doors::BetPlace* betPlace(int door) const override { return betGroup->door(door); }
    void showPeople() override;
    void showMyCoin() override;
    void showMatchNumber(double match);
    void showPhase(const std::string& caption); // beside the clock; empty: nothing
    void showTienDaDat(double coins);
    void showDealer(Id user); // 0: the house

    // From below to above.
    const Ref<BetGroup> betGroup = cloth->addNew<BetGroup>("betGroup");
    const Ref<doors::CountDownTimer> clockTX = cloth->addNew<doors::CountDownTimer>("clockTX", true);
    const Ref<stage::Sprite> hayDatCuocMC = overChips->addNew<stage::Sprite>("hayDatCuocMC");
    const Ref<ui::Veil> maskBoard = overChips->addNew<ui::Veil>("maskBoard", 0.3f);
    const Ref<ResultDicesMc> resultDicesMc = overChips->addNew<ResultDicesMc>("resultDicesMc");
    const Ref<stage::Clip> hopLac = overChips->addNew<stage::Clip>("hopLac", "HULac");
    const Ref<stage::Sprite> textLacXucXac_mc = overChips->addNew<stage::Sprite>("textLacXucXac_mc");
    Ref<ui::ClipButton> lichSuCuoc_btn;

private:
    void askForPeople() override;
    void showOnline(int people);

    Ref<stage::Clip> dealer; // beside his coins, while the player deals
    Ref<stage::Text> phase, coinTxt, goldCuocUsercoinTxt, lblTotalUserOnline;
    GUIProcess& guiProcess;
};

} // namespace taixiu
