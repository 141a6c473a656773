#pragma once
#include "base/Json.h"

namespace net {

// The JSON that the game server's messages are written in.
struct VeskJson {
    static std::string stringify(const base::Json& value) { return base::stringify(value); }
    // Nothing when the text isn't JSON.
    static std::optional<base::Json> parse(std::string_view text) { return base::parseJson(text); }
};

} // namespace net
