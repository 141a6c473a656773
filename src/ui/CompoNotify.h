#pragma once
#include "base/Timer.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"
#include "ui/Frame.h"
#include "ui/Overlay.h"
#include "ui/Veil.h"

namespace ui {

using namespace std::chrono_literals;

// The program's notice: a message over a dimmed screen. It fades away by itself, or has one of five sets of
// buttons. However it ends, it is hidden first and then runs what was given for that end, once. Texts are
// markup: another person's words go in through StringUtils::plainText.
//
// Mostly it answers a tap or the back key, and who has pressed twice hasn't read it yet: for half a second it
// takes neither.
class CompoNotify : public ZVSprite, public Overlay {
public:
    enum Mode {
        Notify_NoButton = 1,
        Notify_AcceptButton,
        Notify_Accept_NotAcceptButton,
        Notify_ConfirmButton,
        Notify_ExitButton,
        Notify_Default
    };

    // How a notice may end beside its buttons.
    struct Options {
        bool closeButton = true;
        // Somebody waits for the answer: neither the back key nor a tap beside it ends it by accident.
        bool isAwaited = false;
        std::optional<base::Time> timeOut = {}; // then it fades
        bool showCountdown = false;
        base::Call<> onTimeout = {};    // the fade has ended
        base::Call<> onForceClose = {}; // the close button, the back key, or a tap beside it
        base::Call<> onGone = {};       // in whatever way, also for another notice
        float top = 0;                  // where it begins; 0: it stands in the middle
        // What its buttons read, the agreeing one first, in place of the usual words.
        std::vector<std::string> captions = {};
    };

    static constexpr base::Time usualTime = 5s;

    CompoNotify();

    void Show(const std::string& text);
    void Show(const std::string& text, Options options);
    void ShowWithNoAutoOFF(const std::string& text);
    void ShowNormal(const std::string& text, base::Call<> onOK);
    void ShowNormal(const std::string& text, base::Call<> onOK, Options options);
    void ShowWithAgree(const std::string& text, base::Call<> onAgree);
    void ShowWithAgree(const std::string& text, base::Call<> onAgree, Options options);
    void ShowWithArgreeAndNoAgree(const std::string& text, base::Call<> onAgree, base::Call<> onDisagree);
    // `onExit` runs after the back key, or a tap beside the notice.
    void ShowWithArgreeAndNoAgree(const std::string& text, base::Call<> onAgree, base::Call<> onDisagree,
                                  Options options, base::Call<> onExit = {});
    // The next two have no close button unless the options say so.
    void ShowWithConfirm(const std::string& text, base::Call<> onConfirm);
    void ShowWithConfirm(const std::string& text, base::Call<> onConfirm, Options options);
    void ShowWithExit(const std::string& text, base::Call<> onExit);
    void ShowWithExit(const std::string& text, base::Call<> onExit, Options options);

    // Takes it away as if nothing had been chosen.
    void Hide();
    bool isOpen() const override { return visible; }
    // As a tap beside it does. What has to be confirmed or answered stays.
    void hide() override { onMaskClick(); }
    void putAway() override { Hide(); }
    Mode mode() const { return mode_; }

    base::Call<> playSoundClick; // the owner's

private:
    struct Endings {
        base::Call<> agree, disagree, confirm, exit, timeout, forceClose;
    };
    void RefreshWindow(Mode mode, const std::string& text, Options options, Endings endings);
    float evenLines();
    float swichButton(const std::vector<std::string>& captions);
    void drawBackground(float width, float height);
    void startFade();
    void countDown();
    void onButton(base::Call<> Endings::*ending);
    void onClose();
    void onMaskClick();
    Endings end();

    Mode mode_ = Notify_NoButton;
    bool isAwaited = false;
    Endings endings;
    base::Call<> onGone;
    base::Time timeOut{0}, shownAt{0};
    base::Timer timer1, timer3; // until the fade, and for the seconds
    base::Timer justShown{500ms, base::Call<>(this, [this] { content->childrenTouchable = true; }), 1};
    Ref<Veil> mask = addNew<Veil>("mask");
    Ref<stage::Sprite> content = addNew<stage::Sprite>("content");
    Ref<Frame> backgroundSpite = content->addNew<Frame>("backgroundSpite");
    Ref<stage::Clip> medal = content->addNew<stage::Clip>("medal", "Medal");
    Ref<stage::Text> txtMessage = content->addNew<stage::Text>("txt_Notify");
    Ref<stage::Text> txtTimer = content->addNew<stage::Text>("txt_Timer");
    Ref<stage::Sprite> panelButton = content->addNew<stage::Sprite>("panelButton");
    Ref<ClipButton> btnClose =
        content->addNew<ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
};

// A copy of a message as notices write it: the word for coins, and amounts.
std::string rewriteCurrency(std::string text, const std::string& currency);
// Clubs write for a light ground: on this one dark colours in a markup become lighter.
std::string lighten(std::string markup);

} // namespace ui
