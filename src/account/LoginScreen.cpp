#include "account/LoginScreen.h"
#include "shell/LanguageManager.h"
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

// Where the emblem stands on the whole picture, and above the panel.
constexpr stage::To inPlace{.x = 450, .y = 36, .scaleX = 1, .scaleY = 1};
constexpr float small = 122 / 190.0f;
constexpr stage::To raised{.x = 640 - 190 * small, .y = 20, .scaleX = small, .scaleY = small};

} // namespace

LoginScreen::LoginScreen(AccountHost& host) : host(host) {
    visible = containerLogin->visible = false;
    auto panel = containerQuickPlay->addNew<stage::Clip>("QuickPlayPanel", "QuickPlayPanel");
    panel->place(224, 527);
    auto button = [&](const char* part, auto act) {
        ui::ClipButton::inside(*panel, part)->on(stage::Pointer::click, this, [this, act] {
            ui::Root::current().playSoundClick();
            act();
        });
    };
    button("btnLogin", [this] { showLoginPanel(); });
    button("playnow", [this] { signIn.playNow(); });
    button("BtnPlayOffline", [this] {
        signIn.stop();
        this->host.initializeOfflineGame();
        hide();
    });
    buildLoginPanel();
}

void LoginScreen::buildLoginPanel() {
    constexpr float left = 360, top = 234, width = 560, height = 364, fieldWidth = 464;
    containerLogin->place(left, top);
    containerLogin->addNew<stage::Clip>("BgLogin", "PopupFrame")->fit(width, height);
    containerLogin->addNew<stage::Clip>("lotus", "Lotus")->place(width / 2 - 90, 251 - top - 108);
    auto title = containerLogin->addNew<stage::Text>(
        "title", shell::TextContentConstants::APP_NAME,
        stage::TextStyle{.size = 26, .weight = 800, .align = stage::Align::center});
    title->place(width / 2, 74 - title->baseline());

    auto field = [&](const char* name, float y, const char* icon) {
        auto input =
            containerLogin->addNew<stage::TextInput>(name, fieldWidth, 60.0f, stage::TextStyle{.size = 20});
        input->place((width - fieldWidth) / 2, y);
        input->setIcon(stage::Clip::picture("Icons", icon));
        input->on(stage::TextInput::entered, this, &LoginScreen::handleLogin);
        return input;
    };
    txtNickName = field("txtNickName", 94, "user");
    txtPassword = field("txtPassword", 170, "lock");
    txtPassword->setMasked(true);

    auto login =
        containerLogin->addNew<ui::ClipButton>("login_btn", stage::make<stage::Clip>("SignInButton"));
    login->place((width - fieldWidth) / 2, 248);
    login->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        handleLogin();
    });
    auto close = containerLogin->addNew<ui::ClipButton>("btnClose", stage::make<stage::Clip>("btnCloseRed"));
    close->place(width - 42, -18);
    close->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        closeQuickLogin();
    });
}

void LoginScreen::show() {
    visible = true;
    if (!picture) {
        add(picture = stage::make<stage::Clip>("splashScreenNew"), 0);
        picture->spread();
    }
    reLoadGUI();
    setDefaultValue();
    moveEmblem(false);
    containerLogin->visible = false;
    containerQuickPlay->visible = true;
    containerQuickPlay->y = below;
    containerQuickPlay->alpha = 0;
    containerQuickPlay->childrenTouchable = false;
    if (!txtNickName->text().empty()) return showLoginPanel();
    stage::animate(containerQuickPlay, 500ms, {.y = 0, .alpha = 1},
                   {.onEnd = {this, [this] { containerQuickPlay->childrenTouchable = true; }}});
}

void LoginScreen::hide() {
    signIn.stop();
    containerQuickPlay->childrenTouchable = containerLogin->childrenTouchable = false;
    stage::animate(containerLogin, 300ms, {.alpha = 0});
    stage::animate(containerQuickPlay, 300ms, {.y = below, .alpha = 0}, {.onEnd = {this, [this] {
                                                                                       close();
                                                                                       onHidden();
                                                                                   }}});
}

void LoginScreen::close() {
    signIn.stop();
    visible = containerLogin->visible = false;
    if (picture) picture->removeFromParent();
    picture = nullptr;
}

bool LoginScreen::handleBack() {
    if (!isActiveQuickLogin()) return false;
    closeQuickLogin();
    return true;
}

void LoginScreen::reLoadGUI() {
    txtNickName->setPlaceholder(host.text("lbNickName"));
    txtPassword->setPlaceholder(host.text("lbPassword"));
}

// --- Signing in by name.

// Nobody comes in with the name of somebody who has signed out: then there is none.
void LoginScreen::setDefaultValue() {
    txtNickName->setText(InfoStoredOnClientManager::getNick());
    txtPassword->setText(InfoStoredOnClientManager::getPass());
}

void LoginScreen::moveEmblem(bool isUp) {
    if (!picture) return;
    stage::animate(picture->child("emblem"), 300ms, isUp ? raised : inPlace, {.ease = Ease::cubicOut()});
    stage::animate(picture->child("title"), 300ms, {.alpha = isUp ? 0.0f : 1.0f});
}

void LoginScreen::showLoginPanel() {
    moveEmblem(true);
    containerQuickPlay->childrenTouchable = false;
    stage::animate(containerQuickPlay, 300ms, {.y = below, .alpha = 0});
    containerLogin->visible = containerLogin->childrenTouchable = true;
    containerLogin->alpha = 0;
    stage::animate(containerLogin, 300ms, {.alpha = 1});
}

void LoginScreen::closeQuickLogin() {
    signIn.stop();
    ui::Root::current().endLoad();
    moveEmblem(false);
    containerLogin->childrenTouchable = false;
    stage::Stage::current().setFocus(nullptr);
    stage::animate(containerLogin, 200ms, {.alpha = 0},
                   {.onEnd = {this, [this] { containerLogin->visible = false; }}});
    // Only when the panel is gone: nobody opens it while it still closes.
    stage::animate(containerQuickPlay, 300ms, {.y = 0, .alpha = 1},
                   {.onEnd = {this, [this] { containerQuickPlay->childrenTouchable = true; }}});
}

void LoginScreen::handleLogin() {
    const std::string &name = txtNickName->text(), &password = txtPassword->text();
    if (name.empty() && password.empty()) return;
    if (ui::StringUtils::checkUnicode(password)) {
        txtPassword->setWrong(true);
        return host.compoNotify().Show(host.text("lbPassInvalid"));
    }
    stage::Stage::current().setFocus(nullptr);
    signIn.byName(name, password);
}

} // namespace account
