#pragma once
#include "table/ICompoLuat.h"

namespace cards {

// The rule panel of a card game. Each keeps whether a board is for two, and none shows it: the dialogs do.
class RulePanel : public table::ICompoLuat {
public:
    bool isSolo() const override { return solo; }
    void setSolo(bool value) override; // never where more than two play

private:
    bool solo = false;
};

} // namespace cards
