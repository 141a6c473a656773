#include "support/PageCommands.h"
#include "base/Text.h"
#include "device/Device.h"

namespace support {

namespace {

const std::vector<std::string> stores{"market", "itms-apps", "itms-appss"};

// A page leads to the web and to stores, and doesn't write messages or dial.
bool open(const std::string& address) {
    std::string scheme = base::lower(address.substr(0, address.find(':')));
    bool isWeb = scheme == "http" || scheme == "https";
    return (isWeb || std::ranges::find(stores, scheme) != stores.end()) &&
           device::openAddress(address, stores);
}

std::string decode(const std::string& text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        auto isHex = [&](std::size_t at) {
            return at < text.size() && std::isxdigit(static_cast<unsigned char>(text[at]));
        };
        if (text[i] == '%' && isHex(i + 1) && isHex(i + 2)) {
            result += static_cast<char>(std::stoi(text.substr(i + 1, 2), nullptr, 16));
            i += 2;
        } else {
            result += text[i];
        }
    }
    return result;
}

} // namespace

void openStore(const std::string& appLink, const std::string& webLink) {
    if (!open(decode(appLink))) open(decode(webLink));
}

bool obey(menu::MenuHost& host, const ui::WebCommand& command) {
    if (command.name == "goToStore") openStore(command.first, command.second);
    if (command.name != "loadGame") return false;
    host.loadGame(base::whole(base::toNumber(command.first)));
    return true;
}

} // namespace support
