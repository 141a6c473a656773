#include "session/Setup.h"
#include "base/Json.h"
#include "session/JSONKeys.h"
#include <nlohmann/json.hpp>

namespace session {

using Keys = JSONKeys;

Setup Setup::read(const net::Json& message) {
    return {.betCoin = base::number(message, Keys::BET_COIN),
            .betTime = base::integer(message, Keys::TIME_OUT),
            .rules = base::text(message, Keys::RULES),
            .isSolo = base::flag(message, Keys::IS_SOLO)};
}

net::Json Setup::written() const {
    return {
        {Keys::BET_COIN, betCoin}, {Keys::TIME_OUT, betTime}, {Keys::RULES, rules}, {Keys::IS_SOLO, isSolo}};
}

} // namespace session
