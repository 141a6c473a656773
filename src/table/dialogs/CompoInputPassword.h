#pragma once
#include "net/User.h"
#include "stage/TextInput.h"
#include "ui/PopupRed.h"

namespace table {

using stage::Ref;

// Asks for the password of a locked board, and raises EnterPasswordEvent::ENTER_PASSWORD.
class CompoInputPassword : public ui::PopupRed {
public:
    CompoInputPassword();
    void show(net::Id room, int seat, const std::string& roomName, const std::string& boardName);
    void showWrongPassword();

private:
    void onOK();

    Ref<stage::Clip> panel = container->addNew<stage::Clip>("panel", "CompoInputPassMC");
    Ref<stage::TextInput> txtPass;
    net::Id room = 0;
    int position = -1;
};

} // namespace table
