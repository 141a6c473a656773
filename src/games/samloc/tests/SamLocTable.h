#pragma once
#include "games/samloc/SamLoc.h"
#include "kit/TableHost.h"

// Sâm lốc in the real table host. For tests and measures.
struct SamLocTable : TableHost<samloc::SamLoc> {
    explicit SamLocTable(stage::Stage& root) : TableHost(201, "SamLoc.txt", &root) {}
};
