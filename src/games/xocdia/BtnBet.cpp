/*
 * Draws what happens to a door on top of the common Door: a light around it, a dark shade, a lock
 * and a tag with the player's own coins. Blinking only switches the hit state; showState() turns
 * that state and the player's stake into light and tag. Shade and lock are set directly, and
 * reset() takes a door back to its plain, open look.
 */
#include "games/xocdia/BtnBet.h"
#include "session/Global.h"
#include "stage/Picture.h"
#include "ui/Format.h"

namespace xocdia {

using namespace std::chrono_literals;

namespace {

// One factor for both axes keeps the proportions: a picture 32 high asked for at 16 is scaled by
// 0.5.
Ref<stage::Picture> icon(stage::Sprite& on, const std::string& name, float height) {
    auto made = on.addNew<stage::Picture>(name, stage::Clip::picture("Icons", name));
    made->scaleX = made->scaleY = height / made->height();
    return made;
}

} // namespace

StakeTag::StakeTag() {
    touchable = childrenTouchable = false;
    icon = xocdia::icon(*this, "user", 16);
    txtCoin =
        addNew<stage::Text>("txtCoin", "", stage::TextStyle{.size = 16, .color = {0xEFC36A}, .weight = 800});
    visible = false;
}

void StakeTag::show(double coins) {
    visible = coins > 0;
    if (!visible) return;
    txtCoin->setText(ui::Format::MobileCoinFormat(coins));
    // Measured after the new text is set. A text 56 wide gives a plate of 100, from -50 to 50,
    // with the text from -20 to 36.
    float width = txtCoin->textWidth() + 44;
    drawing().clear();
    drawing().round({-width / 2, -14, width, 28}, 14, 0xD9A040);
    drawing().round({2 - width / 2, -12, width - 4, 24}, 12, 0x2A070B);
    icon->place(18 - width / 2 - icon->width() / 2, -8);
    txtCoin->place(30 - width / 2, -txtCoin->textHeight() / 2);
}

BtnBet::BtnBet(int id, const Look& look) : Door(id, look) {
    constexpr float reach = 24; // of the light beyond the door
    light = addNew<stage::Clip>("light", "DoorLight");
    light->fit(look.area.width + 2 * reach, look.area.height + 2 * reach);
    light->place(-reach, -reach);
    light->childrenTouchable = false;
    shade = addNew<stage::Sprite>("shade");
    shade->drawing().round({0, 0, look.area.width, look.area.height}, look.radius, {0x12060A, 0.44f});
    lock = icon(*this, "lock", 26);
    lock->place(look.area.width - 14 - lock->width(), 10);
    tag = addNew<StakeTag>("tag");
    tag->place(look.area.width / 2, look.area.height - 4);
    // They lie over or around the door and must not catch the taps meant for it.
    for (stage::Node* each : std::initializer_list<stage::Node*>{light, shade, lock}) each->touchable = false;
    reset();
}

// The door is closed either way; in a default room it just shows no lock.
void BtnBet::setLocked(bool isOn) {
    lock->visible = isOn && !session::Global::getInstance().isRoomDefault(); // the house only closes them
    setEnabled(!isOn);
}

// Three times, then the light stays.
void BtnBet::blink() {
    // The first step lights the door and six flips follow, an even number, so it ends lit.
    std::vector<Ref<stage::Motion>> steps{stage::step(50ms, {this, [this] { setHit(true); }})};
    bool isOn = true;
    for (auto wait : {150ms, 100ms, 100ms, 100ms, 100ms, 100ms}) {
        isOn = !isOn;
        steps.push_back(stage::step(wait, {this, [this, isOn] { setHit(isOn); }}));
    }
    blinking = stage::sequence(steps);
    blinking->play();
}

void BtnBet::setLost() { shade->visible = true; }

void BtnBet::reset() {
    // Comes first, or a step still waiting could light the door again after the reset.
    if (blinking) blinking->stop();
    shade->visible = false;
    setLocked(false);
    Door::reset();
}

void BtnBet::showState() {
    Door::showState();
    // The tag is made after the light, so this one test covers both.
    if (!tag) return; // it is being made
    tag->show(mine());
    light->visible = isHit();
}

} // namespace xocdia
