#pragma once
#include "games/taixiu/TaiXiu.h"
#include "kit/TableHost.h"

// Tài xỉu in the real table host. For tests and measures.
struct TaiXiuTable : TableHost<taixiu::TaiXiu> {
    explicit TaiXiuTable(stage::Stage& root) : TableHost(48, "taixiu.txt", &root) {}
};
