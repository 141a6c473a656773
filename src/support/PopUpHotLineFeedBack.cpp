#include "support/PopUpHotLineFeedBack.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "support/Plate.h"
#include "ui/AssetsLoader.h"
#include "ui/Root.h"

namespace support {

using namespace std::chrono_literals;

namespace {
constexpr float wide = 248, margin = 8, step = 64, gap = 12;
constexpr stage::Point menuButton{1116, 9}, loginButton{1192, 640}; // as they stand there
constexpr float buttonSide = 64, tip = 9;                           // of the column, towards the button
constexpr float menuLeft = 932, menuTop = 78, loginRight = 1256, loginFoot = 624;
} // namespace

PopUpHotLineFeedBack::PopUpHotLineFeedBack(account::AccountHost& host) {
    visible = false;
    veil->touchable = false; // whoever taps beside it has what he taps
    button = addNew<stage::Clip>("light", "BtnHotlineAndFeedback");
    button->touchable = button->childrenTouchable = false;
    hotLineScreen = addNew<HotLineScreen>("hotLineScreen", host);
    hotLineScreen->onCall = {this, &PopUpHotLineFeedBack::hide};
}

void PopUpHotLineFeedBack::build() {
    column->removeAll();
    hotlineOpen = nullptr;
    high = margin;
    auto texture = [](const char* name) {
        auto face = stage::make<stage::Sprite>();
        ui::AssetsLoader::drawTextureOfAtlas(name, *face, "0", ui::AssetsLoader::general);
        return face;
    };
    if (hotLineScreen->isNeeded()) {
        addRow("hotlineIcon", texture("BtnHoTro"), {this, &PopUpHotLineFeedBack::showHotline});
        hotlineOpen = column->addNew<stage::Clip>("hotlineOpen", "HotlineOpen");
        hotlineOpen->touchable = hotlineOpen->childrenTouchable = false;
        hotlineOpen->place(margin, margin + 2);
    }
    addRow("guideIcon", texture("BtnHuongDan"), {this, [this] { onGuide(); }});
    if (isSignedIn) {
        addRow("changePassIcon", texture("BtnDoiMatKhau"), {this, [this] { onChangePass(); }});
        addRow("feedbackIcon", stage::make<stage::Clip>("FeedbackRow"), {this, [this] { onFeedback(); }});
    }
    high += margin;
    addPlate(*column, wide, high);

    window->place(isSignedIn ? menuLeft : loginRight - wide, isSignedIn ? menuTop : loginFoot - high);
    window->setClip(stage::Rect{-30, -tip, wide + 60, high + 30 + tip});
    stage::Point at = isSignedIn ? menuButton : loginButton;
    button->place(at.x, at.y);
    float x = at.x + buttonSide / 2 - window->x;
    column->drawing().clear();
    isSignedIn
        ? column->drawing().polygon({{x - 12, 1}, {x + 12, 1}, {x, -tip}}, 0x315A80)
        : column->drawing().polygon({{x - 12, high - 1}, {x + 12, high - 1}, {x, high + tip}}, 0x315A80);
    markHotline();
}

void PopUpHotLineFeedBack::addRow(const char* rowName, Ref<stage::Sprite> face, base::Call<> act) {
    auto row = column->addNew<stage::Sprite>(rowName);
    row->y = high;
    row->drawing().rect({0, 0, wide, step}, {0x000000, 0});
    row->hand = true;
    row->childrenTouchable = false;
    face->place(14, 2);
    row->add(face);
    row->on(stage::Pointer::click, this, [act] {
        ui::Root::current().playSoundClick();
        act();
    });
    high += step;
}

float PopUpHotLineFeedBack::hiddenY() const { return -high - tip; }

void PopUpHotLineFeedBack::show(bool signedIn) {
    stage::stopMotions(column);
    bool wasHidden = !visible;
    isSignedIn = signedIn;
    build();
    if (wasHidden) column->y = hiddenY();
    open = visible = veil->visible = button->visible = true;
    raise(OPENED, true);
    stage::animate(column, 500ms, {.y = 0});
}

void PopUpHotLineFeedBack::hide() {
    if (std::exchange(open, false)) raise(CLOSING, true);
    leave();
    stage::animate(column, 500ms, {.y = hiddenY()}, {.onEnd = {this, &PopUpHotLineFeedBack::putAway}});
}

void PopUpHotLineFeedBack::putAway() {
    leave();
    if (std::exchange(visible, false)) raise(CLOSED, true);
}

void PopUpHotLineFeedBack::leave() {
    open = veil->visible = button->visible = false;
    hotLineScreen->hide();
    stage::stopMotions(column);
    markHotline();
}

void PopUpHotLineFeedBack::showHotline() {
    hotLineScreen->visible ? hotLineScreen->hide() : hotLineScreen->show();
    // Beside the column, or above it where that leaves the form free.
    hotLineScreen->place(isSignedIn ? menuLeft - gap - HotLineScreen::wide : loginRight - HotLineScreen::wide,
                         isSignedIn ? menuTop : loginFoot - high - gap - hotLineScreen->high);
    markHotline();
}

void PopUpHotLineFeedBack::markHotline() {
    if (hotlineOpen) hotlineOpen->visible = hotLineScreen->visible;
}

} // namespace support
