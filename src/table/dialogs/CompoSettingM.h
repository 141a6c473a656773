#pragma once
#include "table/dialogs/BoardForm.h"
#include "ui/PlateButton.h"

namespace table {

// The settings of the board at which the player sits, with a password for a locked one. Confirmed, it raises
// SettingEvent::SETUP.
class CompoSettingM : public BoardForm {
public:
    CompoSettingM();

    std::string Status;
    void Show() { open(); }
    // The owner may change all, or all but the bet, or nothing.
    void enableButtons(bool controls, bool bet) { enable(controls, bet); }

private:
    void onOK() override;
    float placeMore(float top) override;

    void showPassword(bool isSet);

    // With which others come in while the board is locked. Left alone it stays as it is.
    Ref<stage::Text> lbPassword;
    Ref<stage::TextInput> BoardPassWord;
    Ref<ui::PlateButton> btnNoPassword;
    bool isTakenAway = false;
};

} // namespace table
