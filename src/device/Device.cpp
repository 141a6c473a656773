#include "device/Device.h"
#include "base/Text.h"
#ifdef __GLIBC__
#include <malloc.h>
#endif
#include <SDL.h>
#include <filesystem>
#include <gio/gio.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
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

// Only hardware has a device there; tunnels and bridges may lie about unused. A phone tells nobody, but
// always has one.
bool hasNetworkCard() {
    if (kind().isPhone()) return true;
    std::error_code error;
    std::filesystem::directory_iterator cards("/sys/class/net", error);
    return std::any_of(begin(cards), end(cards), [](auto& card) {
        std::error_code missing;
        return std::filesystem::exists(card.path() / "device", missing);
    });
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

// What a card has given itself leads to its neighbours at the most.
bool leadsOut(const ifaddrs* addresses) {
    for (const ifaddrs* each = addresses; each; each = each->ifa_next) {
        bool isUp = (each->ifa_flags & IFF_UP) && (each->ifa_flags & IFF_RUNNING);
        if (!isUp || (each->ifa_flags & IFF_LOOPBACK) || !each->ifa_addr) continue;
        if (each->ifa_addr->sa_family == AF_INET) {
            constexpr std::uint32_t ownNetwork = 0xA9FE0000; // 169.254
            auto address = ntohl(reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr.s_addr);
            if ((address & 0xFFFF0000) != ownNetwork) return true;
        } else if (each->ifa_addr->sa_family == AF_INET6) {
            auto& address = reinterpret_cast<const sockaddr_in6*>(each->ifa_addr)->sin6_addr;
            if (!IN6_IS_ADDR_LINKLOCAL(&address)) return true;
        }
    }
    return false;
}

bool isConnected() {
    if (givenConnection) return *givenConnection;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;
    bool isOut = leadsOut(all);
    freeifaddrs(all);
    return isOut || !hasNetworkCard();
}
void setConnected(std::optional<bool> connected) { givenConnection = connected; }

bool canOpen(const std::string& address, const std::vector<std::string>& allowed) {
    std::string scheme = base::lower(address.substr(0, address.find(':')));
    if (scheme.size() == address.size()) return false;
    if (scheme == "http" || scheme == "https" || scheme == "mailto") return true;
    return (scheme == "sms" || scheme == "tel" || contains(allowed, scheme)) && hasProgramFor(scheme);
}

bool openAddress(const std::string& text, const std::vector<std::string>& allowed) {
    const std::string address = base::wholeAddress(text);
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

bool alert(const Alert& alert) {
    givenAlerter(alert);
    return bool(givenAlerter);
}
void setAlerter(base::Call<const Alert&> alerter) { givenAlerter = std::move(alerter); }

} // namespace device
