#include "base/Log.h"
#include <cstdio>
#include <mutex>
#include <set>
#include <string>

namespace base {

void log(std::string_view text) {
    std::fprintf(stderr, "%.*s\n", static_cast<int>(text.size()), text.data());
}

void logOnce(std::string_view text) {
    static std::mutex guard;
    static std::set<std::string, std::less<>> said;
    std::lock_guard lock(guard);
    if (said.emplace(text).second) log(text);
}

} // namespace base
