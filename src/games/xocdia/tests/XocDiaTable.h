#pragma once
#include "games/xocdia/XocDiaGame.h"
#include "kit/TableHost.h"

// Xóc đĩa in the real table host. For tests and measures.
struct XocDiaTable : TableHost<xocdia::XocDiaGame> {
    explicit XocDiaTable(stage::Stage& root) : TableHost(209, "xocdia.txt", &root) {}
};
