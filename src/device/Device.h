#pragma once
#include "base/Call.h"
#include <optional>
#include <string>
#include <vector>

struct ifaddrs;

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

// Whether a network is up. On a desktop without any network card the loopback counts, so that a server on
// this machine works.
bool isConnected();
void setConnected(std::optional<bool> connected); // for tests; nothing: as it is
// Whether one of these addresses leads out of the device.
bool leadsOut(const ifaddrs* addresses);

// Hands an address to the program that the system has for it: web pages, mail, SMS, telephone, and the
// schemes of `allowed` ("market"). Never through a shell. False when the address is of no such kind, or the
// device has no program for it.
bool openAddress(const std::string& address, const std::vector<std::string>& allowed = {});
bool canOpen(const std::string& address, const std::vector<std::string>& allowed = {});
// For tests: hears the address instead, on a device that has no program for the schemes in `missing`.
void setOpener(base::Call<const std::string&> opener, std::vector<std::string> missing = {});

void copyToClipboard(const std::string& text);
void keepAwake(bool awake);
void collectGarbage(); // memory that nobody uses goes back to the system

void vibrate(int milliseconds); // phones only
void setVibrator(base::Call<int> vibrator);

// The system's own message box. False where it has none that lets the program go on meanwhile: then the
// program shows the message itself.
struct Alert {
    std::string title, text;
    std::vector<std::string> buttons = {"OK"};
    base::Call<int> onAnswer = {}; // with the button's place; not when the box is closed otherwise
};
bool alert(const Alert& alert);
void setAlerter(base::Call<const Alert&> alerter); // a phone's, or a test's

} // namespace device
