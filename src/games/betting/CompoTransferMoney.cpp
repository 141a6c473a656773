#include "games/betting/CompoTransferMoney.h"
#include "games/betting/ChipHeap.h"
#include "session/Events.h"
#include "stage/Input.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <cmath>

namespace betting {

using session::TransferMoneyEvent;
using ui::Format;

CompoTransferMoney::CompoTransferMoney(std::string coinLine, const std::string& tip)
    : PopupRed(664, 357), coinLine(std::move(coinLine)), track(panel->find("Track")),
      knob(panel->find("scrollIcon")) {
    visible = false;
    content->y += 17;
    makeMovable();
    panel->find<stage::Text>("lbTip")->setMarkup(tip);
    txtMoney = container->addNew<stage::TextInput>(
        "txtMoney", 248, 64, stage::TextStyle{.size = 32, .color = {0xEFC36A}, .weight = 800});
    txtMoney->place(208, 64);
    txtMoney->filter = "0-9";
    txtMoney->on(stage::TextInput::changed, this, &CompoTransferMoney::onTyped);
    for (float x : {145, 519}) drawChips(x);
    panel->bringToFront(knob);

    knob->hand = true;
    knob->on(stage::Pointer::press, this, [this] { grip = panel->pointer().x - knob->x; });
    on(stage::Pointer::move, this, &CompoTransferMoney::onDrag);
    on(stage::Pointer::release, this, [this] { grip.reset(); });
    auto button = [this](const char* name, auto act) {
        ui::ClipButton::inside(*panel, name)->on(stage::Pointer::click, this, [act] {
            ui::Root::current().playSoundClick();
            act();
        });
    };
    // The more there is to choose from, the finer is a step.
    auto step = [this] { return most >= 1e10 ? 0.1f : most >= 1e9 ? 0.2f : most >= 1e8 ? 0.4f : 1.5f; };
    button("minus_mc", [this, step] { slideTo(knob->x - step()); });
    button("plus_mc", [this, step] { slideTo(knob->x + step()); });
    button("btnCancel", [this] { Hide(); });
    button("btnTransfer", [this] { onAgree(); });
}

void CompoTransferMoney::drawChips(float x) {
    struct Stack {
        float x, y;
        int face, height;
    };
    for (auto& [aside, foot, face, height] : {Stack{-26, 104, 10, 6}, {26, 110, 5, 5}, {-2, 122, 1, 4}}) {
        for (int level = 0; level < height; ++level) {
            auto each = chip(face);
            each->place(x + aside, foot - 5.5f * static_cast<float>(level));
            container->add(each);
        }
    }
}

void CompoTransferMoney::setMinMoney(double coins) {
    least = coins;
    show(least);
}

void CompoTransferMoney::setMyMoney(double coins) {
    panel->find<stage::Text>("txtMyMoney")
        ->setMarkup(ui::StringUtils::formatString(
            coinLine, {" <font color='#EFC36A'><b>" + Format::MobileCoinFormat(coins) + "</b></font>"}));
}

double CompoTransferMoney::typed() const {
    return std::strtod(Format::removeDot(txtMoney->text()).c_str(), nullptr);
}

void CompoTransferMoney::show(double coins) { txtMoney->setText(Format::MobileCoinFormat(coins)); }

void CompoTransferMoney::setDefaultValue(double coins) {
    float width = track->width();
    if (coins < least) return moveKnob(track->x); // he may still be typing
    show(std::min(coins, most));
    bool isAll = coins >= most;
    moveKnob(track->x + (isAll ? width : width * static_cast<float>((coins - least) / (most - least))));
}

void CompoTransferMoney::moveKnob(float x) {
    knob->x = std::clamp(x, track->x, track->x + track->width());
    bar->drawing().clear();
    bar->drawing().round({track->x, track->y, knob->x - track->x, track->height()}, track->height() / 2,
                         stage::Fill::down({0xF8DC9A}, {0xD9A040}));
}

void CompoTransferMoney::slideTo(float x) {
    moveKnob(x);
    double share = (knob->x - track->x) / track->width();
    show(share >= 1 ? most : std::floor(least + (most - least) * share));
}

// A pointer that has gone far off lets the knob go.
void CompoTransferMoney::onDrag() {
    constexpr float reach = 50;
    if (!grip) return;
    stage::Point at = panel->pointer();
    slideTo(at.x - *grip);
    if (std::abs(at.y - knob->y) > reach || at.x < track->x - reach ||
        at.x > track->x + track->width() + reach)
        grip.reset();
}

void CompoTransferMoney::onAgree() {
    double coins = typed();
    if (coins < least) return show(least);
    IsTransferAlready = true;
    raise(TransferMoneyEvent(TransferMoneyEvent::TRANSFER_MONEY_TO_ANOTHER_USER,
                             {coins, TransferFromUserID, TransferToUserID}));
    Hide();
}

} // namespace betting
