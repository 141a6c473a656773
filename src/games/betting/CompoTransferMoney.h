#pragma once
#include "net/User.h"
#include "stage/TextInput.h"
#include "ui/PopupRed.h"

namespace betting {

using stage::Ref;

// Asks how many coins of his account a player brings to the table: he types them or moves a slider. It raises
// TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER, and whoever opens it says what is possible.
class CompoTransferMoney : public ui::PopupRed {
public:
    // The words before the account's coins, with {0} in their place, and a line of advice.
    CompoTransferMoney(std::string coinLine, const std::string& tip);

    void setMinMoney(double coins);
    void setMaxMoney(double coins) { most = coins; }
    void setMyMoney(double coins);
    // As if it had been typed.
    void setDefaultValue(double coins);

    net::Id TransferFromUserID = 0, TransferToUserID = 0;
    bool IsTransferAlready = false; // since its owner has set it back

private:
    double typed() const;
    void show(double coins);
    void onTyped() { setDefaultValue(typed()); }
    void slideTo(float x); // the knob, and the amount with it
    void moveKnob(float x);
    void onDrag();
    void onAgree();
    void drawChips(float x);

    const std::string coinLine;
    double least = 0, most = 0;
    std::optional<float> grip; // where the knob is held, while it is

    Ref<stage::Clip> panel = container->addNew<stage::Clip>("panel", "TransferMoney_mc");
    Ref<stage::Sprite> bar = panel->addNew<stage::Sprite>("bar");
    stage::Node* const track;
    Ref<stage::Node> knob;
    Ref<stage::TextInput> txtMoney;
};

} // namespace betting
