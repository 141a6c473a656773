#include "shell/Settings.h"
#include "base/Log.h"
#include "base/Package.h"
#include "device/Files.h"
#include <nlohmann/json.hpp>
#include <regex>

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

void fill(Json& value) {
    if (value.is_structured()) {
        for (auto& each : value) fill(each);
    } else if (value.is_string()) {
        static const std::regex name(R"(\{([a-zA-Z]+)\})");
        auto text = value.get<std::string>();
        for (std::smatch found; std::regex_search(text, found, name);) {
            text = found.prefix().str() + Settings::text(found[1].str()) + found.suffix().str();
        }
        value = text;
    }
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
    static const std::regex own(R"(http://(127\.0\.0\.1|localhost|\[::1\])(:\d+)?(/.*)?)", std::regex::icase);
    return address.starts_with("https://") || std::regex_match(address, own) ||
           (Settings::flag("allowHttp") && address.starts_with("http://"));
}

} // namespace shell
