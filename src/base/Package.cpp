#include "base/Package.h"
#include <cstdlib>
#include <filesystem>

namespace base {

std::string packaged(std::string_view file) {
    static const std::filesystem::path folder = [] {
        if (const char* named = std::getenv("CLUB_PACKAGE")) return std::filesystem::path(named);
        return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "package";
    }();
    return (folder / file).string();
}

} // namespace base
