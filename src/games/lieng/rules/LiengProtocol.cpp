#include "games/lieng/rules/LiengProtocol.h"
#include <nlohmann/json.hpp>

namespace lieng {

using Command = LiengCommand;
using Keys = LiengJSONKeys;

namespace {

Json move(int command, int playerNo) { return {{Keys::COMMAND, command}, {Keys::PLAYER_NO, playerNo}}; }

Json raise(int command, double amount, int playerNo, const std::string& startTime) {
    Json body = move(command, playerNo);
    body[Keys::RAISING_COIN] = amount;
    body[Keys::START_TIME] = startTime;
    return body;
}

} // namespace

Json LiengRequests::sendTo(double amount, int playerNo, const std::string& startTime) {
    return raise(Command::TO, amount, playerNo, startTime);
}
Json LiengRequests::sendTheoVaTo(double amount, int playerNo, const std::string& startTime) {
    return raise(Command::THEO_VA_TO, amount, playerNo, startTime);
}
Json LiengRequests::sendTheoVaKhongTo(double amount, int playerNo) {
    Json body = move(Command::THEO_VA_KHONG_TO, playerNo);
    body[Keys::CALL_COIN] = amount;
    return body;
}
Json LiengRequests::sendKhongTo(int playerNo) { return move(Command::KHONG_TO, playerNo); }
Json LiengRequests::sendUpBo(int playerNo) { return move(Command::UP_BO, playerNo); }
Json LiengRequests::sendShowHand(int playerNo) { return move(Command::LAT_TAY, playerNo); }
Json LiengRequests::sendDonTay(double amount, base::Id user) {
    return {{Keys::COMMAND, Command::DON_TAY}, {Keys::USER_ID, user}, {Keys::DONTAY_COIN, amount}};
}

} // namespace lieng
