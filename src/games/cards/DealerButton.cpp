#include "games/cards/DealerButton.h"
#include "session/Global.h"
#include "stage/Effects.h"
#include "stage/Stage.h"

namespace cards {

DealerButton::DealerButton() : TextureButton("BtnStartGame") {
    place((stage::screenWidth - width()) / 2, (stage::screenHeight - height()) / 2);
    visible = false;
    setEffects(stage::Effects{.fadesInAndOut = true});
}

void DealerButton::setDisplayDealerButton(net::Id user) {
    dealer = user;
    showIfMine();
}

void DealerButton::setShown(bool isOn) {
    visible = isOn;
    onShow(isOn);
}

void DealerButton::asked() {
    setShown(false);
    answer.restart();
}

void DealerButton::matchOver() {
    pause.restart();
    showIfMine();
}

void DealerButton::leaveTable() {
    pause.stop();
    answer.stop();
    dealer = 0;
    setShown(false);
}

void DealerButton::endPause() {
    showIfMine();
    onPause();
}

void DealerButton::showIfMine() {
    auto& global = session::Global::getInstance();
    bool isAlone = global.getNumPlayer(global.joinedRoom()) == 1;
    setShown(!global.isPlaying() && dealer == global.MyInfo().userId() && (!pause.isRunning() || isAlone));
}

} // namespace cards
