#include "net/Variables.h"
#include <nlohmann/json.hpp>

namespace net {

struct Variables::Entry {
    std::string name;
    Json value;
};

Variables::Variables() = default;
Variables::~Variables() = default;

const Json& Variables::getVariable(std::string_view name) const {
    static const Json none;
    auto found = std::find_if(entries.begin(), entries.end(), [&](auto& each) { return each.name == name; });
    return found == entries.end() ? none : found->value;
}

void Variables::setVariable(std::string_view name, Json value) {
    auto found = std::find_if(entries.begin(), entries.end(), [&](auto& each) { return each.name == name; });
    if (found == entries.end()) {
        entries.push_back({std::string(name), std::move(value)});
    } else {
        found->value = std::move(value);
    }
}

bool Variables::containsVariable(std::string_view name) const {
    return std::any_of(entries.begin(), entries.end(), [&](auto& each) { return each.name == name; });
}

void Variables::clear() { entries.clear(); }

void Variables::setVariables(Json&& list) {
    if (!list.is_array()) return;
    entries.reserve(entries.size() + list.size());
    for (auto& each : list) {
        if (each.is_array() && each.size() >= 3 && each[0].is_string()) {
            setVariable(each[0].get_ref<const std::string&>(), std::move(each[2]));
        }
    }
}

} // namespace net
