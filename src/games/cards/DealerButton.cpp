#include "games/cards/DealerButton.h"
#include "session/Global.h"
#include "stage/Stage.h"

namespace cards {

DealerButton::DealerButton() : TextureButton("BtnStartGame") {
    place((stage::screenWidth - width()) / 2, (stage::screenHeight - height()) / 2);
    visible = false;
}

void DealerButton::setDisplayDealerButton(net::Id user) {
    dealer = user;
    showIfMine();
}

void DealerButton::asked() {
    visible = false;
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
    visible = false;
}

void DealerButton::endPause() {
    showIfMine();
    onPause();
}

void DealerButton::showIfMine() {
    auto& global = session::Global::getInstance();
    bool isAlone = global.getNumPlayer(global.joinedRoom()) == 1;
    visible = !global.isPlaying() && dealer == global.MyInfo().userId() && (!pause.isRunning() || isAlone);
}

} // namespace cards
