#include "kit/Kit.h"

LoopTest::LoopTest() { setenv("SDL_AUDIODRIVER", "dummy", 0); }

void LoopTest::until(const std::function<bool()>& condition) {
    ASSERT_TRUE(loop.until(condition)) << "waited 10 s in vain";
}
