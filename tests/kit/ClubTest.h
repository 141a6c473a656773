#pragma once
#include "club/Foreign.h"
#include "kit/Kit.h"
#include <cstdlib>

// A test at a club, which runs a second time with FOREIGN_CLUB set: then the club is one that others run.
class ClubTest : public LoopTest {
protected:
    ClubTest() { club::isForeign = std::getenv("FOREIGN_CLUB") != nullptr; }
};
