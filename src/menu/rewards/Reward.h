#pragma once
#include "base/Json.h"
#include "shell/Account.h"

namespace menu {

// What the answer to a reward says the player owns now; what isn't an amount changes nothing.
void takeCoin(shell::Account& account, const base::Json& coin);
// In capital letters, of any script.
std::string capitals(const std::string& text);

} // namespace menu
