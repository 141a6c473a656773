/*
 * Shows a centred sentence in a page's empty place, with a button below it that calls again() when
 * the reason is worth another try.
 */
#include "ui/EmptyNote.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/Root.h"

namespace ui {

EmptyNote::EmptyNote(const stage::Rect& area, std::function<bool()> isEmpty)
    : area(area), isEmpty(std::move(isEmpty)) {
    visible = false;
    text->touchable = false;
    text->setField(area.width);
    button->setText(stage::Clip::caption("try-again"));
    button->on(stage::Pointer::click, this, [this] {
        Root::current().playSoundClick();
        again();
    });
}

void EmptyNote::say(const std::string& sentence) {
    visible = isEmpty();
    button->visible = false;
    text->setText(sentence);
    text->place(area.x, area.y + (area.height - text->height()) / 2);
}

void EmptyNote::offer(const std::string& reason) {
    say(reason);
    // Gap and button add 26 + 62 = 88 below the text, so half of that, 44, keeps the whole block
    // centred.
    text->y -= 44;
    button->visible = true;
    button->place(area.x + (area.width - 260) / 2, text->y + text->height() + 26);
}

} // namespace ui
