#include "table/dialogs/CompoInputPassword.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "ui/ClipButton.h"
#include "ui/Root.h"

namespace table {

using session::EnterPasswordEvent;

CompoInputPassword::CompoInputPassword() : PopupRed(560, 300) {
    visible = false;
    txtPass = container->addNew<stage::TextInput>("txtPass", 400, 60, stage::TextStyle{.size = 24});
    txtPass->place(80, 120);
    txtPass->setMasked(true);
    txtPass->on(stage::TextInput::entered, this, &CompoInputPassword::onOK);
    ui::ClipButton::inside(*panel, "btnOk")->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        onOK();
    });
}

void CompoInputPassword::show(net::Id board, int seat, const std::string& roomName,
                              const std::string& boardName) {
    room = board;
    position = seat;
    panel->find<stage::Text>("lbRoomName")->setText(roomName);
    panel->find<stage::Text>("lbRoomID")->setText(boardName);
    panel->find("lbWrong")->visible = false;
    txtPass->setText("");
    txtPass->setWrong(false);
    appear();
    txtPass->focus();
}

void CompoInputPassword::showWrongPassword() {
    appear();
    txtPass->setText("");
    txtPass->setWrong(true);
    panel->find("lbWrong")->visible = true;
    txtPass->focus();
}

void CompoInputPassword::onOK() {
    if (txtPass->text().empty()) return;
    Hide();
    raise(EnterPasswordEvent(EnterPasswordEvent::ENTER_PASSWORD, {room, position, txtPass->text()}));
}

} // namespace table
