#include "table/dialogs/CompoBetDialogM.h"
#include "session/Global.h"

namespace table {

using session::MenuInviteEvent;

CompoBetDialogM::CompoBetDialogM() : BoardForm("BETDialog_mc", "BtnCreateBoard", 319) {
    checkSolo = container->addNew<ui::CheckBox>(
        "checkSolo", session::Global::getInstance().configured("Solo"), "CheckBoxMC");
    checkSolo->place(610, 157);
    checkSolo->scaleX = checkSolo->scaleY = 0.9f;
    checkSolo->on(ui::CheckBox::CHANGE, this, [this] {
        if (compoLuatGame()) compoLuatGame()->setSolo(checkSolo->isSelected());
    });
}

void CompoBetDialogM::Show(Type wanted) {
    type = wanted;
    checkSolo->visible = compoLuatGame() != nullptr; // it is one of a game's rules
    checkSolo->setSelected(false);
    open();
    enable(true, true);
}

void CompoBetDialogM::onOK() {
    if (guests.empty() || !isBetValid()) return;
    MenuInviteEvent event(MenuInviteEvent::INVITE_DIALOG, {.setup = setup(), .creates = type == CREATE});
    if (type == INVITE) event.data.guests = guests;
    raise(event);
    Hide();
}

} // namespace table
