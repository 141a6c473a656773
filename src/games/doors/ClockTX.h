#pragma once
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace doors {

using stage::Ref;

// How long bets are taken: a number in a golden ring that empties clockwise.
class ClockTX : public ui::ZVSprite {
public:
    ClockTX();
    int totalTime = 0;   // seconds
    int warningTime = 0; // for so many last ones the number is red
    void tick(int secondsLeft);

private:
    Ref<stage::Sprite> ring = addNew<stage::Sprite>("mcTimer");
    Ref<stage::Text> txtTimeText;
};

} // namespace doors
