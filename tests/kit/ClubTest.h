#pragma once
#include "club/Foreign.h"
#include "kit/Kit.h"
#include <cstdlib>

// A test at a club, which runs a second time with FOREIGN_CLUB set: then the club is one that others run, and
// that is its seed.
class ClubTest : public LoopTest {
protected:
    ClubTest() {
        const char* seed = std::getenv("FOREIGN_CLUB");
        club::isForeign = seed;
        if (seed) club::foreignSeed = std::stoull(seed);
    }
};
