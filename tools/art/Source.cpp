/*
 * Small helpers for files and text that the other tools build on. Writing goes through
 * writeFile(), which leaves a file alone when its bytes are the same.
 */
#include "Source.h"
#include <algorithm>
#include <fstream>
#include <sstream>

namespace art {

std::vector<Path> entries(const Path& folder) {
    std::vector<Path> all;
    if (!std::filesystem::exists(folder)) return all;
    for (auto& entry : std::filesystem::directory_iterator(folder)) all.push_back(entry.path());
    // Directories are listed in no particular order; sorting makes results repeatable.
    std::ranges::sort(all);
    return all;
}

std::string readFile(const Path& file) {
    std::ifstream stream(file, std::ios::binary);
    if (!stream) throw Fault(file, 1, "can't be read");
    std::ostringstream bytes;
    bytes << stream.rdbuf();
    return std::move(bytes).str();
}

// The bytes go into a .part file beside the target, and renaming puts them in place only once they
// are complete.
void writeFile(const Path& file, std::string_view bytes) {
    if (std::filesystem::exists(file) && readFile(file) == bytes) return;
    std::filesystem::create_directories(file.parent_path());
    Path aside = file;
    aside += ".part";
    std::ofstream stream(aside, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // Closing flushes, so the check below sees late errors too.
    stream.close();
    if (!stream) throw Fault(file, 1, "can't be written");
    std::filesystem::rename(aside, file);
}

void copyFolder(const Path& from, const Path& to) {
    std::filesystem::create_directories(to);
    for (auto& file : entries(from)) writeFile(to / file.filename(), readFile(file));
    // Removes what the source folder no longer has.
    for (auto& file : entries(to)) {
        if (!std::filesystem::exists(from / file.filename())) std::filesystem::remove(file);
    }
}

// Lines count from 1, so offset 0 gives 1.
int lineOf(std::string_view text, std::size_t offset) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, offset), '\n'));
}

// Two 64-bit values run over the bytes and are joined as hex without leading zeros, so the length
// varies, up to 32 digits.
std::string fingerprint(std::string_view bytes) {
    std::uint64_t one = 0xcbf29ce484222325, two = 0x9e3779b97f4a7c15;
    for (unsigned char byte : bytes) {
        one = (one ^ byte) * 0x100000001b3;
        two = (two ^ byte) * 0xff51afd7ed558ccd;
        two ^= two >> 33;
    }
    std::ostringstream text;
    text << std::hex << one << two;
    return std::move(text).str();
}

} // namespace art
