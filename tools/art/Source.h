#pragma once
#include <filesystem>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace art {

using Path = std::filesystem::path;

// Something in the sources of the art that somebody has to mend: told with file and line, as a compiler does.
struct Fault : std::runtime_error {
    Fault(const Path& file, int line, const std::string& what)
        : std::runtime_error(file.string() + ":" + std::to_string(line) + ": " + what) {}
};

// What stands in a folder, in the order of the names.
std::vector<Path> entries(const Path& folder);
std::string readFile(const Path& file);
// Complete or not at all; an equal file is left as it is.
void writeFile(const Path& file, std::string_view bytes);
// Makes `to` hold the same files as `from`.
void copyFolder(const Path& from, const Path& to);
int lineOf(std::string_view text, std::size_t offset);

// Names what was made from these bytes. Not for secrets.
std::string fingerprint(std::string_view bytes);

} // namespace art
