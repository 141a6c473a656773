/*
 * Scrolls a text longer than its box: a press stores the grip, pointer moves heard from the whole
 * stage scroll by it until one comes with the button up, and the wheel scrolls directly.
 */
#include "stage/TextArea.h"
#include "stage/Stage.h"

namespace stage {

TextArea::TextArea(float width, float height, TextStyle style) : Text("", std::move(style)) {
    setField(width, Overflow::wrap, height);
    on(Pointer::press, this, &TextArea::onPress);
    on(Pointer::wheel, this, &TextArea::onWheel);
}

void TextArea::append(const std::string& more) {
    setText(text() + more);
    scrollTo(textHeight());
}

void TextArea::onPress() {
    // Pressed at 50 with 30 scrolled away, grip is 80; a pointer at 40 then scrolls to 40.
    grip = pointer().y + scrollTop();
    // The pointer may leave the box meanwhile.
    Stage::current().on(Pointer::move, this, &TextArea::onDrag);
}

void TextArea::onDrag() {
    Stage& root = Stage::current();
    if (root.isPressed()) {
        scrollTo(grip - pointer().y);
    } else {
        root.off(Pointer::move, this, &TextArea::onDrag);
    }
}

void TextArea::onWheel(PointerEvent& event) {
    scrollTo(scrollTop() - event.wheel * style().size * 4);
    event.stop();
}

} // namespace stage
