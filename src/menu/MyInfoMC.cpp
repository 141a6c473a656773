#include "menu/MyInfoMC.h"
#include "stage/Picture.h"
#include "ui/AssetsLoader.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace menu {

MyInfoMC::MyInfoMC() {
    touchable = childrenTouchable = false;
    well->fit(212, 52);
    coinIcon->place(12, 10);
    txtCoin =
        addNew<stage::Text>("txtCoin", "0", stage::TextStyle{.size = 24, .color = {0xEFC36A}, .weight = 800});
    txtCoin->setField(146, stage::Overflow::shrink);
    txtCoin->place(54, 9);
}

void MyInfoMC::setCoin(double coin) { txtCoin->setText(ui::Format::MobileCoinFormat(std::round(coin))); }

void MyInfoMC::setCoinEffect(double coin) {
    stage::tween(0, 1, std::chrono::seconds(3), {this, [this, coin](float share) { setCoin(coin * share); }},
                 {.ease = stage::Ease::cubicOut()})
        ->play();
}

namespace {
constexpr float side = 76;
} // namespace

ProfilePanel::ProfilePanel() {
    hand = true;
    childrenTouchable = false;
    avatar->place(28, 12);
    txtName = addNew<ui::MarqueeTextField>("txtName", stage::TextStyle{.size = 14, .weight = 800}, 108, 26);
    txtName->place(12, 94);
    reLoadGUI();
}

void ProfilePanel::reLoadGUI() {
    background->drawing().clear();
    ui::AssetsLoader::drawTextureOfAtlas("BgBottomProFile", *background, "0", "atlasGeneral");
}

void ProfilePanel::showAvatar(base::Id user, const std::string& address) {
    if (std::exchange(shown, {user, address}) == std::pair{user, address}) return;
    avatar->removeAll();
    avatar->addNew<stage::Picture>("portrait", ui::portraitOf(user))->fit(side, side * 87 / 97);
    if (!address.empty())
        ui::ImageLoader::getInstance().showAvatar(address, *avatar, {0, 0, side, side}, true);
}

} // namespace menu
