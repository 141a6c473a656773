#pragma once
#include "games/maubinh/VureVarAdo.h"
#include "kit/TableHost.h"

// Mậu binh in the real table host. For tests and measures.
struct MauBinhTable : TableHost<maubinh::VureVarAdo> {
    explicit MauBinhTable(stage::Stage& root) : TableHost(34, "binh.txt", &root) {}
};
