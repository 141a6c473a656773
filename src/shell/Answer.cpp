#include "shell/Answer.h"
#include <nlohmann/json.hpp>

namespace shell {

using base::Json;

std::optional<int> verdictOf(const Json& answer) {
    for (auto key : {"Result", "status"}) {
        if (auto named = base::readInteger(base::member(answer, key))) return named;
    }
    bool saysWhy = !base::text(answer, "Message").empty() || !base::text(answer, "message").empty();
    return saysWhy ? std::optional(0) : std::nullopt;
}

bool isZero(const Json& record, std::string_view key) {
    const Json& value = base::member(record, key);
    if (!value.is_null()) return base::readInteger(value) == 0;
    auto isBlank = [](const Json& each) { return each == 0 || each == false || each == "" || each.empty(); };
    return record.is_object() && std::none_of(record.begin(), record.end(), isBlank);
}

} // namespace shell
