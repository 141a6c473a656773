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
    wait();
    host.account().change.ask(
        {nick, password},
        {host.webserviceInfo().templateOf("UPDATE_RANDOM_PROFILE"),
         {base::escape(nick), base::escape(displayName), base::escape(password)}},
        {this, [=, this](const base::Json& answer) {
             if (answer.is_null()) return onLost();
             onAnswer(answer, {this, [=, this](const base::Json& taken) { enter(displayName, taken); }});
         }});
}

// He reads what has become of it, if that is known.
void CompoUpdateProfile::onLost() {
    const auto& info = host.account().loginInfo;
    info && info->isUpdateProfile ? finish() : giveUp();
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

void CompoUpdateProfile::enter(const std::string& displayName, const base::Json& answer) {
    auto& account = host.account();
    if (!account.loginInfo) return;
    InfoStoredOnClientManager::setDisplayName(displayName);
    account.loginInfo->displayName = displayName;
    host.onNewName();
    host.say(base::text(answer, "Message"));
}

} // namespace account
