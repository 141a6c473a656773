#include "app/Screens.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace app {

using namespace std::chrono_literals;
using stage::screenHeight, stage::screenWidth, stage::Stage;

Screens::Screens(stage::Sprite& root)
    : pages(root.addNew<ui::Pages>("pages")), questions(root.addNew<ui::Pages>("questions")), root(root) {
    shield->drawing().rect({0, 0, screenWidth, screenHeight}, {0, 0.0f});
    shield->visible = false;
    root.on(ui::Overlay::CLOSING, this, &Screens::onClosing);
}

void Screens::begin(stage::Sprite* first) {
    shown = first;
    root.add(first);
    raisePages();
}

void Screens::finishSlide() {
    if (isSliding()) sliding->finish();
}

void Screens::slideTo(stage::Sprite* next, bool forward) {
    finishSlide();
    if (next == shown) return;
    onSlide(next);
    root.add(next);
    raisePages();
    next->visible = true;
    for (auto* screen : {shown.get(), next}) {
        screen->childrenTouchable = false;
        screen->setClip(stage::Rect{0, 0, screenWidth, screenHeight}); // neither reaches into the other
    }
    float way = forward ? -screenWidth : screenWidth;
    next->place(-way, 0);
    sliding = stage::together({stage::tween(shown, 500ms, {.x = way}), stage::tween(next, 500ms, {.x = 0})},
                              {.onEnd = {this, [this, next] {
                                             Stage::current().speaker.play("slide");
                                             arrive(next);
                                             onSlideEnd(next);
                                         }}});
    sliding->play();
    // What comes in has often just been built, which took time. The slide begins after that.
    sliding->pause();
    base::Loop::current().after(0us, {sliding.get(), &stage::Motion::resume});
}

void Screens::arrive(stage::Sprite* next) {
    next->setClip({});
    if (shown && shown != next) {
        shown->setClip({});
        shown->visible = false;
        shown->childrenTouchable = true;
        shown->removeFromParent();
    }
    shown = next;
    next->childrenTouchable = next->visible = true;
    next->place(0, 0);
    root.add(next);
    if (notify) notify->Hide();
    raisePages();
    onArrival(next);
    if (std::string message = std::exchange(waiting, ""); !message.empty()) compoNotify().Show(message);
}

void Screens::replace(stage::Sprite* anew) {
    root.add(anew, root.indexOf(shown));
    shown->removeFromParent();
    shown = anew;
}

// Above a screen that comes in. What comes from outside lies on top.
void Screens::raisePages() {
    root.bringToFront(pages);
    root.bringToFront(questions);
    if (ThongBaoAdmin) root.bringToFront(ThongBaoAdmin);
    if (nativeAlert) root.bringToFront(nativeAlert);
}

Ref<ui::CompoNotify> Screens::addNotify(const char* name) {
    auto made = root.addNew<ui::CompoNotify>(name);
    made->playSoundClick = {this, [] { ui::Root::current().playSoundClick(); }};
    return made;
}

ui::CompoNotify& Screens::compoNotify() {
    if (!notify) notify = addNotify("_compoNotify");
    root.bringToFront(notify);
    return *notify;
}

void Screens::alert(const device::Alert& alert) {
    if (!nativeAlert) nativeAlert = addNotify("nativeAlert");
    root.bringToFront(nativeAlert);
    std::string text = ui::StringUtils::plainText(alert.text);
    auto answer = [&](int button) { return base::Call<>([on = alert.onAnswer, button] { on(button); }); };
    nativeAlert->ShowWithArgreeAndNoAgree(text, answer(0), answer(1), {.captions = alert.buttons});
}

void Screens::notice(const std::string& text) {
    if (isSliding()) {
        waiting = text;
    } else {
        compoNotify().Show(text);
    }
}

void Screens::showMessageAdmin(const std::string& text, int repeat) {
    if (!ThongBaoAdmin) ThongBaoAdmin = root.addNew<ui::ScrollingMessage>("ScrollingMessage");
    root.bringToFront(ThongBaoAdmin);
    ThongBaoAdmin->repeat = repeat;
    ThongBaoAdmin->showMessage(text);
}

void Screens::back() {
    if (isSliding() || shield->visible) return;
    for (auto& question : {nativeAlert, notify}) {
        if (question && question->isOpen()) return question->hide();
    }
    if (!questions->handleBack() && !pages->handleBack() && shown) onBack(shown);
}

// Whoever taps or presses a key twice, out of impatience, closes one thing and touches nothing below it.
void Screens::onClosing() { rest(250ms); }

void Screens::rest(base::Time time) {
    root.bringToFront(shield);
    shield->visible = true;
    resting.restart(time);
}

} // namespace app
