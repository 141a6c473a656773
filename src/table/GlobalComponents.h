#pragma once
#include "table/Screens.h"
#include "table/bars/CompoChat.h"
#include "table/dialogs/CompoBetDialogM.h"
#include "table/dialogs/CompoInputPassword.h"
#include "table/dialogs/CompoMatchResult.h"
#include "table/dialogs/CompoPUBInGame.h"
#include "table/dialogs/CompoReceiveInviteJoinBoard.h"
#include "table/dialogs/CompoSettingM.h"
#include "table/dialogs/StandUpPopUpMC.h"
#include "ui/Pages.h"

namespace table {

// The dialogs that the lobby and the table share, each made when it is first needed and then brought to the
// front; and what a player sees while his line is broken.
class GlobalComponents : public base::Tied, public IGlobalComponents {
public:
    GlobalComponents(IHost& host, ui::Pages& questions) : host(host), questions(questions) {}

    // Leaves for the menu.
    base::Call<const std::string&> onThoat;

    // The panel of the game that is being launched; null when it has none.
    void setCompoLuatGame(Ref<ICompoLuat> panel);
    void refreshComponents();
    CompoMatchResult& compoMatchResult() { return shown(matchResult, "CompoMatchResult"); }
    bool hasMatchResult() const { return matchResult && !matchResult->ResultData.empty(); }
    CompoChat& compoChat() { return shown(chat, "compoChat"); }
    // Closes the dialog that lies on top, unless it wants an answer. False when none is open.
    bool closeOne();

    // --- IGlobalComponents.
    ui::CompoNotify& compoNotify() override;
    void askToStart(const std::string& question, base::Call<bool> onAnswer) override;
    void hideStartQuestion() override;
    void showMissingCoins(const std::string& reason) override;
    void showEffectWaitingReconnect() override;
    void hideEffectWaitingReconnect() override;
    bool hasShowNotifyReconnect() const override { return overlay != Overlay::none; }
    void showEffectLoginOtherSession() override;
    ICompoLuat* compoLuatGame() const override { return luat; }
    void updateSettings(const Setup& setup) override;
    void updateBetLimits(double least, double most) override;
    void updateBoardStatus(const std::string& status) override;
    void enableCompoSettings() override;
    void showSettings() override;
    void hideSettings() override;
    bool areSettingsVisible() const override { return setting && setting->visible; }
    void showBetDialog(const BoardOffer& offer) override;
    void hideBetDialog() override;
    void setBetDialogMaxBet(double bet) override;
    void askBoardPassword(Id room, int seat, const std::string& roomName,
                          const std::string& boardName) override;
    void showWrongPassword() override;
    void showUserList(const std::vector<Person>& people) override;
    void hideUserList() override;
    bool isUserListVisible() const override { return users && users->visible; }
    void setInvitationSeat(int seat) override;
    void showBtnMoiChoi(const std::string& nick) override;
    void showInvitation(const Invitation& invitation, base::Call<> onAgree, base::Call<> onRefuse) override;
    void hideInvitation() override;
    void askStandUp(base::Call<bool> onAgree) override;
    void setMatchResult(const std::string& ResultData) override;
    void showMatchResult() override;
    void toggleMatchResult() override;

private:
    template <class Dialog> Dialog& made(Ref<Dialog>& dialog, const char* name) {
        if (!dialog) dialog = host.addNew<Dialog>(name);
        return *dialog;
    }
    template <class Dialog> Dialog& shown(Ref<Dialog>& dialog, const char* name) {
        host.bringToFront(&made(dialog, name));
        return *dialog;
    }
    ui::CompoNotify& notice(const char* name);
    enum class Overlay { none, reconnecting, signedInElsewhere };
    void cover(Overlay wanted);
    CompoSettingM& compoSetting();
    CompoBetDialogM& compoBETDialog();
    void confirmExit();
    void showOverlay();

    IHost& host;
    ui::Pages& questions;
    Ref<CompoSettingM> setting;
    Ref<CompoBetDialogM> bet;
    Ref<CompoInputPassword> password;
    Ref<CompoPUBInGame> users;
    Ref<StandUpPopUpMC> standUp;
    Ref<CompoMatchResult> matchResult;
    Ref<CompoChat> chat;
    Ref<ICompoLuat> luat;
    // What covers the table while the line is away, and whether leaving is being confirmed.
    Overlay overlay = Overlay::none;
    bool confirmingExit = false;
};

} // namespace table
