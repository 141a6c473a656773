#include "ui/ClipButton.h"
#include <stdexcept>

namespace ui {

ClipButton::ClipButton(Ref<stage::Clip> clip) : face(std::move(clip)) {
    add(face);
    showState();
}

Ref<ClipButton> ClipButton::inside(stage::Sprite& drawing, const std::string& part) {
    Ref<stage::Clip> face = drawing.find<stage::Clip>(part);
    if (!face) throw std::logic_error("the drawing has no " + part);
    stage::Sprite* parent = face->parent();
    int place = parent->indexOf(face);
    auto button = stage::make<ClipButton>(face);
    button->name = face->name;
    button->place(face->x, face->y);
    face->place(0, 0);
    parent->add(button, place);
    return button;
}

void ClipButton::showState() {
    if (face) face->gotoAndStop(std::min(state() + 1, face->frames()));
}

} // namespace ui
