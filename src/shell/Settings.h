#pragma once
#include "base/Json.h"

namespace shell {

using base::Json;

// What belongs to an installation: addresses, keys, the support's phone number. The packaged values are
// replaced one by one by those of `settings.json` in the player's configuration folder, or of a file named at
// the start.
class Settings {
public:
    static constexpr const char *VERSION = "1.0.0", *PACKAGE_NAME = "club.veskploven";

    static void load(const std::string& file = "");
    static std::string text(std::string_view name);
    static bool flag(std::string_view name);
    static bool hasClub() { return !text("configServer").empty(); } // or there is only offline play

    // A packaged configuration, with {name} filled by the setting of that name.
    static Json packaged(const std::string& file);
};

// Passwords and tokens may go to this address: it is https, on this machine, or the settings allow http.
bool isSafeAddress(const std::string& address);

} // namespace shell
