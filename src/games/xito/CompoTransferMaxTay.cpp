#include "games/xito/CompoTransferMaxTay.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace xito {

using session::TransferMoneyEvent;
using stage::Clip;
using ui::Format;

namespace {

struct Quick {
    const char* name;
    double bets; // 0: all that is left
};
constexpr Quick quick[]{{"x1_btn", 1}, {"x5_btn", 5}, {"x10_btn", 10}, {"xx_btn", 0}};

} // namespace

CompoTransferMaxTay::CompoTransferMaxTay() : PopupRed(664, 330) {
    visible = false;
    content->y += 17;
    makeMovable();
    TayInput_txt = container->addNew<stage::TextInput>("TayInput_txt", 388, 60, stage::TextStyle{.size = 24});
    TayInput_txt->place(20, 196);
    TayInput_txt->filter = "0-9";
    TayInput_txt->limit = 16;
    TayInput_txt->on(stage::TextInput::changed, this, &CompoTransferMaxTay::onTyped);
    for (int i = 0; i < 4; ++i) {
        auto button = ui::ClipButton::inside(*panel, quick[i].name);
        if (quick[i].bets > 0)
            button->find<stage::Text>("lb")->setText("x" + Format::MobileCoinFormat(quick[i].bets));
        button->on(stage::Pointer::click, this, [this, i] {
            ui::Root::current().playSoundClick();
            if (allows(amountOf(i))) transfer(amountOf(i));
        });
        button->on(stage::Pointer::enter, this, [this, i] { showAmount(i); });
        button->on(stage::Pointer::leave, this, [this] { panel->find("BubbleCoin")->visible = false; });
    }
    ui::ClipButton::inside(*panel, "Agree_btn")->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        double coins = std::strtod(Format::removeDot(TayInput_txt->text()).c_str(), nullptr);
        if (allows(coins)) transfer(coins);
    });
}

void CompoTransferMaxTay::Show(net::Id id, double bet, const std::string& currency) {
    user = id;
    betCoin = bet;
    TayInput_txt->setText("");
    panel->find<stage::Text>("txt_Coin")->setText(currency + " " + Format::MobileCoinFormat(bet));
    panel->find("BubbleCoin")->visible = false;
    appear();
}

double CompoTransferMaxTay::amountOf(int button) const {
    return quick[button].bets > 0 ? quick[button].bets * betCoin : upperBound();
}

bool CompoTransferMaxTay::allows(double coins) {
    if (coinRemain < 10) {
        notify(Clip::caption("stack-all-in"));
    } else if (coins > upperBound()) {
        panel->find<stage::Text>("txt_Error")->setText(Clip::caption("stack-too-much"));
        if (!errorFade.isRunning()) errorFade.restart();
    } else if (!IsTransferAlready && coins < minBet) {
        notify(Clip::caption("stack-needs-bet"));
    } else {
        return true;
    }
    return false;
}

void CompoTransferMaxTay::transfer(double coins) {
    coinRemain = std::max(0.0, coinRemain - coins);
    IsTransferAlready = true;
    raise(TransferMoneyEvent(TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER, {coins, user, user}));
    Hide();
}

void CompoTransferMaxTay::onTyped() {
    TayInput_txt->setText(Format::Coin(Format::removeDot(TayInput_txt->text())));
}

void CompoTransferMaxTay::showAmount(int button) {
    auto bubble = panel->find("BubbleCoin");
    bubble->x = panel->find(quick[button].name)->x;
    panel->find<stage::Text>("coinText")->setText(Format::MobileCoinFormat(amountOf(button)));
    bubble->visible = true;
}

void CompoTransferMaxTay::fade() {
    auto error = panel->find<stage::Text>("txt_Error");
    bool isOver = errorFade.rounds() >= errorFade.count;
    error->alpha = isOver ? 1 : error->alpha - 0.06f;
    if (isOver) error->setText("");
}

} // namespace xito
