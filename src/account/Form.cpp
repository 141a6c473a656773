/*
 * A panel that fades in and out, centred across the screen, with fields laid on top and buttons
 * found as parts of its drawing. It starts invisible, so appear() has to run before it shows.
 */
#include "account/Form.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;

Form::Form(const std::string& picture, float top) {
    drawing = addNew<stage::Clip>("drawing", picture);
    place((stage::screenWidth - wide) / 2, top);
    visible = false;
}

void Form::appear() {
    visible = childrenTouchable = true;
    alpha = 0;
    stage::animate(this, 300ms, {.alpha = 1});
}

void Form::leave() {
    // Touch ends at once but visibility only after the fade, so a click during those 200 ms
    // doesn't reach the buttons.
    childrenTouchable = false;
    stage::animate(this, 200ms, {.alpha = 0}, {.onEnd = {this, [this] { visible = false; }}});
}

Ref<Field> Form::addField(const std::string& name, float x, float y, float width, const std::string& icon) {
    auto field = addNew<Field>(name, width, icon);
    field->place(x, y);
    return field;
}

Ref<ui::ClipButton> Form::button(const std::string& part, base::Call<> act) {
    auto made = ui::ClipButton::inside(*drawing, part);
    made->on(stage::Pointer::click, this, [act = std::move(act)] {
        ui::Root::current().playSoundClick();
        act();
    });
    return made;
}

} // namespace account
