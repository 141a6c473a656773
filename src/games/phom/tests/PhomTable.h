#pragma once
#include "club/U9LaBot.h"
#include "games/phom/U9La.h"
#include "kit/TableHost.h"

// Phỏm in the real table host. For tests and measures.
struct PhomTable : TableHost<phom::U9La> {
    explicit PhomTable(stage::Stage& root) : TableHost(41, "u.txt", &root) {}

    // The one button that acts as soon as it is touched.
    void callU() { game->U_Btn->raise(stage::PointerEvent(stage::Pointer::press, {})); }
    // Whatever the table offers, the best first; else a discard.
    void play() {
        if (shows("selectPhomBox")) return press("selectPhomBox/LienTiep_mc");
        if (game->U_Btn->isShown() && game->U_Btn->isEnabled()) return callU();
        for (auto& button : {game->haphom_btn, game->guiNoi_btn, game->skip_btn, game->anphom_btn}) {
            if (button->isShown() && button->isEnabled()) return press(button->name);
        }
        if (game->cardRemain_btn->isEnabled()) return press("CardRemain_btn");
        game->CardOwner->select({club::U9LaBot::discard(game->CardOwner->Cards())});
        press("Play_btn");
    }
};
