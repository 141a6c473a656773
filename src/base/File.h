#pragma once
#include <optional>
#include <string>

namespace base {

// All bytes of a file; nothing when it can't be read or has more than `limit`.
std::optional<std::string> readFile(const std::string& path, std::size_t limit = 16 << 20);

} // namespace base
