#include "games/xito/rules/XiToProtocol.h"
#include <cmath>
#include <nlohmann/json.hpp>

namespace xito {

using Command = XiToCommand;
using Keys = XiToJSONKeys;

Json XiToRequests::sendTo(double amount, base::Id match, const std::string& startTime) {
    return {{Keys::COMMAND, Command::TO},
            {Keys::RAISING_COIN, amount},
            {Keys::START_TIME, startTime},
            {Keys::MATCH_DATA, match}};
}
Json XiToRequests::sendKhongTo() { return {{Keys::COMMAND, Command::KHONG_TO}}; }
Json XiToRequests::sendUpBo() { return {{Keys::COMMAND, Command::UP_BO}}; }
Json XiToRequests::sendTheoVaKhongTo(double amount, int playerNo) {
    return {{Keys::COMMAND, Command::THEO_VA_KHONG_TO},
            {Keys::PLAYER_NO, playerNo},
            {Keys::RAISING_COIN, amount}};
}
Json XiToRequests::sendTheoVaTo(double amount, int playerNo, const std::string& startTime) {
    return {{Keys::COMMAND, Command::THEO_VA_TO},
            {Keys::PLAYER_NO, playerNo},
            {Keys::RAISING_COIN, amount},
            {Keys::START_TIME, startTime}};
}
Json XiToRequests::sendDonTay(double amount, base::Id user) {
    return {{Keys::COMMAND, Command::DON_TAY}, {Keys::USER_ID, user}, {Keys::DONTAY_COIN, amount}};
}
Json XiToRequests::sendLatTay() { return {{Keys::COMMAND, Command::LAT_BAI_TAY}}; }

MoreInfo::MoreInfo(const std::vector<std::string>& fields) {
    if (fields.size() < 4) return;
    userId = base::readId(fields[0]).value_or(0);
    playerNo = base::integer(Json(fields[1]));
    double coins = base::number(Json(fields[2]));
    userCoin = std::isnan(coins) ? 0 : coins;
    result = base::integer(Json(fields[3]));
}

} // namespace xito
