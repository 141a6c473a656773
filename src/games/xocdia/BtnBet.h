#pragma once
#include "games/doors/Door.h"
#include "stage/Clip.h"
#include "stage/Motion.h"

namespace xocdia {

using stage::Ref;

// What the player himself has on a door: a tag with his coins, centred on its origin. Hidden without any.
class StakeTag : public stage::Sprite {
public:
    StakeTag();
    void show(double coins);

private:
    Ref<stage::Picture> icon;
    Ref<stage::Text> txtCoin;
};

// A door of the coins' table. While its match is judged it blinks and lights up, or goes dark; a door that
// takes no bets any more has a lock.
class BtnBet : public doors::Door {
public:
    BtnBet(int id, const Look& look);

    void setLocked(bool isOn);
    void blink();
    void setLost();
    void reset();

protected:
    void showState() override;

private:
    Ref<stage::Clip> light;
    Ref<stage::Sprite> shade;
    Ref<stage::Picture> lock;
    Ref<StakeTag> tag;
    Ref<stage::Motion> blinking;
};

} // namespace xocdia
