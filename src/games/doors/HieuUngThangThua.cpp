/*
 * Chooses the winning or the losing effect by the sign of the amount, and puts a plus before a
 * win.
 */
#include "games/doors/HieuUngThangThua.h"
#include "ui/Format.h"

namespace doors {

HieuUngThangThua::HieuUngThangThua(stage::Point rest, float size) {
    stays = true;
    scaleX = scaleY = size;
    place(rest.x, rest.y);
}

void HieuUngThangThua::start(double coins) {
    std::string text = ui::Format::MobileCoinFormat(coins);
    if (coins > 0) showEffectCoinWin("+" + text);
    if (coins < 0) showEffectCoinLose(text);
}

} // namespace doors
