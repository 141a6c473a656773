#include "device/Files.h"
#include "base/Log.h"
#include "base/Loop.h"
#include <asio/post.hpp>
#include <asio/thread_pool.hpp>
#include <fcntl.h>
#include <filesystem>
#include <future>
#include <pwd.h>
#include <sys/file.h>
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

constexpr auto unfinished = ".unfinished-";

// The folder of a file, while no other program writes there. Whoever is killed lets go of it.
class OwnFolder {
public:
    explicit OwnFolder(const fs::path& path) {
        fs::path parent = path.parent_path();
        folder = open(parent.empty() ? "." : parent.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
        while (flock(folder, LOCK_EX) != 0 && errno == EINTR) {
        }
    }
    ~OwnFolder() {
        if (folder >= 0) close(folder);
    }
    OwnFolder(const OwnFolder&) = delete;
    OwnFolder& operator=(const OwnFolder&) = delete;

    // Written aside and then put in its place. What is to outlive a power cut is brought to the disk before
    // that, and its place afterwards.
    bool write(const std::string& path, std::string_view bytes, bool isLasting) {
        std::string aside = path + unfinished + "XXXXXX";
        int file = mkostemp(aside.data(), O_CLOEXEC);
        bool isWritten = file >= 0;
        while (isWritten && !bytes.empty()) {
            ssize_t count = ::write(file, bytes.data(), bytes.size());
            isWritten = count > 0;
            if (isWritten) bytes.remove_prefix(static_cast<std::size_t>(count));
        }
        isWritten = isWritten && (!isLasting || fsync(file) == 0);
        if (file >= 0) close(file);
        isWritten = isWritten && rename(aside.c_str(), path.c_str()) == 0;
        if (isWritten && isLasting) fsync(folder);
        if (!isWritten) {
            unlink(aside.c_str());
            base::logOnce("can't write " + path);
        }
        return isWritten;
    }

    void remove(const std::string& path) {
        if (unlink(path.c_str()) == 0) fsync(folder);
    }
    void makeFolder(const fs::path& path) {
        std::error_code error;
        if (fs::create_directory(path, error)) fsync(folder);
    }

private:
    int folder;
};

void makeFolder(const fs::path& path) {
    std::error_code error;
    if (path.empty() || fs::exists(path, error)) return;
    makeFolder(path.parent_path());
    OwnFolder(path).makeFolder(path);
}

// What can be fetched again leaves the last megabyte of a disk to what can't. (Some say that they have no
// room at all.)
bool leavesRoom(const fs::path& path, std::size_t size) {
    std::error_code error;
    auto room = fs::space(path.parent_path(), error).available;
    return room == 0 || room > size + (1 << 20);
}

using End = std::shared_future<void>;

// All on one thread. Nothing takes it down: the program's end waits until it has nothing left to do.
End inOrder(std::function<void()> job) {
    static auto* thread = new asio::thread_pool(1);
    auto task = std::make_shared<std::packaged_task<void()>>(std::move(job));
    asio::post(*thread, [task] { (*task)(); });
    return task->get_future().share();
}

void after(const End& end, base::Call<> call) {
    base::Loop::current().work([end] { end.wait(); }, std::move(call));
}

} // namespace

void setHome(const std::string& folder) { home = folder; }
std::string configFolder() { return folder("XDG_CONFIG_HOME", ".config", "config"); }
std::string dataFolder() { return folder("XDG_DATA_HOME", ".local/share", "data"); }
std::string cacheFolder() { return folder("XDG_CACHE_HOME", ".cache", "cache"); }

bool fileExists(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

std::vector<std::string> filesBelow(const std::string& folder) {
    std::vector<std::string> files;
    std::error_code error;
    // A loop over the range would throw where it can't go on.
    constexpr auto passing = fs::directory_options::skip_permission_denied;
    for (fs::recursive_directory_iterator each(folder, passing, error), end; each != end;
         each.increment(error)) {
        if (each->is_regular_file(error)) files.push_back(each->path());
    }
    return files;
}

void writeFile(const std::string& path, std::string bytes, base::Call<bool> done) {
    auto isWritten = std::make_shared<bool>(false);
    auto end = inOrder([=] {
        makeFolder(fs::path(path).parent_path());
        *isWritten = leavesRoom(path, bytes.size()) && OwnFolder(path).write(path, bytes, false);
    });
    if (done) after(end, [=] { done(*isWritten); });
}

void changeFile(const std::string& path, std::function<Bytes(const Bytes&)> change, bool canBeFetched) {
    inOrder([=] {
        makeFolder(fs::path(path).parent_path());
        OwnFolder folder(path);
        Bytes bytes = change(readFile(path));
        if (bytes && (!canBeFetched || leavesRoom(path, bytes->size()))) folder.write(path, *bytes, true);
    });
}

void removeFile(const std::string& path) {
    inOrder([path] { OwnFolder(path).remove(path); });
}

void removeUnfinished() {
    inOrder([folders = std::vector{dataFolder(), cacheFolder()}] {
        for (auto& folder : folders) {
            for (auto& path : filesBelow(folder)) {
                bool isLeft = path.find(unfinished, path.rfind('/')) != std::string::npos;
                if (isLeft) OwnFolder(path).remove(path);
            }
        }
    });
}

void afterWriting(base::Call<> call) {
    after(inOrder([] {}), std::move(call));
}
void waitForDisk() {
    inOrder([] {}).wait();
}

} // namespace device
