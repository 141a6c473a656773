#include "games/samloc/PopupBaoSam.h"
#include "games/samloc/UserSeat_mc.h"
#include "stage/Effects.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"

namespace samloc {

namespace {

constexpr stage::Rect frame{330, 232, 620, 234};
constexpr float rim = 22; // of the frame, around its inside
constexpr float titleWidth = frame.width - 80;

} // namespace

PopupBaoSam::PopupBaoSam(cards::CardTable& table) : table(table) {
    table.cloth->add(veil, 0);
    auto back = question->addNew<ui::Frame>("backgroundSpite");
    back->resize(frame.width - 2 * rim, frame.height - 2 * rim);
    back->place(frame.x + rim, frame.y + rim);
    lbTitle = question->addNew<stage::Text>(
        "lbTitle", "", stage::TextStyle{.size = 34, .weight = 800, .align = stage::Align::center});
    lbTitle->setField(titleWidth, stage::Overflow::shrink);
    boQuaBtn = button("boQuaBtn", "BtnCancel", 428, false);
    baoSambtn = button("baoSambtn", "BtnAgree", 652, true);
    auto btnClose = question->addNew<ui::ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
    btnClose->place(908, 214);
    btnClose->on(stage::Pointer::click, this, [this] { answer(false); });
    question->setEffects(stage::Effects{.fadesInAndOut = true});
    TimerSam->place(640 - TimerSam->width() / 2, frame.y - TimerSam->height() / 2);
    TimerSam->touchable = TimerSam->childrenTouchable = false;
    veil->visible = question->visible = TimerSam->visible = false;
}

Ref<ui::TextureButton> PopupBaoSam::button(const std::string& childName, const std::string& texture, float x,
                                           bool isSam) {
    auto made = question->addNew<ui::TextureButton>(childName, texture, atlasSam.gameId, atlasSam.name);
    made->place(x, 368);
    made->on(stage::Pointer::click, this, [this, isSam] { answer(isSam); });
    return made;
}

void PopupBaoSam::setTitle(const std::string& title) {
    lbTitle->setText(title);
    lbTitle->place(frame.x + (frame.width - titleWidth) / 2, 326 - lbTitle->textHeight() / 2);
}

void PopupBaoSam::show() {
    veil->visible = question->visible = TimerSam->visible = true;
    table.seats->setVeiled(true);
    end = base::Loop::current().now() + std::chrono::seconds(10);
    timerSam.restart();
    showSeconds();
}

void PopupBaoSam::hide() {
    veil->visible = question->visible = false;
    table.seats->setVeiled(false);
}

void PopupBaoSam::hideSeconds() { TimerSam->visible = false; }

void PopupBaoSam::hideAll() {
    hide();
    hideSeconds();
    timerSam.stop();
}

void PopupBaoSam::answer(bool isSam) {
    table.host.playSoundClick();
    hide();
    onAnswer(isSam);
}

// The time that has really passed counts: the program may have been put aside meanwhile.
void PopupBaoSam::showSeconds() {
    int left = base::secondsUntil(end);
    if (left <= 0) return hideAll();
    TimerSam->gotoAndStop(left);
    TimerSam->find<stage::Text>("seconds")->setText(std::to_string(left));
}

} // namespace samloc
