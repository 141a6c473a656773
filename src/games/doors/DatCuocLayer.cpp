#include "games/doors/DatCuocLayer.h"
#include "session/Global.h"
#include "stage/Input.h"
#include "stage/Picture.h"
#include "ui/Format.h"
#include "ui/Root.h"
#include <cmath>

namespace doors {

using namespace std::chrono_literals;
using stage::Align;

namespace {
constexpr float top = 646, chipSize = 66, buttonHeight = 58;
constexpr int worths[]{1, 5, 10, 50, 100};
constexpr double all = 100'000'000; // more than anybody owns
} // namespace

DatCuocLayer::DatCuocLayer(const Places& places) {
    goldDatCuocUser->place(places.amount.x, places.amount.y);
    goldDatCuocUser->touchable = goldDatCuocUser->childrenTouchable = false;
    goldDatCuocUser->addNew<stage::Clip>("well", "Well")->fit(places.amountWidth, 62);
    auto label =
        goldDatCuocUser->addNew<stage::Text>("label", "", stage::TextStyle{.size = 16, .color = {0xA9B5C0}});
    float width = places.amountWidth - 28;
    label->setField(width, stage::Overflow::shrink);
    label->place(16, 4);
    coinTxt = goldDatCuocUser->addNew<stage::Text>(
        "coinTxt", "0", stage::TextStyle{.size = 26, .color = {0xF8DC9A}, .weight = 800});
    coinTxt->setField(width, stage::Overflow::shrink);
    coinTxt->place(16, 24);

    for (int i = 0; i < 5; ++i) {
        auto chip = addNew<stage::Button>("btnPhinh" + std::to_string(i + 1));
        auto face =
            stage::make<stage::Picture>(stage::Clip::picture("Chips", "chip-" + std::to_string(worths[i])));
        face->fit(chipSize, chipSize);
        chip->setLook(stage::Button::up, face);
        bool isLight = worths[i] == 1 || worths[i] == 50;
        auto worth = chip->addNew<stage::Text>("worth", std::to_string(worths[i]),
                                               stage::TextStyle{.size = worths[i] < 100 ? 26.0f : 20.0f,
                                                                .color = {isLight ? 0x13243Au : 0xFBF7EEu},
                                                                .weight = 800,
                                                                .align = Align::center});
        worth->place(chipSize / 2, (chipSize - worth->textHeight()) / 2);
        chip->place(places.chips + places.step * static_cast<float>(i) - chipSize / 2, 676 - chipSize / 2);
        chip->on(stage::Pointer::click, this, [this, i] { addCoins(worths[i]); });
    }

    // The unit stands between two arrows; each half of the key turns it.
    auto unit = addNew<stage::Sprite>("selectGiaTri");
    unit->place(places.buttons, top);
    for (auto [name, x, icon] : {std::tuple{"btnL", 0.0f, "back"}, {"btnR", places.unit / 2, "next"}}) {
        auto half = unit->addNew<stage::Button>(name);
        half->drawing().rect({0, 0, places.unit / 2, buttonHeight}, {0, 0.0f});
        half->x = x;
        half->on(stage::Pointer::click, this, [this] {
            ui::Root::current().playSoundClick();
            donVi = donVi == 1000 ? 1000000 : 1000;
            showUnit();
        });
    }
    auto plate = stage::make<stage::Clip>("InkButton");
    plate->fit(places.unit, buttonHeight);
    unit->add(plate, 0);
    for (auto [x, icon] : {std::pair{places.arrows, "back"}, {places.unit - places.arrows, "next"}}) {
        auto picture = unit->addNew<stage::Picture>(icon, stage::Clip::picture("Icons", icon));
        float size = 20 / picture->height();
        picture->scaleX = picture->scaleY = size;
        picture->touchable = false;
        picture->place(x - picture->width() / 2, buttonHeight / 2 - 10);
    }
    txtType = unit->addNew<stage::Text>("txtType", "",
                                        stage::TextStyle{.size = 20, .weight = 800, .align = Align::center});
    float margin = places.arrows + 16;
    txtType->setField(places.unit - 2 * margin, stage::Overflow::shrink);
    txtType->touchable = false;
    txtType->place(margin, 14);

    btnPhinhMax = addNew<ui::PlateButton>("btnPhinhMax", "InkButton", places.all, buttonHeight);
    btnPhinhMax->place(places.buttons + places.unit + places.gap, top);
    btnPhinhMax->on(stage::Pointer::click, this, [this] { addCoins(all); });
    clear_btn = addNew<ui::PlateButton>("clear_btn", "InkButton", places.clear, buttonHeight);
    clear_btn->place(btnPhinhMax->x + places.all + places.gap, top);
    clear_btn->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        reset();
    });
}

void DatCuocLayer::addCoins(double chips) {
    ui::Root::current().playSoundClick();
    double owned = session::Global::getInstance().MyInfo().coin();
    amount = std::min(amount + chips * donVi, std::isnan(owned) ? 0 : std::max(0.0, owned));
    if (counting) counting->stop();
    counting = stage::tween(0, 1, 1s,
                            {this,
                             [this, from = score](float way) {
                                 score = from + (amount - from) * way;
                                 coinTxt->setText(ui::Format::MobileCoinFormat(std::floor(score)));
                             }},
                            {.ease = stage::Ease::cubicOut()});
    counting->play();
}

void DatCuocLayer::reset() {
    if (counting) counting->stop();
    amount = score = 0;
    coinTxt->setText("0");
}

void DatCuocLayer::refeshGiaTriCoTheCuoc(const base::Json& gameConfig) {
    thousand = base::text(gameConfig, "nghin");
    million = base::text(gameConfig, "trieu");
    goldDatCuocUser->find<stage::Text>("label")->setText(stage::Clip::caption("bet-each-time"));
    btnPhinhMax->setText(stage::Clip::caption("all"));
    clear_btn->setText(stage::Clip::caption("clear-bet"));
    showUnit();
}

void DatCuocLayer::showUnit() { txtType->setText(donVi == 1000 ? thousand : million); }

Point DatCuocLayer::purse() const { return {goldDatCuocUser->x + 90, goldDatCuocUser->y + 31}; }

} // namespace doors
