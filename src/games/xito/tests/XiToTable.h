#pragma once
#include "games/xito/XiTo4.h"
#include "kit/TableHost.h"

// Xì tố in the real table host. For tests and measures.
struct XiToTable : TableHost<xito::XiTo4> {
    explicit XiToTable(stage::Stage& root) : TableHost(42, "xito.txt", &root) {}
};
