#pragma once
#include "net/User.h"
#include "table/dialogs/BoardForm.h"

namespace table {

// Sets the terms of a board that a player creates, or invites somebody to. Confirmed, it raises
// MenuInviteEvent::INVITE_DIALOG.
class CompoBetDialogM : public BoardForm {
public:
    CompoBetDialogM();

    enum Type { INVITE = 1, CREATE = 2 };
    void Show(Type type);

    net::Id UserId = 0; // who is invited
    std::string NickName;
    Ref<ui::CheckBox> checkSolo;
    void reLoadGUI() override;

private:
    void onOK() override;
    Type type = CREATE;
};

} // namespace table
