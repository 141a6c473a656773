#include "account/LoginScreen.h"
#include "stage/Input.h"
#include "stage/Motion.h"
#include "stage/Stage.h"
#include "ui/Root.h"

namespace account {

using namespace std::chrono_literals;

namespace {
constexpr float below = 180; // from the lower edge up: so nothing passes over the title
}

LoginScreen::LoginScreen() {
    visible = false;
    auto button = containerQuickPlay->addNew<ui::ClipButton>("BtnPlayOffline",
                                                             stage::make<stage::Clip>("PlayOfflineButton"));
    button->place((stage::screenWidth - 348) / 2, 560);
    button->on(stage::Pointer::click, this, [this] {
        ui::Root::current().playSoundClick();
        onPlayOffline();
    });
}

void LoginScreen::show() {
    visible = true;
    if (!picture) {
        add(picture = stage::make<stage::Clip>("splashScreenNew"), 0);
        picture->spread();
    }
    containerQuickPlay->y = below;
    containerQuickPlay->alpha = 0;
    containerQuickPlay->childrenTouchable = false;
    stage::animate(containerQuickPlay, 500ms, {.y = 0, .alpha = 1},
                   {.onEnd = {this, [this] { containerQuickPlay->childrenTouchable = true; }}});
}

void LoginScreen::hide() {
    containerQuickPlay->childrenTouchable = false;
    stage::animate(containerQuickPlay, 300ms, {.y = below, .alpha = 0},
                   {.onEnd = {this, [this] {
                                  visible = false;
                                  picture->removeFromParent();
                                  picture = nullptr;
                                  onHidden();
                              }}});
}

} // namespace account
