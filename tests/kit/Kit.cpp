#include "kit/Kit.h"

LoopTest::LoopTest() { setenv("SDL_AUDIODRIVER", "dummy", 0); }

void LoopTest::until(const std::function<bool()>& condition, Place place) {
    // A machine busy with other builds takes its time.
    if (!loop.until(condition, std::chrono::minutes(1))) endInVain(place);
}

void LoopTest::endInVain(Place place) {
    int line = static_cast<int>(place.line());
    // Fatal, or a test whose constructor has waited would still run.
    [&] { GTEST_FAIL_AT(place.file_name(), line) << "waited in vain"; }();
    throw testing::AssertionException({testing::TestPartResult::kFatalFailure, place.file_name(), line, ""});
}
