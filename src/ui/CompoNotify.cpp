#include "ui/CompoNotify.h"
#include "base/Text.h"
#include "stage/Effects.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/PlateButton.h"
#include "ui/RichFontHelper.h"
#include "ui/Root.h"
#include "ui/TextureButton.h"
#include <charconv>

namespace ui {

using stage::Pointer;

namespace {

constexpr float widest = 600, narrowest = 500; // the text, and the frame
constexpr float buttonGap = 100, buttonHeight = 84, buttonRoom = 120, noButtonRoom = 25, messageTop = 25,
                messageSide = 50;
constexpr float medalHeight = 67; // above the frame
constexpr base::Time fadeTime = 225ms;
constexpr stage::Color pearl{0xFBF7EE}, gold{0xF8DC9A};

std::string seconds(base::Time time) { return std::to_string((time + 999999us) / 1s); }

} // namespace

std::string rewriteCurrency(std::string text, const std::string& currency) {
    text = base::replaceAll(base::replaceAll(text, "gold", currency), "Gold", currency);
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        bool isAmount = text[i] == 'G' && i > 0 && text[i - 1] >= '0' && text[i - 1] <= '9';
        result += isAmount ? "Xu" : std::string(1, text[i]);
    }
    return result;
}

std::string lighten(std::string markup) {
    for (std::size_t at = 0; (at = markup.find('#', at)) != markup.npos; ++at) {
        std::string before = base::lower(markup.substr(at < 7 ? 0 : at - 7, std::min<std::size_t>(at, 7)));
        if (before.ends_with('"') || before.ends_with('\'')) before.pop_back();
        if (!before.ends_with("color=")) continue;
        unsigned rgb = 0;
        const char *first = markup.data() + at + 1, *last = markup.data() + std::min(at + 7, markup.size());
        if (std::from_chars(first, last, rgb, 16).ptr != first + 6) continue;
        stage::Color color{rgb};
        if (0.3f * color.red() + 0.59f * color.green() + 0.11f * color.blue() > 0.5f) continue;
        char lighter[7];
        std::snprintf(lighter, sizeof(lighter), "%06X", 0x808080 + (rgb >> 1 & 0x7F7F7F));
        markup.replace(at + 1, 6, lighter);
    }
    return markup;
}

CompoNotify::CompoNotify()
    : timer1(usualTime, this, &CompoNotify::startFade, 1), timer3(1s, this, &CompoNotify::countDown) {
    mask->on(Pointer::click, this, &CompoNotify::onMaskClick);
    txtMessage->touchable = txtTimer->touchable = false;
    btnClose->on(Pointer::click, this, &CompoNotify::onClose);
    visible = false;
    setEffects(stage::Effects{.fadesInAndOut = true});
}

void CompoNotify::Show(const std::string& text) { Show(text, {.timeOut = usualTime}); }
void CompoNotify::Show(const std::string& text, Options options) {
    RefreshWindow(Notify_NoButton, text, std::move(options), {});
}
void CompoNotify::ShowWithNoAutoOFF(const std::string& text) { Show(text, {}); }

void CompoNotify::ShowNormal(const std::string& text, base::Call<> onOK) {
    ShowNormal(text, std::move(onOK), {});
}
void CompoNotify::ShowNormal(const std::string& text, base::Call<> onOK, Options options) {
    RefreshWindow(Notify_Default, text, std::move(options), {.agree = std::move(onOK)});
}
void CompoNotify::ShowWithAgree(const std::string& text, base::Call<> onAgree) {
    ShowWithAgree(text, std::move(onAgree), {});
}
void CompoNotify::ShowWithAgree(const std::string& text, base::Call<> onAgree, Options options) {
    RefreshWindow(Notify_AcceptButton, text, std::move(options), {.agree = std::move(onAgree)});
}
void CompoNotify::ShowWithArgreeAndNoAgree(const std::string& text, base::Call<> onAgree,
                                           base::Call<> onDisagree) {
    ShowWithArgreeAndNoAgree(text, std::move(onAgree), std::move(onDisagree), {});
}
void CompoNotify::ShowWithArgreeAndNoAgree(const std::string& text, base::Call<> onAgree,
                                           base::Call<> onDisagree, Options options, base::Call<> onExit) {
    RefreshWindow(
        Notify_Accept_NotAcceptButton, text, std::move(options),
        {.agree = std::move(onAgree), .disagree = std::move(onDisagree), .exit = std::move(onExit)});
}
void CompoNotify::ShowWithConfirm(const std::string& text, base::Call<> onConfirm) {
    ShowWithConfirm(text, std::move(onConfirm), {.closeButton = false});
}
void CompoNotify::ShowWithConfirm(const std::string& text, base::Call<> onConfirm, Options options) {
    RefreshWindow(Notify_ConfirmButton, text, std::move(options), {.confirm = std::move(onConfirm)});
}
void CompoNotify::ShowWithExit(const std::string& text, base::Call<> onExit) {
    ShowWithExit(text, std::move(onExit), {.closeButton = false});
}
void CompoNotify::ShowWithExit(const std::string& text, base::Call<> onExit, Options options) {
    RefreshWindow(Notify_ExitButton, text, std::move(options), {.exit = std::move(onExit)});
}

void CompoNotify::RefreshWindow(Mode mode, const std::string& text, Options options, Endings newEndings) {
    std::exchange(onGone, std::move(options.onGone))(); // that of the notice before
    Root::current().playSoundShowPopup();
    timer1.stop();
    timer3.stop();
    stage::stopMotions(this);
    mode_ = mode;
    bool isConfirmed = mode == Notify_ConfirmButton || mode == Notify_ExitButton;
    isAwaited = options.isAwaited || (isConfirmed && !options.closeButton);
    endings = std::move(newEndings);
    endings.timeout = std::move(options.onTimeout);
    endings.forceClose = std::move(options.onForceClose);
    alpha = 1;
    visible = true;
    content->childrenTouchable = false;
    justShown.restart();

    txtMessage->setStyle(RichFontHelper::createRichFormat("", 29, pearl, true, stage::Align::center));
    txtMessage->setField(0);
    txtMessage->setMarkup(
        lighten(rewriteCurrency(base::part(text, 0, base::longestNotice), Root::current().currency())));
    bool wraps = txtMessage->width() > widest;
    float field = wraps ? evenLines() : 0;
    txtMessage->place((stage::screenWidth - field) / 2, messageTop);

    float bottom = txtMessage->y + txtMessage->height();
    txtTimer->visible = options.showCountdown && options.timeOut;
    if (txtTimer->visible) {
        txtTimer->setStyle({.size = 34, .color = gold, .weight = 800, .align = stage::Align::center});
        txtTimer->setText(seconds(*options.timeOut));
        txtTimer->place(stage::screenWidth / 2, bottom + messageTop);
        bottom = txtTimer->y + txtTimer->height();
    }
    float panel = swichButton(options.captions);
    float width = std::max({narrowest, txtMessage->width() + 2 * messageSide, panel + 2 * messageSide});
    float height = bottom + (mode == Notify_NoButton ? noButtonRoom : buttonRoom);
    drawBackground(width, height);
    panelButton->place(std::floor((stage::screenWidth - panel) / 2), height - buttonHeight);
    btnClose->visible = options.closeButton;
    btnClose->place(backgroundSpite->x + width - btnClose->width() / 2, -btnClose->height() / 2);
    // A message that is longer than the screen is shown smaller.
    float scale = std::min(1.0f, stage::screenHeight / (height + 2 * medalHeight));
    content->scaleX = content->scaleY = scale;
    content->place(std::floor((1 - scale) * stage::screenWidth / 2),
                   options.top > 0 ? options.top : std::floor((stage::screenHeight - scale * height) / 2));

    if (options.timeOut) {
        timeOut = *options.timeOut;
        shownAt = base::Loop::current().now();
        timer1.restart(timeOut);
        if (txtTimer->visible) timer3.restart();
    }
    raise(OPENED, true);
}

// Lines of about the same length, so that no word stands alone below them, but none that tear a word which
// wider ones would hold. Tells how wide they are.
float CompoNotify::evenLines() {
    txtMessage->setField(widest);
    float enough = widest, high = txtMessage->height();
    int torn = txtMessage->tornWords();
    for (float step = widest / 4; step > 8; step /= 2) {
        txtMessage->setField(enough - step);
        if (txtMessage->height() <= high && txtMessage->tornWords() <= torn) enough -= step;
    }
    txtMessage->setField(enough);
    return enough;
}

// The buttons of the mode side by side, the red one on the right. Tells how wide they are.
float CompoNotify::swichButton(const std::vector<std::string>& captions) {
    panelButton->removeAll();
    float right = 0;
    auto add = [&](const char* buttonName, Ref<stage::Button> button, base::Call<> Endings::*ending) {
        button->name = buttonName;
        button->on(Pointer::click, this, [this, ending] { onButton(ending); });
        if (right > 0) right += buttonGap;
        button->place(right - button->ownBounds().x, 0); // a shadow may lie to its left
        panelButton->add(button);
        right += button->width();
    };
    auto plate = [](const char* art, const std::string& text) {
        auto button = stage::make<PlateButton>(art, 220.0f, 68.0f, 26.0f);
        button->setText(text);
        return button;
    };
    bool asks = mode_ == Notify_Accept_NotAcceptButton;
    if (!captions.empty()) {
        if (captions.size() > 1) add("btnSecond", plate("InkButton", captions[1]), &Endings::disagree);
        add("btnFirst", plate("RedButton", captions[0]), &Endings::agree);
        return right;
    }
    if (asks) add("btnNotAgree", stage::make<TextureButton>("BtnDisagree"), &Endings::disagree);
    if (asks || mode_ == Notify_AcceptButton)
        add("btnAgree", stage::make<TextureButton>("BtnAgree"), &Endings::agree);
    if (mode_ == Notify_ConfirmButton)
        add("btnConfirm", stage::make<TextureButton>("BtnConfirm"), &Endings::confirm);
    if (mode_ == Notify_ExitButton) add("btnQuit", stage::make<TextureButton>("BtnExit"), &Endings::exit);
    if (mode_ == Notify_Default)
        add("btnOK", stage::make<ClipButton>(stage::make<stage::Clip>("BtnOK")), &Endings::agree);
    return right;
}

void CompoNotify::drawBackground(float width, float height) {
    constexpr float belowButtons = 14;
    backgroundSpite->resize(width, height + belowButtons);
    backgroundSpite->x = std::floor((stage::screenWidth - width) / 2);
    medal->place((stage::screenWidth - medal->width()) / 2 - medal->ownBounds().x, -medalHeight);
}

void CompoNotify::startFade() {
    raise(CLOSING, true);
    stage::animate(this, fadeTime, {.alpha = 0},
                   {.ease = stage::Ease::linear(), .onEnd = {this, [this] { end().timeout(); }}});
}

void CompoNotify::countDown() {
    base::Time left = timeOut - (base::Loop::current().now() - shownAt);
    if (left > 0s) txtTimer->setText(seconds(left));
}

// Everything stops before it is hidden: hiding may show the next notice already, and that one must stay
// whole.
CompoNotify::Endings CompoNotify::end() {
    Endings taken = std::exchange(endings, {});
    Hide();
    return taken;
}

void CompoNotify::Hide() {
    timer1.stop();
    timer3.stop();
    stage::stopMotions(this);
    endings = {};
    auto gone = std::exchange(onGone, {});
    if (std::exchange(visible, false)) {
        if (alpha == 1) raise(CLOSING, true); // else it has been fading
        raise(CLOSED, true);
    }
    gone();
}

void CompoNotify::onButton(base::Call<> Endings::*ending) {
    playSoundClick();
    (end().*ending)();
}

void CompoNotify::onClose() {
    playSoundClick();
    end().forceClose();
}

void CompoNotify::onMaskClick() {
    if (isAwaited || justShown.isRunning()) return;
    Endings taken = end();
    taken.forceClose();
    taken.exit();
}

} // namespace ui
