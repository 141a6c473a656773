#pragma once
#include "games/doors/DoorTable.h"
#include "games/xocdia/CompoBetBoard.h"
#include "games/xocdia/CompoResult.h"
#include "games/xocdia/HieuUngChu.h"
#include "games/xocdia/HieuUngXocDia.h"

namespace xocdia {

using base::Json;
using net::Id;
class GameBoard;

// The table of Xóc đĩa: four coins under a bowl, and doors for how they lie. The house deals, or a player,
// who has no chips to bet then, but sees what he has for the winners.
class XocDiaGame : public doors::DoorTable {
public:
    explicit XocDiaGame(table::IHost& host);

    void setGameConfig(const Json& texts) override;

    void updatePosition(const std::vector<Ref<net::User>>& players, bool hasEffect) override;
    void addUserSit(Id user) override;
    void userLeaveGame(Id user, int seat) override;
    void setLockBoard(bool locked) override;
    int getTotalPlayer() const override { return 1; }
    void clearUI() override;

    // --- For the match.
    static constexpr std::size_t dealersPlace = 2; // at the table's edge, below what he says
    void setRule(const std::string& rules);        // before anything lies on the doors
    doors::BetPlace* betPlace(int door) const override { return compoBetBoard->place(door); }
    void showPeople() override;
    void showMyCoin() override;
    void showCoin(Id user, double coins); // at his picture, if he has one here
    void showView(bool deals);
    void showGoldTraCuoc(double coins); // what the dealer has for those who win
    void showHash(const std::string& hash, const std::string& key = "");
    void showWin(double coins);
    doors::Point returned(Id user) const; // where bets go that he gets back

    const Ref<CompoResult> compoResult = cloth->addNew<CompoResult>("compoResult");
    const Ref<CompoBetBoard> compoBetBoard = cloth->addNew<CompoBetBoard>("compoBetBoard");
    const Ref<HieuUngXocDia> hieuUngXocDia = underChips->addNew<HieuUngXocDia>("hieuUngXocDia");
    const Ref<doors::CountDownTimer> countDownTimer =
        underChips->addNew<doors::CountDownTimer>("countDownTimer");
    const Ref<HieuUngChu> hieuUngChu = underChips->addNew<HieuUngChu>("hieuUngChu");

private:
    doors::Point edgeOf(Id user) const override;
    void showHistory() override;
    void askForPeople() override;

    Ref<stage::Sprite> ownerContainer; // in place of the chips
    Ref<doors::AvatarUserTX> mySeat;
    Ref<stage::Text> lblGoldTraCuoc;
    Ref<stage::Clip> flower;
    GameBoard& mainBoard;
};

} // namespace xocdia
