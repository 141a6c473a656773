#pragma once
#include "stage/BitmapText.h"
#include "stage/Motion.h"
#include "ui/ZVSprite.h"

namespace table {

using stage::Ref;

// Coins won or lost, floating up beside a seat, clear of all that it says.
class CoinEffect : public ui::ZVSprite {
public:
    CoinEffect();
    std::optional<stage::Point> rest; // where its middle comes to, from the seat; otherwise above it
    bool stays = false;               // where its rise ends, about its own middle
    void showEffectCoinWin(const std::string& text) { show(win, text); }
    void showEffectCoinLose(const std::string& text) { show(loss, text); }

private:
    void show(stage::BitmapText* shown, const std::string& text);
    void riseBesideSeat(stage::BitmapText* shown);
    void rise(stage::BitmapText* shown, stage::Point to, float way);

    Ref<stage::BitmapText> win, loss;
};

// The place in which somebody has finished: a badge, and rays behind the first.
class RankEffect : public ui::ZVSprite {
public:
    void showRank(int rank); // 1 to 4
    void showWinSamLoc();
};

} // namespace table
