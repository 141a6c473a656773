#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"
#include "kit/CardText.h"

namespace tienlen {

inline Cards cardsOf(const std::string& text) { return cardsFromText(text, "3"); }

} // namespace tienlen
