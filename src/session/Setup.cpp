#include "session/Setup.h"
#include "base/Json.h"
#include "session/JSONKeys.h"
#include <nlohmann/json.hpp>

namespace session {

using Keys = JSONKeys;

Setup Setup::read(const net::Json& message, Setup before) {
    auto isNamed = [&](const char* key) { return !base::member(message, key).is_null(); };
    if (isNamed(Keys::BET_COIN)) before.betCoin = base::number(message, Keys::BET_COIN);
    if (isNamed(Keys::TIME_OUT)) before.betTime = base::integer(message, Keys::TIME_OUT);
    if (isNamed(Keys::RULES)) before.rules = base::text(message, Keys::RULES);
    if (isNamed(Keys::IS_SOLO)) before.isSolo = base::flag(message, Keys::IS_SOLO);
    return before;
}

net::Json Setup::written() const {
    return {
        {Keys::BET_COIN, betCoin}, {Keys::TIME_OUT, betTime}, {Keys::RULES, rules}, {Keys::IS_SOLO, isSolo}};
}

} // namespace session
