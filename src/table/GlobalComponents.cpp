#include "table/GlobalComponents.h"
#include "ui/Root.h"

namespace table {

using Components = GlobalComponents;

CompoSettingM& Components::compoSetting() {
    bool isNew = !setting;
    auto& dialog = made(setting, "CompoSetting");
    if (isNew) {
        dialog.setTimeOut(Global::getInstance().timeOutText());
        dialog.setCompoLuatGame(luat);
    }
    return dialog;
}

CompoBetDialogM& Components::compoBETDialog() {
    bool isNew = !bet;
    auto& dialog = shown(bet, "CompoBETDialog");
    if (isNew) dialog.setCompoLuatGame(luat);
    return dialog;
}

void Components::setCompoLuatGame(Ref<ICompoLuat> panel) {
    luat = std::move(panel);
    if (setting) setting->setCompoLuatGame(luat);
    if (bet) bet->setCompoLuatGame(luat);
}

void Components::refreshComponents() {
    if (setting) setting->setTimeOut(Global::getInstance().timeOutText());
}

bool Components::closeOne() {
    if (questions.handleBack()) return true;
    // Whichever opened last is the last child.
    for (std::size_t i = host.count(); i-- > 0;) {
        Ref<stage::Node> top = host.children()[i];
        if (!top->visible) continue;
        if (top == chat) {
            chat->Hide();
        } else if (auto dialog = dynamic_cast<ui::PopupRed*>(top.get())) {
            dialog->Close();
        } else {
            continue;
        }
        return true;
    }
    return false;
}

// --- Notices.

ui::CompoNotify& Components::notice(const char* name) {
    auto& dialog = questions.raised<ui::CompoNotify>(name);
    dialog.playSoundClick = [] { ui::Root::current().playSoundClick(); };
    return dialog;
}

ui::CompoNotify& Components::compoNotify() { return notice("CompoNotify"); }

void Components::askToStart(const std::string& question, base::Call<bool> onAnswer) {
    auto& dialog = notice("startQuestion");
    questions.add(&dialog, 0);
    // Who says nothing loses his seat: it has no close button either.
    dialog.ShowWithArgreeAndNoAgree(question, {this, [onAnswer] { onAnswer(true); }},
                                    {this, [onAnswer] { onAnswer(false); }},
                                    {.closeButton = false, .isAwaited = true});
}
void Components::hideStartQuestion() {
    if (auto dialog = questions.made<ui::CompoNotify>("startQuestion")) dialog->Hide();
}

void Components::showMissingCoins(const std::string& reason) {
    notice("missingCoins").ShowNormal(reason, {});
}

void Components::showEffectWaitingReconnect() { cover(Overlay::reconnecting); }
void Components::showEffectLoginOtherSession() { cover(Overlay::signedInElsewhere); }

// What is on screen goes on, a countdown too. But the notice is shared: another may have taken its place.
void Components::cover(Overlay wanted) {
    auto mode =
        confirmingExit ? ui::CompoNotify::Notify_Accept_NotAcceptButton : ui::CompoNotify::Notify_ExitButton;
    auto notify = questions.made<ui::CompoNotify>("CompoNotify");
    bool isThere = overlay != Overlay::none && notify && notify->visible && notify->mode() == mode;
    if (isThere && (confirmingExit || overlay == wanted)) return;
    confirmingExit = false;
    overlay = wanted;
    showOverlay();
}

void Components::showOverlay() {
    auto& global = Global::getInstance();
    if (overlay == Overlay::signedInElsewhere) {
        compoNotify().ShowWithExit(global.configured("msgDuplicateSessionLogin"),
                                   {this, &Components::confirmExit}, {.closeButton = false});
        return;
    }
    auto left = net::VeskClient::getInstance()
                    .getReconnectTimeCountDown(global.socketKey)
                    .value_or(std::chrono::seconds(10));
    auto giveUp = [this] { onThoat(Global::getInstance().configured("CannotConnectMessage")); };
    if (left.count() <= 0) return giveUp();
    compoNotify().ShowWithExit(
        global.configured("msgConnect"), {this, &Components::confirmExit},
        {.closeButton = false, .timeOut = left, .showCountdown = true, .onTimeout = {this, giveUp}});
}

void Components::confirmExit() {
    confirmingExit = true;
    base::Call<> leave{this, [this] {
                           hideEffectWaitingReconnect();
                           onThoat("");
                       }};
    base::Call<> stay{this, [this] {
                          confirmingExit = false;
                          if (overlay != Overlay::none) showOverlay();
                      }};
    compoNotify().ShowWithArgreeAndNoAgree(Global::getInstance().configured("ConfirmQuit"), leave, stay,
                                           {.closeButton = false}, stay);
}

void Components::hideEffectWaitingReconnect() {
    if (overlay == Overlay::none) return;
    overlay = Overlay::none;
    confirmingExit = false;
    compoNotify().Hide();
}

// --- The owner's settings.

void Components::updateSettings(const Setup& setup) { compoSetting().setSetup(setup); }

void Components::updateBetLimits(double least, double most) {
    compoSetting().MinBet = least;
    compoSetting().MaxBet = most;
}

void Components::updateBoardStatus(const std::string& status) { compoSetting().Status = status; }

void Components::showSettings() {
    auto& dialog = compoSetting();
    host.bringToFront(&dialog);
    dialog.Show();
    enableCompoSettings();
}

void Components::enableCompoSettings() {
    if (!setting) return;
    auto& global = Global::getInstance();
    auto me = global.MyInfo();
    bool isOwner = me.isRoomOwner();
    setting->enableButtons(isOwner, isOwner && !(global.isRoomDefault() && me.isPlayer()));
}

void Components::hideSettings() {
    if (setting) setting->visible = false;
}

// --- The other dialogs.

void Components::showBetDialog(const BoardOffer& offer) {
    auto& dialog = compoBETDialog();
    dialog.guests = offer.guests;
    dialog.MinBet = offer.MinBet;
    dialog.MaxBet = offer.MaxBet;
    dialog.setTimeOut(offer.timeOuts);
    dialog.setBetCoin(offer.MinBet);
    if (luat) luat->setRule(offer.rules);
    dialog.Show(offer.creates ? CompoBetDialogM::CREATE : CompoBetDialogM::INVITE);
}
void Components::hideBetDialog() {
    if (bet) bet->visible = false;
}
void Components::setBetDialogMaxBet(double most) {
    if (bet) bet->MaxBet = most;
}

void Components::askBoardPassword(Id room, int seat, const std::string& roomName,
                                  const std::string& boardName) {
    shown(password, "CompoInputPassword").show(room, seat, roomName, boardName);
}
void Components::showWrongPassword() { shown(password, "CompoInputPassword").showWrongPassword(); }

void Components::showUserList(const std::vector<Person>& people) {
    std::vector<CompoPUBInGame::UserData> list;
    for (auto& person : people) list.push_back({person.UserId, person.NickName, person.coin});
    auto& popup = shown(users, "CompoPUBInGame");
    popup.callBackViewProfile = {&host, &IHost::showPopupUserInfo};
    popup.Show(std::move(list));
}
void Components::hideUserList() {
    if (users) users->visible = false;
}
void Components::setInvitationSeat(int seat) { shown(users, "CompoPUBInGame").Position = seat; }
void Components::showBtnMoiChoi(const std::string& nick) {
    if (users) users->showBtnMoiChoi(nick);
}

void Components::showInvitation(const Invitation& invitation, base::Call<> onAgree, base::Call<> onRefuse) {
    questions.raised<CompoReceiveInviteJoinBoard>("compoReceiveInviteJoinBoard")
        .Show(invitation, std::move(onAgree), std::move(onRefuse));
}
void Components::hideInvitation() {
    if (auto invited = questions.made<CompoReceiveInviteJoinBoard>("compoReceiveInviteJoinBoard"))
        invited->putAway();
}

void Components::askStandUp(base::Call<bool> onAgree) {
    shown(standUp, "standUpPopUp_mc").Show(std::move(onAgree));
}

void Components::setMatchResult(const std::string& ResultData) {
    auto& box = compoMatchResult();
    box.ResultData = ResultData;
    box.NickName = Global::getInstance().MyInfo().nickName();
    box.ParseDataMatchResult();
}
void Components::showMatchResult() { compoMatchResult().Show(); }
void Components::toggleMatchResult() {
    auto& box = compoMatchResult();
    box.visible ? box.Hide() : box.Show();
}

} // namespace table
