/*
 * Offers the rest of a sold door for buying and counts the bets laid on it. showForSale() sets the
 * amount, addTotal() lowers the figure on the button as bets come in, addMine() feeds the player's
 * own tag, and hide() clears the sums for the next sale.
 */
#include "games/xocdia/BtnMuaCua.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/Format.h"

namespace xocdia {

using namespace std::chrono_literals;

namespace {
constexpr float edge = 14, high = 60;
}

BtnMuaCua::BtnMuaCua(int door, stage::Rect area, float top, doors::PhinhAnimationHandler::Place chips)
    : id(door), heap(chips) {
    name = "cuoc_" + std::to_string(door);
    place(area.x, area.y);
    float width = area.width - 2 * edge;
    window->place(edge, top);
    // As high as the button's starting offset of 64, so the button is out of sight until it slides
    // up.
    window->setClip(stage::Rect{0, 0, width, high + 4});
    auto face = stage::make<stage::Clip>("PearlButton");
    face->fit(width, high);
    button = window->addNew<ui::ClipButton>("btnBuy", face);
    // The sold door goes out as a negative number: a tap on door 3 calls onBuy(-3).
    button->on(stage::Pointer::click, this, [this] { onBuy(-id); });
    constexpr stage::Color ink{0x10233A};
    caption = button->addNew<stage::Text>(
        "caption", "", stage::TextStyle{.size = 16, .color = ink, .align = stage::Align::center});
    lblRateBet = button->addNew<stage::Text>(
        "lblRateBet", "",
        stage::TextStyle{.size = 20, .color = ink, .weight = 800, .align = stage::Align::center});
    float y = 4;
    for (auto& each : {caption, lblRateBet}) {
        each->setField(width - 16, stage::Overflow::shrink);
        each->place(8, y);
        y += 22;
    }
    tag = addNew<StakeTag>("tag");
    tag->place(area.width / 2, area.height - 4);
    visible = false;
}

void BtnMuaCua::showForSale(double coins, bool slides) {
    forSale = coinRemainForBuy = coins;
    visible = true;
    // Adds nothing, only writes the label anew: 1000 for sale with 300 already bet shows 700.
    addTotal(0);
    // A slide still running would go on moving the button after its place is set here.
    stage::stopMotions(button);
    button->y = 0;
    if (!slides) return;
    button->y = high + 4;
    stage::animate(button, 500ms, {.y = 0});
}

void BtnMuaCua::hide() {
    visible = false;
    forSale = coinRemainForBuy = totalBet = userBet = 0;
    tag->show(0);
}

void BtnMuaCua::addTotal(double coins) {
    totalBet += coins;
    // Bets beyond the amount for sale show 0, not a negative rest. coinRemainForBuy is not changed
    // here.
    lblRateBet->setText(ui::Format::MobileCoinFormat(std::max(forSale - totalBet, 0.0)));
}

void BtnMuaCua::addMine(double coins) {
    userBet += coins;
    tag->show(userBet);
}

} // namespace xocdia
