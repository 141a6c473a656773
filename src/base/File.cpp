#include "base/File.h"
#include <filesystem>
#include <fstream>

namespace base {

std::optional<std::string> readFile(const std::string& path, std::size_t limit) {
    std::error_code error;
    auto size = std::filesystem::file_size(path, error);
    if (error || size > limit) return std::nullopt;
    std::string bytes(size, '\0');
    std::ifstream file(path, std::ios::binary);
    if (!file.read(bytes.data(), static_cast<std::streamsize>(size))) return std::nullopt;
    return bytes;
}

} // namespace base
