#include "games/lieng/RaiseBox.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace lieng {

using ui::Format;

const RaiseBox::Chip RaiseBox::chips[]{
    {"MCMin", -INFINITY}, {"MC1MinusX", -1}, {"MC1PlusX", 1}, {"MC5X", 5}, {"MCMax", INFINITY}};

namespace {

// In whole thousands or millions where it can be.
std::string brief(double coins) {
    if (coins >= 1e6 && std::fmod(coins, 1e5) == 0) {
        std::string tenths = std::to_string(static_cast<long long>(coins / 1e5));
        char last = tenths.back();
        tenths.pop_back();
        return tenths + (last == '0' ? "" : std::string(".") + last) + "M";
    }
    bool areThousands = coins >= 1000 && std::fmod(coins, 1000) == 0;
    return areThousands ? Format::MobileCoinFormat(coins / 1000) + "K" : Format::MobileCoinFormat(coins);
}

} // namespace

RaiseBox::RaiseBox(const betting::Atlas& atlas) : BoxTo(atlas) {
    drawing().round({828, 564, 436, 90}, 18, {0x0B1829, 0.9f});
    float x = 838;
    for (auto& chip : chips) {
        auto made = plate(chip.name, "InkButton", {x, 572, 78, 56}, 18);
        made->on(stage::Pointer::click, this, [this, &chip] { add(chip.bets); });
        x += 84.5f;
    }
    btnUpBo = button(this, "btnUpBo", "BtnUpBai", {592, 648}, {this, [this] { onFold(); }});
    btnNhuongTo = button(this, "btnNhuongTo", "BtnNhuongTo", {592, 648}, {this, [this] { onCheck(); }});
    btnTheo = plate("btnTheo", "InkButton", {798, 648, 218, 60}, 26);
    btnTheo->on(stage::Pointer::click, this, [this] { onCall(); });
    btnTo = plate("btnTo", "RedButton", {1032, 648, 222, 60}, 26);
    btnTo->on(stage::Pointer::click, this, [this] { onAmount(playedCoin); });
}

Ref<ui::PlateButton> RaiseBox::plate(const std::string& name, const char* clip, stage::Rect place,
                                     float letters) {
    auto made = addNew<ui::PlateButton>(name, clip, place.width, place.height, letters);
    made->place(place.x, place.y);
    made->on(stage::Pointer::click, this, [] { ui::Root::current().playSoundClick(); });
    return made;
}

void RaiseBox::setWords(const std::string& call, const std::string& raise) {
    theo = call;
    to = raise;
    showAmounts();
}

void RaiseBox::offer(double newBet, double newStack, double newToCall) {
    bet = newBet;
    stack = newStack;
    toCall = newToCall;
    playedCoin = 0;
    add(0);
}

void RaiseBox::add(double bets) {
    double least = std::min(toCall + bet, stack), wanted = playedCoin + (bets == 0 ? 0 : bets * bet);
    playedCoin = std::clamp(wanted, least, stack);
    showAmounts();
}

void RaiseBox::showAmounts() {
    auto write = [this](const char* name, const std::string& text) {
        find<ui::PlateButton>(name)->setText(text);
    };
    write("btnTheo", theo + " " + Format::MobileCoinFormat(toCall));
    write("btnTo", to + " " + Format::MobileCoinFormat(playedCoin));
    for (auto& [name, bets] : chips) {
        write(name, bets == INFINITY    ? stage::Clip::caption("all-in")
                    : bets == -INFINITY ? stage::Clip::caption("least")
                    : bets < 0          ? "−" + brief(-bets * bet)
                                        : "+" + brief(bets * bet));
    }
}

Point RaiseBox::chipsOf(int face) const {
    auto from = find(face == 100 ? "MCMax" : face == 1 ? "MC1PlusX" : "MC5X");
    return {from->x + from->width() / 2, from->y + from->height() / 2};
}

} // namespace lieng
