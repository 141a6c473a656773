#include "games/betting/BoxTo.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace betting {

using namespace std::chrono_literals;

namespace {

constexpr float below = 140; // how far down it is out of sight
constexpr base::Time slide = 300ms;

} // namespace

BoxTo::BoxTo(const Atlas& atlas) : atlas(atlas) {
    visible = false;
    btnUpBo = button(this, "btnUpBo", "BtnUpBo", {804, 619}, {this, [this] { onFold(); }});
    btnTheo = button(this, "btnTheo", "BtnTheo", {958, 619}, {this, [this] { onCall(); }});
    btnNhuongTo = button(this, "btnNhuongTo", "BtnNhuongTo", {882, 619}, {this, [this] { onCheck(); }});
    btnTo = button(this, "btnTo", "BtnTo", {1112, 619}, {this, [this] { onRaise(); }});
}

Ref<ui::TextureButton> BoxTo::button(stage::Sprite* to, const std::string& name, const std::string& texture,
                                     Point place, base::Call<> onClick) {
    auto made = to->addNew<ui::TextureButton>(name, texture, atlas.gameId, atlas.name);
    made->place(place.x, place.y);
    made->on(stage::Pointer::click, this, [onClick = std::move(onClick)] {
        ui::Root::current().playSoundClick();
        onClick();
    });
    return made;
}

void BoxTo::setSum(ui::TextureButton& button, double coins) {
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

void BoxTo::showTo() {
    btnUpBo->visible = btnTheo->visible = false;
    btnNhuongTo->visible = true;
    MoveIn();
}

void BoxTo::showTheo(double toCall) {
    btnUpBo->visible = btnTheo->visible = true;
    btnNhuongTo->visible = false;
    setSum(*btnTheo, toCall);
    MoveIn();
}

void BoxTo::MoveIn() {
    if (std::exchange(isShow, true)) return;
    visible = true;
    y = below;
    alpha = 0;
    animate(this, slide, {.y = 0, .alpha = 1});
}

void BoxTo::MoveOut() {
    if (!std::exchange(isShow, false)) return;
    animate(this, slide, {.y = below, .alpha = 0}, {.onEnd = {this, [this] { visible = isShow; }}});
}

} // namespace betting
