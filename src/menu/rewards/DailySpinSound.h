#pragma once
#include "stage/Stage.h"

namespace menu {

// The sounds of what the club gives away.
struct DailySpinSound {
    static constexpr const char *CLICK = "click", *ROTATE = "wheel", *ROTATE_END = "wheelend",
                                *COLLECT = "purse";
    static void playSound(const char* sound) { stage::Stage::current().speaker.play(sound); }
};

} // namespace menu
