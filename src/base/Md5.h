#pragma once
#include <string>
#include <string_view>

namespace base {

// 32 small hexadecimal digits. For signatures and names that others prescribe; it protects nothing by itself.
std::string md5(std::string_view bytes);

} // namespace base
