#include "ui/Marquee.h"
#include "base/Json.h"
#include "base/Text.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "ui/ClipButton.h"
#include <nlohmann/json.hpp>

namespace ui {

using namespace std::chrono_literals;

MarqueeTextField::MarqueeTextField(stage::TextStyle style, float width, float height)
    : textField(addNew<stage::Text>("textField", "", std::move(style))), windowWidth(width) {
    setClip(stage::Rect{0, 0, width, height});
    auto left = textField->style();
    left.align = stage::Align::left;
    textField->setStyle(left);
}

void MarqueeTextField::setText(const std::string& text) {
    auto style = textField->style();
    style.size = usualSize;
    textField->setStyle(style);
    textField->setText(text);
    float over = textField->textWidth() / windowWidth;
    if (over > 1 && over <= 1.2f) {
        style.size = std::floor(usualSize / over);
        textField->setStyle(style);
    }
    stage::stopMotions(textField);
    tween = nullptr;
    // Names are often set again as they were: a sliding one goes on from where it is.
    textField->x =
        fits() ? std::trunc((windowWidth - textField->textWidth()) / 2) : std::min(textField->x, 0.0f);
    if (!fits()) run(true);
}

void MarqueeTextField::run(bool forward) {
    float end = forward ? windowWidth - (textField->textWidth() + 10) : 0;
    tween = stage::animate(textField, 4500ms, {.x = end},
                           {.delay = 1s, .onEnd = {this, [this, forward] { run(!forward); }}});
    if (!stage() || isResting) tween->pause();
}

void MarqueeTextField::enable() {
    isResting = false;
    reached();
}
void MarqueeTextField::disable() {
    isResting = true;
    left();
}

void MarqueeTextField::reached() {
    if (tween && stage() && !isResting) tween->resume();
}
void MarqueeTextField::left() {
    if (tween) tween->pause();
}

ScrollingMessage::ScrollingMessage() {
    constexpr float width = 1220, height = 61;
    auto background = addNew<stage::Clip>("background", "ScrollingMessageBG");
    background->touchable = background->childrenTouchable = false; // the buttons below it still work
    window = addNew<stage::Sprite>("textContainer");
    window->touchable = window->childrenTouchable = false;
    window->setClip(stage::Rect{0, 0, width, height});
    txt = window->addNew<stage::Text>("txt", "", stage::TextStyle{.size = 32, .color = {0xF8DC9A}});
    txt->y = 8;
    btnClose = addNew<ClipButton>("btnClose", stage::make<stage::Clip>("ScrollingMessageCloseBtn"));
    btnClose->x = width;
    btnClose->on(stage::Pointer::click, this, [this] {
        lastMessage = txt->text();
        stop();
    });
    visible = false;
}

void ScrollingMessage::showMessage(const std::string& message) {
    std::string text = base::name(message); // in one line
    if (text.empty()) return;
    if (isPlaying) {
        arrMessage.push_back(text);
    } else if (text != lastMessage) {
        start(text);
    }
}

void ScrollingMessage::start(const std::string& text) {
    lastMessage.clear();
    isPlaying = visible = true;
    txt->setText(text);
    // A second for each blank, but never faster than it can be read.
    auto blanks = std::count(text.begin(), text.end(), ' ');
    base::Time time = std::max<base::Time>(1s * blanks, 125ms * base::length(text));
    txt->x = txt->textWidth() + 10;
    stage::animate(
        txt, time, {.x = -txt->textWidth()},
        {.ease = stage::Ease::linear(), .repeat = repeat, .onEnd = {this, &ScrollingMessage::next}});
}

void ScrollingMessage::next() {
    isPlaying = false;
    if (arrMessage.empty()) return stop();
    std::string text = arrMessage.front();
    arrMessage.erase(arrMessage.begin());
    start(text);
}

void ScrollingMessage::stop() {
    stage::stopMotions(txt);
    arrMessage.clear();
    txt->setText("");
    isPlaying = visible = false;
}

} // namespace ui
