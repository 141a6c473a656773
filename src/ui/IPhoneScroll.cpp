#include "ui/IPhoneScroll.h"
#include "stage/Stage.h"

namespace ui {

using stage::Pointer;

namespace {
constexpr float DECAY = 0.93f, MOUSE_DOWN_DECAY = 0.5f, SPEED_SPRINGNESS = 0.2f, BOUNCING_SPRINGESS = 0.2f;
} // namespace

IPhoneScroll::IPhoneScroll(stage::Sprite* element) : canvasHeight(element->height()), element(element) {
    element->on(Pointer::press, this, &IPhoneScroll::onPress);
    stage::Stage& root = stage::Stage::current();
    root.on(Pointer::move, this, &IPhoneScroll::onMove);
    root.on(Pointer::release, this, &IPhoneScroll::onRelease, {.capture = true});
    start();
}

void IPhoneScroll::stop() {
    frames.stop();
    velocity = 0;
}

float IPhoneScroll::percPosition() const {
    float room = canvasHeight - element->height();
    return room == 0 ? 0 : element->y / room;
}

void IPhoneScroll::onPress() {
    if (isPressed) return;
    isPressed = true;
    pressedAt = lastY = stage::Stage::current().pointerPlace().y;
    from = element->y;
    base::Loop::current().wantFrame();
}

void IPhoneScroll::onMove() {
    if (!isPressed) return;
    float now = stage::Stage::current().pointerPlace().y;
    element->y = from + now - pressedAt;
    velocity += (now - std::exchange(lastY, now)) * SPEED_SPRINGNESS;
}

void IPhoneScroll::onRelease() { isPressed = false; }

void IPhoneScroll::step() {
    velocity *= isPressed ? MOUSE_DOWN_DECAY : DECAY;
    float way = isPressed ? 0 : velocity + spring();
    element->y += way;
    if (isPressed || std::abs(way) > 0.05f) base::Loop::current().wantFrame();
}

// Back to the nearer end, when neither is where it belongs.
float IPhoneScroll::spring() const {
    float top = element->y, high = element->height();
    if (top > 0 || high <= canvasHeight) return -top * BOUNCING_SPRINGESS;
    return std::max(0.0f, canvasHeight - high - top) * BOUNCING_SPRINGESS;
}

} // namespace ui
