#pragma once
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "stage/Skeleton.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;

// The player's coins at the top of the menu.
class MyInfoMC : public ui::ZVSprite {
public:
    MyInfoMC();
    void setCoin(double coin);
    void setCoinEffect(double coin); // counts up to it
    void fit(float width) { well->fit(width, 52); }
    void pauseAnimation() { effectCoin->setTimeScale(0); }
    void resumeAnimation() { effectCoin->setTimeScale(1); }

private:
    void show(double coin);

    Ref<stage::Clip> well = addNew<stage::Clip>("well", "Well");
    Ref<stage::Skeleton> effectCoin;
    Ref<stage::Text> txtCoin;
    Ref<stage::Motion> counting;
};

} // namespace menu
