#include "account/CompoSendMessageByWebService.h"

namespace account {

CompoSendMessageByWebService::CompoSendMessageByWebService(AccountHost& host) : host(host) {
    addHeader(static_cast<int>(shell::Action::SEND_MESSAGE));
    lblMessage->place(640, 144);
    lblMessage->setWrapping(true);
    btnSendMessage->place(936, 506);
    btnSendMessage->on(stage::Pointer::click, this, &CompoSendMessageByWebService::send);
}

void CompoSendMessageByWebService::show(base::Id receiver, const std::string& nick) {
    userReceiveID = receiver;
    form->find<stage::Text>("lblUserReceive")->setText(nick);
    lblMessage->setText("");
    lblMessage->setWrong(false);
    lblMessage->setPlaceholder(host.text("lbInputText"));
    slideIn();
}

void CompoSendMessageByWebService::send() {
    if (lblMessage->text().empty()) {
        lblMessage->setWrong(true);
        return host.say(host.text("msgAlertInputTextEmpty"));
    }
    host.send(*this, "SEND_OFFLINE_MESS",
              {host.account().getUserLoginID(), std::to_string(userReceiveID), lblMessage->text()},
              {this, [this, receiver = userReceiveID](const base::Json& answer) {
                   if (visible && receiver == userReceiveID) hide();
                   host.say(base::text(answer, "message"));
               }});
}

} // namespace account
