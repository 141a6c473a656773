#pragma once
#include "session/Events.h"
#include "table/dialogs/BoardForm.h"

namespace table {

// Sets the terms of a board that a player creates, or invites others to. Confirmed, it raises
// MenuInviteEvent::INVITE_DIALOG.
class CompoBetDialogM : public BoardForm {
public:
    CompoBetDialogM();

    enum Type { INVITE = 1, CREATE = 2 };
    void Show(Type type);

    std::vector<session::Guest> guests; // who is invited; the player himself when he creates a board
    Ref<ui::CheckBox> checkSolo;

private:
    void onOK() override;
    Type type = CREATE;
};

} // namespace table
