#include "menu/rewards/Reward.h"
#include <cmath>
#include <glib.h>
#include <nlohmann/json.hpp>

namespace menu {

void takeCoin(shell::Account& account, const base::Json& coin) {
    double amount = coin.is_number() || (coin.is_string() && coin != "") ? base::number(coin) : NAN;
    if (account.loginInfo && std::isfinite(amount)) account.loginInfo->coin = amount;
}

std::string capitals(const std::string& text) {
    char* large = g_utf8_strup(text.c_str(), -1);
    std::string result = large;
    g_free(large);
    return result;
}

} // namespace menu
