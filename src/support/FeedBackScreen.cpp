#include "support/FeedBackScreen.h"
#include "base/Text.h"
#include "stage/Clip.h"
#include "ui/Root.h"

namespace support {

using stage::Clip;

namespace {
constexpr float edge = 255, wide = 890;
constexpr int shortest = 11; // letters
} // namespace

FeedBackScreen::FeedBackScreen(account::AccountHost& host) : host(host) {
    visible = false;
    addHeader(0);
    writeTitle("feedback");
    content->addNew<Clip>("clouds", "PageClouds")->place(119, 628);
    txbTitle = addInput("txbTitle", 140, 64);
    txbTitle->limit = 200;
    txbContent = addInput("txbContent", 222, 300);
    txbContent->setWrapping(true);
    txbContent->limit = 5000;
    btnSend = content->addNew<ui::TextureButton>("btnSend", "BtnSendMessage");
    btnSend->on(stage::Pointer::click, this, &FeedBackScreen::send);
    txbTitle->setPlaceholder(Clip::caption("feedback-title"));
    txbContent->setPlaceholder(Clip::caption("feedback-text"));
    btnSend->place(edge + wide - btnSend->width(), 546);
}

Ref<stage::TextInput> FeedBackScreen::addInput(const char* name, float y, float height) {
    auto input = content->addNew<stage::TextInput>(name, wide, height, stage::TextStyle{.size = 24});
    input->place(edge, y);
    return input;
}

void FeedBackScreen::show() {
    std::string id = host.account().getUserLoginID();
    if (std::exchange(writer, id) != id) clear();
    slideIn();
}

void FeedBackScreen::clear() {
    for (auto& input : {txbTitle, txbContent}) {
        input->setText("");
        input->setWrong(false);
    }
}

bool FeedBackScreen::refuse(stage::TextInput& input, const char* reason) {
    input.setWrong(true);
    host.compoNotify().Show(Clip::caption(reason));
    return true;
}

void FeedBackScreen::send() {
    ui::Root::current().playSoundClick();
    const std::string &subject = txbTitle->text(), &text = txbContent->text();
    if (subject.empty() && refuse(*txbTitle, "feedback-no-title")) return;
    if (text.empty() && refuse(*txbContent, "feedback-no-text")) return;
    if (base::length(text) < shortest && refuse(*txbContent, "feedback-short")) return;
    host.send(*this, "FEEDBACK", {host.account().getUserLoginID(), subject, text},
              {this, &FeedBackScreen::onAnswer});
}

void FeedBackScreen::onAnswer(const base::Json& answer) {
    if (base::integer(answer, "status") != 1) return host.say(base::text(answer, "message"));
    clear();
    if (isOpen()) hide();
    host.say(Clip::caption("feedback-thanks"));
}

} // namespace support
