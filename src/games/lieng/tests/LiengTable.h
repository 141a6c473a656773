#pragma once
#include "games/lieng/Lieng.h"
#include "kit/TableHost.h"

// Liêng in the real table host. For tests and measures.
struct LiengTable : TableHost<lieng::Lieng> {
    explicit LiengTable(stage::Stage& root) : TableHost(200, "lieng.txt", &root) {}
};
