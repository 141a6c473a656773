#include "device/Device.h"
#include "base/Log.h"
#include "base/Text.h"
#ifdef __GLIBC__
#include <malloc.h>
#endif
#include <SDL.h>
#include <filesystem>
#include <gio/gio.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>
#include <sys/wait.h>
#include <thread>

extern char** environ;

namespace device {

namespace {

std::vector<std::string> givenLanguages;
std::optional<bool> givenConnection;
base::Call<const std::string&> givenOpener;
std::vector<std::string> missingPrograms;
base::Call<int> givenVibrator;
base::Call<const Alert&> givenAlerter;

// "en_US.UTF-8@euro" as "en-US"; nothing for C and POSIX.
std::string languageOf(std::string name) {
    name = name.substr(0, name.find_first_of(".@"));
    std::replace(name.begin(), name.end(), '_', '-');
    return name == "C" || name == "POSIX" ? "" : name;
}

bool contains(const std::vector<std::string>& list, const std::string& text) {
    return std::find(list.begin(), list.end(), text) != list.end();
}

bool hasProgramFor(const std::string& scheme) {
    if (givenOpener) return !contains(missingPrograms, scheme);
    GAppInfo* program = g_app_info_get_default_for_uri_scheme(scheme.c_str());
    if (program) g_object_unref(program);
    return program;
}

} // namespace

Kind& kind() {
    static Kind value;
    return value;
}

std::vector<std::string> languages() {
    if (!givenLanguages.empty()) return givenLanguages;
    std::vector<std::string> found;
    for (const char* variable : {"LANGUAGE", "LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        for (auto& each : base::split(value ? value : "", ":")) {
            std::string language = languageOf(each);
            if (!language.empty() && !contains(found, language)) found.push_back(language);
        }
    }
    return found.empty() ? std::vector<std::string>{"vi-VN"} : found;
}
void setLanguages(std::vector<std::string> list) { givenLanguages = std::move(list); }

bool isConnected() {
    if (givenConnection) return *givenConnection;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;
    bool up = false, hasCard = false;
    for (ifaddrs* each = all; each; each = each->ifa_next) {
        if (each->ifa_flags & IFF_LOOPBACK) continue;
        up = up || ((each->ifa_flags & IFF_UP) && (each->ifa_flags & IFF_RUNNING));
        // Only hardware has this; tunnels and bridges may lie about unused.
        std::error_code error;
        hasCard = hasCard ||
                  std::filesystem::exists("/sys/class/net/" + std::string(each->ifa_name) + "/device", error);
    }
    freeifaddrs(all);
    return up || !hasCard;
}
void setConnected(std::optional<bool> connected) { givenConnection = connected; }

bool canOpen(const std::string& address, const std::vector<std::string>& allowed) {
    std::string scheme = base::lower(address.substr(0, address.find(':')));
    if (scheme.size() == address.size()) return false;
    if (scheme == "http" || scheme == "https" || scheme == "mailto") return true;
    return (scheme == "sms" || scheme == "tel" || contains(allowed, scheme)) && hasProgramFor(scheme);
}

bool openAddress(const std::string& address, const std::vector<std::string>& allowed) {
    if (!canOpen(address, allowed)) return false;
    if (givenOpener) {
        givenOpener(address);
        return true;
    }
    std::string program = "xdg-open", argument = address;
    char* words[] = {program.data(), argument.data(), nullptr};
    posix_spawnattr_t detached;
    posix_spawnattr_init(&detached);
    posix_spawnattr_setflags(&detached, POSIX_SPAWN_SETSID);
    // A browser that kept our sockets would keep the player at the table after the program has gone.
    posix_spawn_file_actions_t files;
    posix_spawn_file_actions_init(&files);
    posix_spawn_file_actions_addclosefrom_np(&files, 3);
    pid_t child = 0;
    bool started = posix_spawnp(&child, program.c_str(), &files, &detached, words, environ) == 0;
    posix_spawn_file_actions_destroy(&files);
    posix_spawnattr_destroy(&detached);
    if (started) std::thread([child] { waitpid(child, nullptr, 0); }).detach();
    return started;
}
void setOpener(base::Call<const std::string&> opener, std::vector<std::string> missing) {
    givenOpener = std::move(opener);
    missingPrograms = std::move(missing);
}

void copyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

void collectGarbage() {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

void keepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void vibrate(int milliseconds) { givenVibrator(milliseconds); } // a desktop doesn't
void setVibrator(base::Call<int> vibrator) { givenVibrator = std::move(vibrator); }

void alert(const Alert& alert) {
    if (givenAlerter) return givenAlerter(alert);
    std::vector<SDL_MessageBoxButtonData> buttons;
    for (auto& each : alert.buttons) buttons.push_back({0, static_cast<int>(buttons.size()), each.c_str()});
    SDL_MessageBoxData box{};
    box.flags = SDL_MESSAGEBOX_INFORMATION;
    box.title = alert.title.c_str();
    box.message = alert.text.c_str();
    box.numbuttons = static_cast<int>(buttons.size());
    box.buttons = buttons.data();
    int chosen = -1;
    if (SDL_ShowMessageBox(&box, &chosen) != 0) base::log("no message box for: " + alert.text);
    if (chosen >= 0) alert.onAnswer(chosen);
}
void setAlerter(base::Call<const Alert&> alerter) { givenAlerter = std::move(alerter); }

} // namespace device
