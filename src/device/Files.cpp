#include "device/Files.h"
#include "base/Log.h"
#include <fcntl.h>
#include <filesystem>
#include <pwd.h>
#include <unistd.h>

namespace device {

namespace fs = std::filesystem;

namespace {

std::string home;

std::string folder(const char* variable, const char* usual, const char* own) {
    if (!home.empty()) return home + "/" + own;
    const char* set = std::getenv(variable);
    const char* user = std::getenv("HOME");
    if (!user) user = getpwuid(getuid())->pw_dir;
    std::string base = set && *set == '/' ? set : std::string(user) + "/" + usual;
    return base + "/veskploven";
}

} // namespace

void setHome(const std::string& folder) { home = folder; }
std::string configFolder() { return folder("XDG_CONFIG_HOME", ".config", "config"); }
std::string dataFolder() { return folder("XDG_DATA_HOME", ".local/share", "data"); }
std::string cacheFolder() { return folder("XDG_CACHE_HOME", ".cache", "cache"); }

bool writeFile(const std::string& path, std::string_view bytes) {
    std::error_code error;
    fs::create_directories(fs::path(path).parent_path(), error);
    // Written aside under a name of its own (the program may run twice), brought to the disk, and only then
    // put in its place. Such files belong to their owner only.
    std::string aside = path + ".XXXXXX";
    int file = mkostemp(aside.data(), O_CLOEXEC);
    bool written = file >= 0;
    while (written && !bytes.empty()) {
        ssize_t count = write(file, bytes.data(), bytes.size());
        written = count > 0;
        if (written) bytes.remove_prefix(static_cast<std::size_t>(count));
    }
    written = written && fsync(file) == 0;
    if (file >= 0) close(file);
    if (written) {
        fs::rename(aside, path, error);
        written = !error;
    }
    if (!written) {
        fs::remove(aside, error);
        base::logOnce("can't write " + path);
    }
    return written;
}

bool fileExists(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

void removeFile(const std::string& path) {
    std::error_code error;
    fs::remove(path, error);
}

} // namespace device
