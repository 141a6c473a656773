/*
 * Runs the screen on which a player gets into the game: a quick-play panel at the bottom, and
 * forms for signing in, signing up and recovering a password, one at a time. Moves between them go
 * through turnTo(), which keeps `open`, the pulse of the sign-in button and the emblem in step.
 * The keys hand their work to signIn, the host or a social network. show() builds the background
 * picture and close() drops it again, while the panels last as long as the screen.
 */
#include "account/LoginScreen.h"
#include "device/Device.h"
#include "session/Events.h"
#include "shell/LanguageManager.h"
#include "shell/MAnalytics.h"
#include "shell/Settings.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;
using shell::InfoStoredOnClientManager;
using stage::Ease;

namespace {

constexpr float below = 180; // from the lower edge up: so nothing passes over the title

// Where the emblem stands on the whole picture, and how it fills what a form leaves free above it.
constexpr float radius = 190;
constexpr stage::To inPlace{.x = 450, .y = 36, .scaleX = 1, .scaleY = 1};
stage::To onTopOf(const Form& form) {
    constexpr float edge = 14;
    // The higher a form's upper edge, the smaller the emblem: for the login form at 234 it is (234
    // - 14) / 1.754 / 190, about 0.66; for one at 282 about 0.80.
    float scale = (form.y - edge) / 1.754f / radius;
    return {.x = stage::screenWidth / 2 - radius * scale, .y = edge, .scaleX = scale, .scaleY = scale};
}

// About its middle, as far as the panel has room.
Ref<stage::Motion> pulseOf(stage::Node* button) {
    // Scaling alone would grow the button to the right and downwards, so it also moves back by
    // half the growth: one 200 wide gains 8 and moves 4 to the left. The resting place is read
    // here once, so the button must already stand where it belongs.
    constexpr float grown = 1.04f, half = (grown - 1) / 2;
    stage::To large{.x = button->x - button->width() * half,
                    .y = button->y - button->height() * half,
                    .scaleX = grown,
                    .scaleY = grown},
        rest{.x = button->x, .y = button->y, .scaleX = 1, .scaleY = 1};
    return stage::sequence({stage::tween(button, 400ms, large, {.ease = Ease::quadInOut()}),
                            stage::tween(button, 400ms, rest, {.ease = Ease::quadInOut()})},
                           {.repeat = -1});
}

} // namespace

LoginScreen::LoginScreen(AccountHost& host) : host(host) {
    visible = false;
    buildQuickPlay();
    buildLoginPanel();
    // The three forms share one close handler; closeForm() tells by `open` where to go from there.
    for (Form* form : {containerLogin.get(), static_cast<Form*>(containerRegister.get()),
                       static_cast<Form*>(quenMatKhauScreen.get())})
        form->button("btnClose", {this, &LoginScreen::closeForm});
    auto help =
        addNew<ui::ClipButton>("hotlineAndFeedbackIcon", stage::make<stage::Clip>("BtnHotlineAndFeedback"));
    help->place(1192, 640);
    help->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        raise(session::CustomEvent(session::CustomEvent::HOTLINE));
    });
    // A page that opens or closes above this screen changes whether the button may pulse, so
    // rest() decides anew each time.
    for (auto change : {ui::Overlay::OPENED, ui::Overlay::CLOSED})
        host.pages().on(change, this, &LoginScreen::rest);
    // The emblem is fitted to the space above the form, so it has to follow when that form changes
    // its size.
    containerRegister->onResize = {this, &LoginScreen::moveEmblem};
    quenMatKhauScreen->onSent = {this, &LoginScreen::closeForm};
    shell::MAnalytics::trackingScreen("Login", "Show"); // and again each time it does
}

void LoginScreen::buildQuickPlay() {
    auto panel = containerQuickPlay->addNew<stage::Clip>("QuickPlayPanel", "QuickPlayPanel");
    panel->place(224, 527);
    addKey(*panel, "btnLogin", [this] { showLoginPanel(); });
    addKey(*panel, "playnow", [this] { signIn.playNow(); });
    addKey(*panel, "BtnPlayOffline", [this] {
        // Signing in is stopped before the offline game is set up. hide() stops it too, but only
        // after that.
        signIn.stop();
        host.initializeOfflineGame();
        hide();
    });
    // Elsewhere the panel ends here, without the keys of the social networks. Keys meant for every
    // device belong above this line.
    if (!device::kind().isPhone()) return;
    auto keys = containerQuickPlay->addNew<stage::Clip>("SocialKeys", "SocialKeys");
    keys->place(234, 634);
    base::Call<const SocialPlayer&> onPlayer{&signIn, &SignIn::byNetwork};
    addKey(*keys, "facebook", [this, onPlayer] {
        host.coverScreen();
        host.faceBook().handleLogin(onPlayer);
    });
    addKey(*keys, "google", [this, onPlayer] {
        host.coverScreen();
        host.google().handleLogin(onPlayer);
    });
}

void LoginScreen::addKey(stage::Clip& drawing, const char* part, std::function<void()> act) {
    ui::ClipButton::inside(drawing, part)->on(stage::Pointer::click, this, [act = std::move(act)] {
        ui::Root::current().playSoundClick();
        act();
    });
}

void LoginScreen::buildLoginPanel() {
    containerLogin->find<stage::Text>("title")->setText(shell::TextContentConstants::APP_NAME);
    txtNickName = containerLogin->addField("txtNickName", Form::fieldLeft, 94, Form::fieldWidth, "user");
    txtPassword = containerLogin->addField("txtPassword", Form::fieldLeft, 170, Form::fieldWidth, "lock");
    txtNickName->setPlaceholder(host.text("lbNickName"));
    txtPassword->setPlaceholder(host.text("lbPassword"));
    txtPassword->setMasked(true);
    sendOnReturn({txtNickName, txtPassword}, {this, &LoginScreen::handleLogin});
    // rest() and close() use pulse without a check, so this has to be set before the first
    // turnTo() and before the page events are connected. The constructor keeps that order.
    pulse = pulseOf(containerLogin->button("login_btn", {this, &LoginScreen::handleLogin}));
    containerLogin->button("btnQuenMatKhau", {this, [this] { turnTo(quenMatKhauScreen); }});
    containerLogin->button("register_btn", {this, &LoginScreen::openRegister});
}

void LoginScreen::openRegister() {
    // Without a club the form doesn't open at all; the player gets a message and stays where he
    // is.
    if (!shell::Settings::hasClub()) return host.say(stage::Clip::caption("no-club"));
    turnTo(containerRegister);
}

void LoginScreen::show() {
    visible = true;
    shell::MAnalytics::trackingScreen("Login", "Show");
    if (!picture) {
        // Index 0 puts the picture behind the panels, which were added long before it.
        add(picture = stage::make<stage::Clip>("splashScreenNew"), 0);
        picture->spread();
    }
    // Must come before turnTo() below, which opens the login form if a name was filled in and
    // otherwise the quick-play panel.
    setDefaultValue();
    // Sets the panel to its lowered, transparent state, so that turnTo(nullptr) lets it rise from
    // there, and with a form it simply stays down.
    containerQuickPlay->y = below;
    containerQuickPlay->alpha = 0;
    turnTo(txtNickName->text().empty() ? nullptr : containerLogin.get());
}

void LoginScreen::hide() {
    signIn.stop();
    containerQuickPlay->childrenTouchable = false;
    // `open` is empty before the form fades, so close() doesn't cut the fade short. The form needs
    // 200 ms and the panel 300, so the form is gone first.
    if (open) std::exchange(open, nullptr)->leave(); // there is no way back to it
    stage::animate(containerQuickPlay, 300ms, {.y = below, .alpha = 0}, {.onEnd = {this, [this] {
                                                                                       close();
                                                                                       onHidden();
                                                                                   }}});
}

void LoginScreen::close() {
    signIn.stop();
    pulse->stop();
    visible = false;
    // There is no fade here, as the whole screen disappears in the same moment.
    if (open) open->visible = false;
    open = nullptr;
    if (picture) picture->removeFromParent();
    picture = nullptr;
}

bool LoginScreen::handleBack() {
    // False tells the caller that no form was open and that the back key is still unused.
    if (!open) return false;
    closeForm();
    return true;
}

// --- One panel at a time.

void LoginScreen::turnTo(Form* next) {
    stage::Stage::current().setFocus(nullptr);
    // Turning to the form that is open already doesn't make it leave, but it does appear anew.
    if (open && open != next) open->leave();
    // Set before rest() and moveEmblem(), which both read it.
    open = next;
    containerQuickPlay->childrenTouchable = false;
    rest();
    if (next) {
        next->appear();
        stage::animate(containerQuickPlay, 300ms, {.y = below, .alpha = 0});
    } else {
        // Only when the form is gone: nobody opens it while it still closes.
        stage::animate(containerQuickPlay, 300ms, {.y = 0, .alpha = 1},
                       {.onEnd = {this, [this] { containerQuickPlay->childrenTouchable = true; }}});
    }
    moveEmblem();
}

void LoginScreen::rest() {
    // Pulses only while the login form is open with no page above it; any other state stops it.
    open == containerLogin && !host.pages().top() ? void(pulse->play()) : pulse->stop();
}

void LoginScreen::moveEmblem() {
    // There is no picture before the first show() or after close(), so a resize then has nothing
    // to move.
    if (!picture) return;
    stage::animate(picture->child("emblem"), 300ms, open ? onTopOf(*open) : inPlace,
                   {.ease = Ease::cubicOut()});
    stage::animate(picture->child("title"), 300ms, {.alpha = open ? 0.0f : 1.0f});
}

// An account that is being made is still there when its answer comes: then he is signed in with it.
void LoginScreen::closeForm() {
    ui::Root::current().endLoad();
    // Closing goes back one step: from signing up or recovery to the login form, from there to the
    // quick-play panel. Only the second step stops a sign-in.
    if (open != containerLogin) return showLoginPanel();
    signIn.stop();
    turnTo(nullptr);
}

// --- Signing in by name.

// Nobody comes in with the name of somebody who has signed out: then there is none. Nor does it help whom a
// social network signs in.
void LoginScreen::setDefaultValue() {
    auto stored = InfoStoredOnClientManager::getInfoLoginByEmailAndPass();
    // With nothing stored this is false, and both fields take whatever the manager returns for
    // name and password.
    bool isSocial = stored && stored->isLoginWithOpenID;
    txtNickName->reset(isSocial ? "" : InfoStoredOnClientManager::getNick());
    txtPassword->reset(isSocial ? "" : InfoStoredOnClientManager::getPass());
}

void LoginScreen::handleLogin() {
    const std::string &name = txtNickName->text(), &password = txtPassword->text();
    // Only when both are empty does the cursor go to the name; with just one missing, the attempt
    // still goes on to signIn.
    if (name.empty() && password.empty()) return stage::Stage::current().setFocus(txtNickName);
    if (ui::StringUtils::checkUnicode(password)) {
        // The reason appears at the field, where it stays until the next change, and also as a
        // notification.
        txtPassword->refuse(host.text("lbPassInvalid"));
        return host.compoNotify().Show(host.text("lbPassInvalid"));
    }
    stage::Stage::current().setFocus(nullptr);
    signIn.byName(name, password);
}

} // namespace account
