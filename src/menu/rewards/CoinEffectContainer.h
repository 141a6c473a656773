#pragma once
#include "stage/Clip.h"
#include "ui/Overlay.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;

// Three coins that fly from a reward to the player's coins in the header.
class CoinEffectContainer : public ui::ZVSprite, public ui::Overlay {
public:
    CoinEffectContainer();
    void show(stage::Point from, stage::Point to);
    bool isOpen() const override { return visible; }
    void hide() override;                       // without landing
    bool handleBack() override { return true; } // they land soon

    base::Call<> onLanded; // the last of them

private:
    void land(stage::Clip* coin);

    std::vector<Ref<stage::Clip>> coins;
    int countFinish = 0; // those that have landed
};

} // namespace menu
