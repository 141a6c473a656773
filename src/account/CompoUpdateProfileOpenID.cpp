#include "account/CompoUpdateProfileOpenID.h"
#include "base/Text.h"
#include "shell/InfoStoredOnClientManager.h"
#include "ui/Format.h"

namespace account {

using shell::OpenIDDomain;

std::string CompoUpdateProfileOpenID::build() {
    txtNickName = addRow(host.text("lbNickName") + ":", "txtNickName");
    txtPhone = addRow(host.text("lbPhone") + ":", "txtPhone");
    txtPhone->filter = "0-9";
    const std::string &domain = host.account().loginInfo->openIDDomain,
                      more = host.text("msgWarningUpdateMyInfo");
    return host.text(domain == OpenIDDomain::FaceBookDomain ? "msgCreateUserNameFacebook"
                     : domain == OpenIDDomain::GoogleDomain ? "msgCreateUserNameGoogle"
                                                            : "msgCreateUserName") +
           (more.empty() ? "" : "<br/>" + more);
}

void CompoUpdateProfileOpenID::confirm() {
    if (isEmpty(*txtNickName, "msgNickNameInvalid") ||
        isWrong(*txtNickName, ui::StringUtils::checkUnicode(txtNickName->text()),
                "msgUseNameHaveUnicodeAndInvalid") ||
        isEmpty(*txtPhone, "msgPhoneInvalid"))
        return;
    const std::string nick = txtNickName->text();
    send("UPDARE_FROFILE_OPENID", {base::escape(txtPhone->text()), base::escape(nick)},
         {this, [this, nick](const base::Json& answer) { enter(nick, answer); }});
}

void CompoUpdateProfileOpenID::enter(const std::string& nick, const base::Json& answer) {
    auto& info = host.account().loginInfo;
    if (!info) return;
    info->nickName = info->displayName = nick;
    info->isUpdateProfile = true;
    shell::InfoStoredOnClientManager::saveNickNameAndPass(nick, info->rawPass);
    shell::InfoStoredOnClientManager::setDisplayName(nick);
    host.onNewName();
    host.say(base::text(answer, "Message"));
}

} // namespace account
