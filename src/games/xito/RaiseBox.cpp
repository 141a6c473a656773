#include "games/xito/RaiseBox.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace xito {

const RaiseBox::Size RaiseBox::sizes[]{{"btnTo1p4", "BtnTo14", 0.25},
                                       {"btnTo1p2", "BtnTo12", 0.5},
                                       {"btnToX1", "BtnToX1", 1},
                                       {"btnTox2", "BtnToX2", 2},
                                       {"btnToAll", "BtnToAll", INFINITY}};

RaiseBox::RaiseBox(const betting::Atlas& atlas) : BoxTo(atlas) {
    btnUpBo = button(this, "btnUpBo", "BtnUpBo", {804, 619}, {this, [this] { onFold(); }});
    btnTheo = button(this, "btnTheo", "BtnTheo", {958, 619}, {this, [this] { onCall(); }});
    btnNhuongTo = button(this, "btnNhuongTo", "BtnNhuongTo", {882, 619}, {this, [this] { onCheck(); }});
    btnTo = button(this, "btnTo", "BtnTo", {1112, 619}, {this, [this] { openMenu(!menu->visible); }});
    bringToFront(menu);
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
    arrow = btnTo->addNew<stage::Sprite>("arrow");
    arrow->drawing().line({{-8, -4}, {0, 4}, {8, -4}}, {4, {0xFBF7EE}});
    arrow->place(130, 29);
    arrow->touchable = false;
    stage::Stage::current().on(stage::Pointer::release, this, &RaiseBox::onRelease);
}

void RaiseBox::setSum(stage::Button& button, double coins) {
    auto txt = button.find<stage::Text>("sum");
    float width = button.width();
    if (!txt) {
        txt = button.addNew<stage::Text>(
            "sum", "",
            stage::TextStyle{.size = 18, .color = {0xF8DC9A}, .weight = 800, .align = stage::Align::center});
        txt->touchable = false;
    }
    txt->setField(width - 8, stage::Overflow::shrink);
    txt->setText(ui::Format::MobileCoinFormat(coins));
    txt->place(4, button.height() / 2 - 2);
}

double RaiseBox::amountOf(const Size& size) const { return std::min(size.bets * bet, stack); }

void RaiseBox::offer(double newBet, double newStack) {
    bet = newBet;
    stack = newStack;
    for (auto& size : sizes) setSum(*menu->find<stage::Button>(size.name), amountOf(size));
    closeMenu();
}

betting::Point RaiseBox::middle() const { return {btnTheo->x + btnTheo->width() / 2, btnTheo->y}; }

void RaiseBox::openMenu(bool isOpen) {
    menu->visible = isOpen;
    arrow->rotation = isOpen ? 180.0f : 0.0f;
}

// A tap beside the menu closes it; the raise button does so itself.
void RaiseBox::onRelease(base::Event& event) {
    auto node = dynamic_cast<stage::Node*>(event.target.get());
    while (node && node != menu && node != btnTo) node = node->parent();
    if (!node) closeMenu();
}

} // namespace xito
