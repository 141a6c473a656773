#pragma once
#include "base/Timer.h"
#include "net/User.h"
#include "stage/TextInput.h"
#include "ui/PopupRed.h"

namespace xito {

using stage::Ref;

// Asks how many coins a player brings to the table: one, five or ten bets, all that is left, or what he
// types. It raises TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER.
class CompoTransferMaxTay : public ui::PopupRed {
public:
    CompoTransferMaxTay();
    // `minBet` and `coinRemain` are set before.
    void Show(net::Id user, double betCoin, const std::string& currency = "G");

    double minBet = 0;     // the least that he brings first
    double coinRemain = 0; // what his account can still give
    bool IsTransferAlready = false;
    base::Call<std::string> notify; // why nothing was done

private:
    double upperBound() const { return coinRemain < 10 ? 0 : coinRemain; }
    double amountOf(int button) const;
    bool allows(double coins);
    void transfer(double coins);
    void onTyped();
    void showAmount(int button);
    void fade();

    net::Id user = 0;
    double betCoin = 0;
    Ref<stage::Clip> panel = container->addNew<stage::Clip>("panel", "TransferMaxTay_mc");
    Ref<stage::TextInput> TayInput_txt;
    base::Timer errorFade{std::chrono::milliseconds(200), this, &CompoTransferMaxTay::fade, 15};
};

} // namespace xito
