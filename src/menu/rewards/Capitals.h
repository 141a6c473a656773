#pragma once
#include <string>

namespace menu {

// In capital letters, of any script.
std::string capitals(const std::string& text);

} // namespace menu
