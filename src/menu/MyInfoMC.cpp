#include "menu/MyInfoMC.h"
#include "ui/DynamicAnimationManager.h"
#include "ui/Format.h"

namespace menu {

MyInfoMC::MyInfoMC() {
    touchable = childrenTouchable = false;
    add(effectCoin = ui::DynamicAnimationManager::getAnimation("animation.menu.coin"));
    effectCoin->place(28, 26);
    effectCoin->scaleX = effectCoin->scaleY = 0.62f;
    effectCoin->play("coin1");
    effectCoin->on(stage::Skeleton::completed, this, [this] {
        if (effectCoin->animation() == "coin2") effectCoin->play("coin1");
    });
    txtCoin =
        addNew<stage::Text>("txtCoin", "0", stage::TextStyle{.size = 26, .color = {0xEFC36A}, .weight = 800});
    txtCoin->setField(150, stage::Overflow::shrink);
    txtCoin->place(54, 35.5f - txtCoin->baseline());
}

void MyInfoMC::setCoin(double coin) {
    if (counting) counting->stop();
    show(coin);
}

void MyInfoMC::setCoinEffect(double coin) {
    setCoin(0);
    effectCoin->play("coin2", false);
    counting =
        stage::tween(0, 1, std::chrono::seconds(3), {this, [this, coin](float share) { show(coin * share); }},
                     {.ease = stage::Ease::cubicOut()});
    counting->play();
}

void MyInfoMC::show(double coin) { txtCoin->setText(ui::Format::MobileCoinFormat(std::round(coin))); }

} // namespace menu
