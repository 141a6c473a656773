#pragma once
#include "stage/Clip.h"
#include "stage/Skeleton.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace menu {

using stage::Ref;

// The player's VIP points, and how far they have brought him on the way to the next level.
class LevelBar : public ui::ZVSprite {
public:
    LevelBar();
    // The points where his level begins and where it ends.
    void updateLevel(double lower = 0, double point = 0, double upper = 0);
    void pauseAnimation() { star->setTimeScale(0); }
    void resumeAnimation() { star->setTimeScale(1); }

private:
    Ref<stage::Clip> groove = addNew<stage::Clip>("groove", "LevelBarMC");
    Ref<stage::Sprite> ratio = addNew<stage::Sprite>("ratio");
    Ref<stage::Skeleton> star;
};

} // namespace menu
