#pragma once
#include "base/Json.h"
#include "stage/BitmapText.h"
#include "stage/Clip.h"
#include "stage/Motion.h"
#include "ui/ZVSprite.h"

namespace menu {

using base::Json;
using stage::Ref;

// A wheel of sixteen segments under a pointer at its top. Its origin is its middle.
class CircleWheel : public ui::ZVSprite {
public:
    static constexpr int SEGMENTS = 16;

    CircleWheel();
    // What stands on the segments; the wheel is back where it starts.
    void bindingData(const Json& rotateRingBonus);
    // The segment of that id, or -1: the wheel hasn't got it.
    int findSpinIndexByRatio(int rotationID) const;
    // Turns until the segment stands under the pointer.
    void spin(int segment, base::Call<> onRest);
    void stop(); // where it stands, without a word

    Ref<stage::Sprite> wheel, animationContainer, cirlePin; // the pin holds the button that turns it

private:
    void label(int segment, double number, double largest);
    void tick(float share);

    Json rotateRingBonus;
    Ref<stage::Motion> turning;
    int frames = 0; // of this turn
};

} // namespace menu
