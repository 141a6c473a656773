#include "account/CompoUpdateProfile.h"
#include "base/Text.h"
#include "shell/InfoStoredOnClientManager.h"
#include "ui/Format.h"

namespace account {

using shell::InfoStoredOnClientManager;
using ui::StringUtils;

std::string CompoUpdateProfile::build() {
    const auto& info = *host.account().loginInfo;
    isUpdateNickname = info.isRandomUserAccount && !info.isUpdateProfile;
    if (isUpdateNickname) {
        txtNickName = addRow(host.text("lbNickName") + ":", "txtNickName");
        txtDisplayName = addRow(host.text("lbDisplayName") + ":", "txtDisplayName");
        txtPassword = addRow(host.text("lbPassword") + ":", "txtPassword");
        txtPassword->setMasked(true);
    } else {
        txtPhone = addRow(host.text("lbPhone") + ":", "txtPhone");
        txtEmail = addRow("Email:", "txtEmail");
        txtPhone->filter = "0-9";
    }
    return host.text("msgWarningUpdateMyInfo");
}

void CompoUpdateProfile::confirm() { isUpdateNickname ? confirmNickname() : confirmContact(); }

void CompoUpdateProfile::confirmNickname() {
    const std::string nick = txtNickName->text(), displayName = txtDisplayName->text(),
                      password = txtPassword->text();
    if (isEmpty(*txtNickName, "msgNickNameInvalid") || isEmpty(*txtDisplayName, "msgPromt_HoTen") ||
        isEmpty(*txtPassword, "msgPasswordInvalid") ||
        isWrong(*txtPassword, StringUtils::checkUnicode(password), "msgUseNameHaveUnicodeAndInvalid"))
        return;
    send("UPDATE_RANDOM_PROFILE",
         {base::escape(nick), base::escape(displayName), base::escape(password)},
         {this, [=, this](const base::Json& answer) { enter(nick, displayName, password, answer); }});
}

// The club's form has more fields than it asks for.
void CompoUpdateProfile::confirmContact() {
    if (isEmpty(*txtPhone, "msgPhoneInvalid") || isEmpty(*txtEmail, "msgEmailInValid")) return;
    const auto& info = *host.account().loginInfo;
    send("UPDARE_FROFILE",
         {std::to_string(info.userId), StringUtils::encodeToByteString(info.displayName), "0",
          base::escape(info.birth), base::escape(txtEmail->text()), base::escape(txtPhone->text()),
          StringUtils::encodeToByteString("vietnam"), "0000000000"});
}

// From now on he signs in by this name, and at the game servers with what the answer says.
void CompoUpdateProfile::enter(const std::string& nick, const std::string& displayName,
                               const std::string& password, const base::Json& answer) {
    auto& info = host.account().loginInfo;
    if (!info) return;
    InfoStoredOnClientManager::saveNickNameAndPass(nick, password);
    InfoStoredOnClientManager::setDisplayName(displayName);
    InfoStoredOnClientManager::forgetInstantAccount();
    info->nickName = nick;
    info->displayName = displayName;
    info->rawPass = password;
    info->isUpdateProfile = true;
    std::string issued = base::text(base::member(answer, "Data"), "password");
    if (!issued.empty()) {
        info->pass = issued;
        InfoStoredOnClientManager::savePass(issued);
    }
    host.onNewName();
    host.say(base::text(answer, "Message"));
}

} // namespace account
