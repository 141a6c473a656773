#include "account/Profiles.h"
#include "net/VeskClient.h"
#include "shell/LanguageManager.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace account {

void Profiles::showPopupUserInfo(base::Id user) {
    made(popupUserInfo, "popupUserInfo").visible = false;
    root.startLoad({0, 0, stage::screenWidth, stage::screenHeight});
    host.ask("USER_FROFILE", {host.account().getUserLoginID(), std::to_string(user)},
             {this, [this](const base::Json& answer) {
                  if (!root.isLoading) return; // he has given up, or is on another screen
                  root.endLoad();
                  const base::Json& data = base::element(base::member(answer, "data"), 0);
                  if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
                  if (data.is_object()) popupUserInfo->show(data);
              }});
}

void Profiles::showPopupUserInfoInGame(const session::UserInfo& user, base::Call<> addFriend) {
    if (!net::VeskClient::isConnectLocal)
        made(popupUserInfo, "popupUserInfo").showInGame(user, std::move(addFriend));
}

void Profiles::showPopUpSendMessageByWS(base::Id user, const std::string& nick) {
    if (std::to_string(user) == host.account().getUserLoginID()) return;
    made(popUpSendMessageByWS, "popUpSendMessageByWS").show(user, nick);
}

void Profiles::sendAddFriend(base::Id user) {
    host.ask("ADD_USER_TO_FRIENDLIST", {std::to_string(user)},
             {this,
              [this](const base::Json& answer) {
                  bool isSent = base::integer(answer, "Result") == 1;
                  host.say(isSent ? host.text("msgInviteFriendSuccess") : base::text(answer, "Message"));
              }},
             lost());
}

void Profiles::sendInviteAss(base::Id user) {
    const auto& info = host.account().loginInfo;
    if (!info) return;
    std::string text = ui::StringUtils::formatString(shell::TextContentConstants::INVITE_ASS,
                                                     {info->nickName, info->associationName});
    host.ask("INVITE_JOIN_ASS", {host.account().getUserLoginID(), std::to_string(user), text},
             {this,
              [this](const base::Json& answer) {
                  bool isSent = base::integer(answer, "status") == 1;
                  host.say(isSent ? host.text("msgInviteAssSuccess") : base::text(answer, "message"));
              }},
             lost());
}

base::Call<> Profiles::lost() {
    return {this, [this] { host.say(shell::TextContentConstants::CANNOT_LOAD_WS); }};
}

void Profiles::showMyProfile() { made(compoMyProfile, "compoMyProfile").show(); }

void Profiles::showPopupUpdateProfile(base::Call<> onDone) {
    made(compoUpdateProfile, "compoUpdateProfile").show(std::move(onDone));
}

void Profiles::showPopupUpdateProfileOpenID(base::Call<> onDone) {
    made(compoUpdateProfileOpenID, "compoUpdateProfileOpenID").show(std::move(onDone));
}

void Profiles::showPopupUpdateProfileWithOTP(const std::string& address, base::Call<> onDone) {
    made(compoUpdateProfileWithOTP, "compoUpdateProfileWithOTP").show(address, std::move(onDone));
}

bool Profiles::closeOne() {
    return close(popUpSendMessageByWS) || close(popupUserInfo) || close(compoUpdateProfile) ||
           close(compoUpdateProfileOpenID);
}

void Profiles::putAway() {
    for (auto& page : pages()) {
        if (page) page->putAway();
    }
    for (auto& panel : panels()) {
        if (panel) panel->putAway();
    }
}

void Profiles::reLoadGUI() {
    for (auto& page : pages()) {
        if (page) page->reLoadGUI();
    }
    for (auto& panel : panels()) {
        if (panel) panel->reLoadGUI();
    }
}

} // namespace account
