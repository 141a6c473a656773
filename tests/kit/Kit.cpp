#include "kit/Kit.h"

void LoopTest::until(const std::function<bool()>& condition) {
    ASSERT_TRUE(loop.until(condition)) << "waited 10 s in vain";
}
