#include "account/Profiles.h"
#include "account/CompoMyProfile.h"
#include "account/CompoSendMessageByWebService.h"
#include "account/CompoUpdateProfile.h"
#include "account/CompoUpdateProfileOpenID.h"
#include "account/CompoUpdateProfileWithOTP.h"
#include "account/PopupUserInfo.h"
#include "net/VeskClient.h"
#include "shell/LanguageManager.h"
#include "ui/Format.h"

namespace account {

void Profiles::showPopupUserInfo(base::Id user) {
    if (auto page = host.pages().made<PopupUserInfo>("popupUserInfo")) page->putAway();
    host.load(root, "USER_FROFILE", {host.account().getUserLoginID(), std::to_string(user)},
              {this,
               [this](const base::Json& answer) {
                   const base::Json& data = base::element(base::member(answer, "data"), 0);
                   if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
                   if (data.is_object()) host.pages().raised<PopupUserInfo>("popupUserInfo", host).show(data);
               }},
              wholePage);
}

void Profiles::showPopupUserInfoInGame(const session::UserInfo& user, base::Call<> addFriend) {
    if (!net::VeskClient::isConnectLocal)
        host.pages().raised<PopupUserInfo>("popupUserInfo", host).showInGame(user, std::move(addFriend));
}

void Profiles::showPopUpSendMessageByWS(base::Id user, const std::string& nick) {
    if (std::to_string(user) == host.account().getUserLoginID()) return;
    host.pages().raised<CompoSendMessageByWebService>("popUpSendMessageByWS", host).show(user, nick);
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
                                                     {info->shownName(), info->associationName});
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

void Profiles::showMyProfile() { host.pages().raised<CompoMyProfile>("compoMyProfile", host).show(); }

void Profiles::refreshMyProfile() {
    auto page = host.pages().made<CompoMyProfile>("compoMyProfile");
    if (page && page->isOpen()) page->showVip();
}

void Profiles::showPopupUpdateProfile(base::Call<> onDone) {
    host.pages().raised<CompoUpdateProfile>("compoUpdateProfile", host).show(std::move(onDone));
}

void Profiles::showPopupUpdateProfileOpenID(base::Call<> onDone) {
    host.pages().raised<CompoUpdateProfileOpenID>("compoUpdateProfileOpenID", host).show(std::move(onDone));
}

void Profiles::showPopupUpdateProfileWithOTP(const std::string& address, base::Call<> onDone) {
    host.pages()
        .raised<CompoUpdateProfileWithOTP>("compoUpdateProfileWithOTP", host)
        .show(address, std::move(onDone));
}

} // namespace account
