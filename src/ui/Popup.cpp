#include "ui/Popup.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/ClipButton.h"
#include "ui/Root.h"

namespace ui {

using stage::Ease;

namespace {
constexpr auto POPUP_SLIDE_DURATION = 500ms;
} // namespace

Popup::Popup() {
    bgMask->visible = false;
    bgShapePopUp->addNew<stage::Clip>("page", "PopupBGWithoutHeader")->spread();
    header->touchable = false;
    lblTitle = header->addNew<stage::Text>(
        "lblTitle", "", stage::TextStyle{.size = 48, .weight = 700, .align = stage::Align::center});
    lblTitle->place(stage::screenWidth / 2, 13);
}

void Popup::addHeader(int title) {
    auto popupTitle = header->addNew<TitlePopup>("popupTitle", title);
    popupTitle->place(152, 54 - popupTitle->height() / 2);
    addCloseButton();
}

void Popup::addCloseButton() {
    auto face = stage::make<stage::Clip>("BtnClosePopUp");
    face->fit(60, 56);
    auto close = header->addNew<ClipButton>("btnCloseX", face);
    close->place(1192, 24);
    close->on(stage::Pointer::click, this, [this] {
        Root::current().playSoundClick();
        hide();
    });
}

void Popup::writeTitle(const char* caption) {
    auto title = header->find<stage::Text>("title");
    if (!title) title = header->addNew<stage::Text>("title", "", stage::TextStyle{.size = 34, .weight = 800});
    title->place(156, 28);
    title->setText(stage::Clip::caption(caption));
}

void Popup::putAway() {
    endLoad();
    pauseAnimation();
    stage::stopMotions(this);
    if (!visible) return;
    visible = open = false;
    x = rest;
    raise(CLOSED, true);
}

bool Popup::land() {
    if (!parent()) return false;
    std::vector<Ref<stage::Node>> beside(parent()->children().begin(), parent()->children().end());
    for (auto& each : beside) {
        auto page = dynamic_cast<Popup*>(each.get());
        if (page && page->sliding) page->sliding->finish();
    }
    return parent(); // whatever landed may have taken it away
}

void Popup::rise() {
    visible = true;
    bgMask->visible = false;
    parent()->bringToFront(this);
}

void Popup::slideIn(base::Call<> onDone) {
    if (!land()) return;
    rise();
    rest = x;
    open = true;
    raise(OPENED, true);
    x = parent()->fromStage({stage::screenWidth, 0}).x;
    sliding = stage::animate(this, POPUP_SLIDE_DURATION, {.x = rest},
                             {.ease = Ease::backOut(1), .onEnd = {this, [this, onDone] {
                                                                      Root::current().playSoundShowPopup();
                                                                      bgMask->visible = true;
                                                                      if (open) onDone(); // else it leaves
                                                                  }}});
}

void Popup::slideOut(base::Call<> onDone) {
    Root::current().endLoad();
    endLoad();
    pauseAnimation();
    if (std::exchange(open, false)) raise(CLOSING, true);
    bool wasShown = visible;
    if (!land()) return;
    if (wasShown && !visible) return onDone(); // it was on its way out, and has just landed there
    rise();
    rest = x;
    sliding =
        stage::animate(this, POPUP_SLIDE_DURATION, {.x = parent()->fromStage({stage::screenWidth, 0}).x},
                       {.ease = Ease::backIn(1.5f), .onEnd = {this, [this, onDone] {
                                                                  Root::current().playSoundShowPopup();
                                                                  visible = false;
                                                                  x = rest;
                                                                  raise(CLOSED, true);
                                                                  onDone();
                                                              }}});
}

} // namespace ui
