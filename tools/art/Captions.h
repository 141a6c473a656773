#pragma once
#include "Source.h"
#include <map>

namespace art {

inline constexpr const char* languages[] = {"vi", "en", "km"};

// The captions of the house, one table a language, each with the same keys.
class Captions {
public:
    explicit Captions(const Path& folder);

    bool has(const std::string& key) const { return tables.begin()->second.contains(key); }
    const std::string& text(const std::string& language, const std::string& key) const {
        return tables.at(language).at(key);
    }

private:
    std::map<std::string, std::map<std::string, std::string>> tables;
};

} // namespace art
