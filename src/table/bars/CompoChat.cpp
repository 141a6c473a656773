#include "table/bars/CompoChat.h"
#include "base/Text.h"
#include "session/Events.h"
#include "stage/Clip.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace table {

using session::SendChatEvent;

namespace {
constexpr std::size_t MOST_LETTERS = 20;
} // namespace

CompoChat::CompoChat() {
    visible = false;
    drawing().rect({0, 0, stage::screenWidth, stage::screenHeight}, {0x070F1C, 0.6f});
    spread();
    on(stage::Pointer::click, this, &CompoChat::Hide);
    input = addNew<stage::TextInput>("input", 640, 64, stage::TextStyle{.size = 26});
    input->place(320, 96);
    input->limit = MOST_LETTERS;
    input->on(stage::TextInput::changed, this, &CompoChat::count);
    letters =
        addNew<stage::Text>("letters", "", stage::TextStyle{.size = 20, .color = {0xA9B5C0}, .weight = 600});
    letters->place(974, 115);
    input->on(stage::TextInput::entered, this, &CompoChat::onEnter);
    input->on(stage::Keys::closed, this, &CompoChat::onEnter);
    // A press on the line itself doesn't close it.
    input->on(stage::Pointer::click, this, [](stage::Event& event) { event.stop(); });
}

void CompoChat::Show() {
    visible = true;
    input->setText("");
    count();
    input->setPlaceholder(stage::Clip::caption("talk-to-table"));
    input->focus();
}

void CompoChat::count() {
    letters->setText(std::to_string(base::length(input->text())) + "/" + std::to_string(MOST_LETTERS));
}

void CompoChat::Hide() {
    visible = false;
    if (stage()) stage()->setFocus(nullptr);
}

void CompoChat::onEnter() {
    if (!visible) return;
    std::string text(base::trim(input->text()));
    Hide();
    if (text.empty()) return;
    raise(SendChatEvent(SendChatEvent::SEND_MESCHAT_PRIVATE,
                        {.Msg = ui::StringFormat::removeLinkInString(text)}));
}

} // namespace table
