#include "kit/Kit.h"

LoopTest::LoopTest() { setenv("SDL_AUDIODRIVER", "dummy", 0); }

void LoopTest::until(const std::function<bool()>& condition) {
    // A machine busy with other builds takes its time.
    ASSERT_TRUE(loop.until(condition, std::chrono::minutes(1))) << "waited a minute in vain";
}
