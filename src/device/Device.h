#pragma once
#include "base/Call.h"
#include <string>
#include <optional>
#include <vector>

namespace device {

// What the program runs on. A test may set it, and with it everything that depends on it.
struct Kind {
    enum System { desktop, android, ios } system = desktop;
    bool isTablet = false;
    std::string version = "";
    bool isPhone() const { return system != desktop; }
};
Kind& kind();

// Most wanted first, as "en-US"; "vi-VN" on a system that names none. The test's own list comes first.
std::vector<std::string> languages();
void setLanguages(std::vector<std::string> list);

// Whether any network is up. The loopback counts where there is nothing else, so that a server on this
// machine works.
bool isConnected();
void setConnected(std::optional<bool> connected); // for tests; nothing: as it is

// Hands an address to the program that the system has for it: web pages, mail, SMS, telephone, and the
// schemes of `allowed`
// ("market"). Never through a shell. False when the address is of no such kind.
bool openAddress(const std::string& address, const std::vector<std::string>& allowed = {});
bool canOpen(const std::string& address, const std::vector<std::string>& allowed = {});
// What was opened, instead of opening it. For tests.
void setOpener(base::Call<const std::string&> opener);

void copyToClipboard(const std::string& text);
std::string clipboard();
void vibrate(int milliseconds); // phones only
void keepAwake(bool awake);
// The system's own message box; the scene stands still meanwhile.
void alert(const std::string& title, const std::string& text);

} // namespace device
