/*
 * Text inputs for the account forms, with a note for refused entries and a shared rule for the
 * return key. refuse() marks the field and shapes the note to its text; the next change or a
 * reset() hides it again. sendOnReturn() links several inputs, so that return walks to an empty
 * one before it sends.
 */
#include "account/Field.h"

namespace account {

namespace {
constexpr float high = 60, inset = 22;
} // namespace

Field::Field(float width, const std::string& icon) : TextInput(width, high, stage::TextStyle{.size = 20}) {
    if (!icon.empty()) setIcon(stage::Clip::picture("Icons", icon));
    note->visible = false;
    on(changed, this, [this] { note->visible = false; });
}

void Field::refuse(const std::string& why) {
    setWrong(true);
    note->visible = !why.empty();
    reason->setField(0);
    reason->setText(why);
    // Measured after setField(0) has dropped the width that an earlier refusal set. A field 464
    // wide leaves at most 376; longer text shrinks.
    float most = width() - 4 * inset, wide = std::min(reason->textWidth(), most);
    reason->setField(wide + 1, stage::Overflow::shrink);
    constexpr float noteHigh = 29; // Khmer letters reach far down
    note->drawing().clear();
    note->drawing().round({-16, 0, wide + 32, noteHigh}, noteHigh / 2, 0xC62F2A, {2, {0xDE5242}});
    reason->y = 19 - reason->baseline();
    note->place(width() - inset - 16 - wide, high - noteHigh / 2);
}

void Field::reset(const std::string& text) {
    setText(text);
    setWrong(false);
    note->visible = false;
}

void sendOnReturn(const std::vector<stage::TextInput*>& fields, const base::Call<>& send) {
    for (std::size_t here = 0; here < fields.size(); ++here) {
        fields[here]->on(stage::TextInput::entered, fields[here], [=] {
            // Starts behind the field itself and wraps round: from the second of two it looks at
            // the first. The field's own text isn't checked, so it may be empty when send() runs.
            for (std::size_t further = 1; further < fields.size(); ++further) {
                auto next = fields[(here + further) % fields.size()];
                if (next->visible && next->text().empty()) return next->focus();
            }
            send();
        });
    }
}

} // namespace account
