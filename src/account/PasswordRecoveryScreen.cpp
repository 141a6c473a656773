/*
 * Asks the club to send a forgotten password's owner a mail, and reports the outcome. send()
 * covers the screen and makes the request; answer and failure both end in take(), which uncovers
 * it and shows a message. Only a success runs onSent; otherwise the form stays open with the
 * address still in it.
 */
#include "account/PasswordRecoveryScreen.h"
#include "shell/LanguageManager.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace account {

PasswordRecoveryScreen::PasswordRecoveryScreen(AccountHost& host) : Form("BgRecover", 282), host(host) {
    inputEmail = addField("inputEmail", fieldLeft, 106, fieldWidth, "mail");
    inputEmail->setPlaceholder(host.text("msgPromt_Email"));
    inputEmail->on(stage::TextInput::entered, this, &PasswordRecoveryScreen::send);
    button("btnSend", {this, &PasswordRecoveryScreen::send});
}

void PasswordRecoveryScreen::appear() {
    // Clears the address and any refusal left from the last visit before the form fades in.
    inputEmail->reset();
    Form::appear();
}

void PasswordRecoveryScreen::send() {
    if (inputEmail->text().empty()) {
        inputEmail->refuse(host.text("msgEmailInput"));
        return host.compoNotify().Show(host.text("msgEmailInput"));
    }
    stage::Stage::current().setFocus(nullptr);
    host.prepareSignIn();
    host.coverScreen();
    // One request is kept at a time: an earlier one is destroyed before emplace() replaces it.
    if (call) call->destroy();
    call.emplace(host.webserviceInfo().wsPath());
    call->callWebService({host.webserviceInfo().templateOf("FORGET_PASS"), {inputEmail->text()}},
                         {this, &PasswordRecoveryScreen::take},
                         {this, [this](const std::string&, const std::string&) { take(""); }});
}

void PasswordRecoveryScreen::take(const std::string& answer) {
    ui::Root::current().endLoad();
    // A failed call arrives as an empty text, and unreadable answers end the same way: as an empty
    // object, whose status isn't 1 and whose message is empty, so the general loading error shows.
    const base::Json parsed = base::parseJson(answer).value_or(base::Json());
    bool isSent = base::integer(parsed, "status") == 1;
    std::string message = base::text(parsed, "message");
    // The club's own message takes precedence, for success and refusal alike.
    if (message.empty())
        message = isSent ? host.text("msgCheckMail") : shell::TextContentConstants::CANNOT_LOAD_WS;
    host.compoNotify().Show(message);
    if (isSent) onSent();
}

} // namespace account
