#include "shell/Settings.h"
#include "base/Log.h"
#include "base/Package.h"
#include "base/Text.h"
#include "device/Files.h"
#include <nlohmann/json.hpp>

namespace shell {

namespace {

Json read(const std::string& path) {
    auto text = device::readFile(path);
    auto json = text ? base::parseJson(*text) : std::nullopt;
    if (text && !json) base::log("can't read the settings in " + path);
    return json && json->is_object() ? *json : Json::object();
}

Json& values() {
    static Json values = read(base::packaged("config/settings.json"));
    return values;
}

std::string filled(std::string_view text) {
    constexpr auto letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string result;
    while (!text.empty()) {
        std::size_t end = text[0] == '{' ? text.find_first_not_of(letters, 1) : text.npos;
        bool isName = end != text.npos && end > 1 && text[end] == '}';
        result += isName ? Settings::text(text.substr(1, end - 1)) : std::string(1, text[0]);
        text.remove_prefix(isName ? end + 1 : 1);
    }
    return result;
}

void fill(Json& value) {
    if (value.is_structured()) {
        for (auto& each : value) fill(each);
    } else if (value.is_string()) {
        value = filled(value.get<std::string>());
    }
}

// "http://127.0.0.1:8080/x", in capitals as well. The host must end where ours does.
bool isOnThisMachine(std::string_view address) {
    for (std::string_view host : {"http://127.0.0.1", "http://localhost", "http://[::1]"}) {
        if (base::lowerAll(std::string(address.substr(0, host.size()))) != host) continue;
        address.remove_prefix(host.size());
        if (address.starts_with(':')) {
            std::size_t digits = std::min(address.find_first_not_of("0123456789", 1), address.size()) - 1;
            if (digits == 0) return false;
            address.remove_prefix(1 + digits);
        }
        return address.empty() || address[0] == '/';
    }
    return false;
}

} // namespace

void Settings::load(const std::string& file) {
    values() = read(base::packaged("config/settings.json"));
    values().update(read(file.empty() ? device::configFolder() + "/settings.json" : file));
}

std::string Settings::text(std::string_view name) { return base::text(values(), name); }
bool Settings::flag(std::string_view name) { return base::flag(values(), name); }

Json Settings::packaged(const std::string& file) {
    Json json = read(base::packaged("config/" + file));
    fill(json);
    return json;
}

bool isSafeAddress(const std::string& address) {
    return address.starts_with("https://") || isOnThisMachine(address) ||
           (Settings::flag("allowHttp") && address.starts_with("http://"));
}

} // namespace shell
