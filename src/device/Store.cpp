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

Json parse(const Bytes& stored) {
    auto parsed = stored ? base::parseJson(*stored) : std::nullopt;
    return parsed && parsed->is_object() ? *parsed : Json::object();
}

void apply(const Json& changes, Json& values) {
    for (auto& [key, value] : changes.items()) {
        if (value.is_null()) {
            values.erase(key);
        } else {
            values[key] = value;
        }
    }
}

} // namespace

Store::Store(const std::string& name) : name(name) {
    assert(base::isPlainName(name));
    auto& known = opened()[name];
    if (!known) known = std::make_shared<Json>(parse(readFile(pathOf(name))));
    values = known;
}

const Json& Store::get(std::string_view key) const { return base::member(*values, key); }

bool Store::isOnDisk(std::string_view key) const {
    return base::member(parse(readFile(pathOf(name))), key) == get(key);
}

void Store::set(std::string_view key, const Json& value) { set(Json{{std::string(key), value}}); }

void Store::set(const Json& changes) {
    change(changes, [](auto&) { return true; });
}

void Store::setBeside(std::string_view key, const Json& changes) {
    change(changes, [key = std::string(key), known = get(key)](const Json& stored) {
        return base::member(stored, key) == known;
    });
}

void Store::change(const Json& changes, std::function<bool(const Json&)> isWanted) {
    apply(changes, *values);
    changeFile(pathOf(name), [changes, isWanted](const Bytes& stored) -> Bytes {
        Json before = parse(stored), after = before;
        if (isWanted(before)) apply(changes, after);
        return before == after ? Bytes() : base::stringify(after);
    });
}

void Store::reopen() {
    waitForDisk();
    opened().clear();
}

} // namespace device
