#include "games/doors/HieuUngThangThua.h"
#include "stage/Stage.h"
#include "ui/Format.h"

namespace doors {

HieuUngThangThua::HieuUngThangThua() {
    stays = true;
    scaleX = scaleY = 2;
    place(stage::screenWidth / 2, stage::screenHeight / 2 - 40);
}

void HieuUngThangThua::start(double coins) {
    std::string text = ui::Format::MobileCoinFormat(coins);
    if (coins > 0) showEffectCoinWin("+" + text);
    if (coins < 0) showEffectCoinLose(text);
}

} // namespace doors
