#include "account/LoginScreen.h"
#include "stage/Motion.h"
#include "stage/Stage.h"

namespace account {

using namespace std::chrono_literals;

LoginScreen::LoginScreen() {
    visible = false;
    btnPlayOffline = containerQuickPlay->addNew<ui::TextureButton>("BtnPlayOffline", "BtnPlayOffline");
    btnPlayOffline->scaleX = btnPlayOffline->scaleY = 1.25f;
    reLoadGUI();
    btnPlayOffline->on(stage::Pointer::click, this, [this] { onPlayOffline(); });
}

void LoginScreen::reLoadGUI() {
    btnPlayOffline->reLoadGUI();
    btnPlayOffline->place((stage::screenWidth - btnPlayOffline->width()) / 2, 570);
}

void LoginScreen::show() {
    visible = true;
    if (!picture) {
        add(picture = stage::make<stage::Clip>("splashScreenNew"), 0);
        picture->spread();
    }
    containerQuickPlay->y = -stage::screenHeight;
    containerQuickPlay->alpha = 0;
    containerQuickPlay->childrenTouchable = false;
    stage::animate(containerQuickPlay, 1s, {.y = 0, .alpha = 1},
                   {.ease = stage::Ease::backOut(),
                    .onEnd = {this, [this] { containerQuickPlay->childrenTouchable = true; }}});
}

void LoginScreen::hide() {
    containerQuickPlay->childrenTouchable = false;
    stage::animate(containerQuickPlay, 1s, {.y = -stage::screenHeight, .alpha = 0},
                   {.ease = stage::Ease::backIn(), .onEnd = {this, [this] {
                                                                 visible = false;
                                                                 picture->removeFromParent();
                                                                 picture = nullptr;
                                                                 onHidden();
                                                             }}});
}

} // namespace account
