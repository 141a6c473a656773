#pragma once
#include "table/dialogs/CompoMatchResult.h"

namespace lieng {

// The result of a match with the hands: a row has "name,coins,hand,cards", the cards joined by "^".
class CompoMatchResult : public table::CompoMatchResult {
public:
    CompoMatchResult() { makeMovable(); }
    void Show();
};

} // namespace lieng
