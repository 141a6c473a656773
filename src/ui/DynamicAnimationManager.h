#pragma once
#include "stage/Skeleton.h"

namespace ui {

// The skeletal animations that ship with the program: coins, stars, lights, the gift box. Their files are
// read when one is first wanted, and kept while any of its kind is there.
struct DynamicAnimationManager {
    // A new one, by a key like "animation.menu.coin". It stands still until it is told what to play. For a
    // key that is unknown it draws nothing.
    static stage::Ref<stage::Skeleton> getAnimation(const std::string& key);
};

} // namespace ui
