#include "games/xito/RaiseBox.h"
#include "stage/Stage.h"
#include "ui/TextureButton.h"

namespace xito {

const RaiseBox::Size RaiseBox::sizes[]{{"btnTo1p4", "BtnTo14", 0.25},
                                       {"btnTo1p2", "BtnTo12", 0.5},
                                       {"btnToX1", "BtnToX1", 1},
                                       {"btnTox2", "BtnToX2", 2},
                                       {"btnToAll", "BtnToAll", INFINITY}};

RaiseBox::RaiseBox(const betting::Atlas& atlas) : BoxTo(atlas) {
    constexpr float step = 92, tip = 1185;
    menu->drawing().polygon({{tip - 12, 607}, {tip + 12, 607}, {tip, 620}}, 0x315A80);
    menu->drawing().round({796, 538, 470, 70}, 16, stage::Fill::down({0x21456A}, {0x15304E}),
                          {2, {0x315A80}});
    float x = 804;
    for (auto& size : sizes) {
        button(menu, size.name, size.texture, {std::exchange(x, x + step), 545},
               {this, [this, &size] {
                    closeMenu();
                    onAmount(amountOf(size));
                }});
    }
    menu->visible = false;
    auto arrow = btnTo->addNew<stage::Sprite>("arrow");
    arrow->drawing().line({{117, 25}, {125, 33}, {133, 25}}, {4, {0xFBF7EE}});
    arrow->touchable = false;
    onRaise = {this, &RaiseBox::toggleMenu};
    stage::Stage::current().on(stage::Pointer::release, this, &RaiseBox::onRelease);
}

double RaiseBox::amountOf(const Size& size) const { return std::min(size.bets * bet, stack); }

void RaiseBox::offer(double newBet, double newStack) {
    bet = newBet;
    stack = newStack;
    for (auto& size : sizes) setSum(*menu->find<ui::TextureButton>(size.name), amountOf(size));
    closeMenu();
}

void RaiseBox::closeMenu() { menu->visible = false; }
void RaiseBox::toggleMenu() { menu->visible = !menu->visible; }

// A tap beside the menu closes it; the raise button does so itself.
void RaiseBox::onRelease(base::Event& event) {
    auto node = dynamic_cast<stage::Node*>(event.target.get());
    while (node && node != menu && node != btnTo) node = node->parent();
    if (!node) closeMenu();
}

} // namespace xito
