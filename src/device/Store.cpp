#include "device/Store.h"
#include "base/Text.h"
#include "device/Files.h"
#include <nlohmann/json.hpp>

namespace device {

namespace {

std::map<std::string, std::shared_ptr<Json>>& opened() {
    static std::map<std::string, std::shared_ptr<Json>> all;
    return all;
}

std::string pathOf(const std::string& name) { return dataFolder() + "/" + name + ".json"; }

} // namespace

Store::Store(const std::string& name) : name(name) {
    assert(base::isPlainName(name));
    auto& known = opened()[name];
    if (!known) {
        auto read = readFile(pathOf(name));
        auto parsed = read ? base::parseJson(*read) : std::nullopt;
        known = std::make_shared<Json>(parsed && parsed->is_object() ? *parsed : Json::object());
    }
    values = known;
}

const Json& Store::get(std::string_view key) const { return base::member(*values, key); }

void Store::set(std::string_view key, const Json& value) { set(Json{{std::string(key), value}}); }

void Store::set(const Json& changes) {
    Json before = *values;
    for (auto& [key, value] : changes.items()) {
        if (value.is_null()) {
            values->erase(key);
        } else {
            (*values)[key] = value;
        }
    }
    if (*values != before) writeFile(pathOf(name), base::stringify(*values));
}

void Store::reopen() { opened().clear(); }

} // namespace device
