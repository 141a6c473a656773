#include "device/Device.h"
#include "base/Text.h"
#include <SDL.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <spawn.h>

extern char** environ;

namespace device {

namespace {

std::vector<std::string> givenLanguages;
std::optional<bool> givenConnection;
base::Call<const std::string&> givenOpener;

// "en_US.UTF-8@euro" as "en-US"; nothing for C and POSIX.
std::string languageOf(std::string name) {
    name = name.substr(0, name.find_first_of(".@"));
    std::replace(name.begin(), name.end(), '_', '-');
    return name == "C" || name == "POSIX" ? "" : name;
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
            if (!language.empty() && std::find(found.begin(), found.end(), language) == found.end()) {
                found.push_back(language);
            }
        }
    }
    return found.empty() ? std::vector<std::string>{"vi-VN"} : found;
}
void setLanguages(std::vector<std::string> list) { givenLanguages = std::move(list); }

bool isConnected() {
    if (givenConnection) return *givenConnection;
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;
    bool up = false;
    for (ifaddrs* each = all; each; each = each->ifa_next) up = up || (each->ifa_flags & IFF_UP);
    freeifaddrs(all);
    return up;
}
void setConnected(std::optional<bool> connected) { givenConnection = connected; }

bool canOpen(const std::string& address, const std::vector<std::string>& allowed) {
    std::string scheme = base::lower(address.substr(0, address.find(':')));
    if (scheme.size() == address.size()) return false;
    for (const char* known : {"http", "https", "mailto", "sms", "tel"}) {
        if (scheme == known) return true;
    }
    return std::find(allowed.begin(), allowed.end(), scheme) != allowed.end();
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
    pid_t child = 0;
    bool started = posix_spawnp(&child, program.c_str(), nullptr, &detached, words, environ) == 0;
    posix_spawnattr_destroy(&detached);
    return started;
}
void setOpener(base::Call<const std::string&> opener) { givenOpener = std::move(opener); }

void copyToClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }

std::string clipboard() {
    char* text = SDL_GetClipboardText();
    std::string result = text ? text : "";
    SDL_free(text);
    return result;
}

void vibrate(int) {} // a desktop doesn't

void keepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }

void alert(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), nullptr);
}

} // namespace device
