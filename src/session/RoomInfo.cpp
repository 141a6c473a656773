#include "session/RoomInfo.h"
#include "base/Text.h"
#include "session/GlobalConstants.h"
#include "session/VariableKeys.h"
#include <nlohmann/json.hpp>

namespace session {

using Keys = VariableKeys;

double RoomInfo::roomId() const { return base::number(at(Keys::ROOM_ID)); }
std::string RoomInfo::roomName() const { return base::name(at(Keys::ROOM_NAME)); }
int RoomInfo::numView() const { return base::integer(at(Keys::NUM_VIEW)); }
double RoomInfo::timeOut() const { return base::number(at(Keys::TIME_OUT)); }
double RoomInfo::betCoin() const { return base::number(at(Keys::BET_COIN)); }
std::string RoomInfo::rules() const { return base::text(at(Keys::RULES)); }
int RoomInfo::roomType() const { return base::integer(at(Keys::ROOM_TYPE)); }
bool RoomInfo::isB() const { return roomType() == GlobalConstants::RoomType_B; }
std::vector<UserInBoard> RoomInfo::arrNick() const {
    return UserInBoard::getArrNick(base::text(at(Keys::ARR_NICK)));
}
int RoomInfo::boardType() const { return base::integer(at(Keys::BOARD_TYPE)); }
int RoomInfo::boardState() const { return base::integer(at(Keys::BOARD_STATE)); }
std::string RoomInfo::boardStatus() const { return base::name(at(Keys::BOARD_STATUS)); }
int RoomInfo::ownerId() const { return base::integer(at(Keys::OWNER_ID)); }
double RoomInfo::matchId() const {
    double id = base::number(at(Keys::MATCH_ID));
    return std::isnan(id) ? 0 : id;
}
bool RoomInfo::isDefault() const {
    return base::lower(room->getName()).find(GlobalConstants::ROOM_DEFAULT) != std::string::npos;
}
std::string RoomInfo::serverTime() const { return base::text(at(Keys::SERVER_TIME)); }
int RoomInfo::oKhoa() const {
    return room->containsVariable(Keys::IS_LOCKED) ? base::integer(at(Keys::IS_LOCKED)) : -2;
}
bool RoomInfo::hasPassword() const { return base::integer(at(Keys::HAS_PASSWORD)) == 1; }
double RoomInfo::getTaiXiuMaxBet() const { return base::number(at(Keys::MAX_BET)); }
int RoomInfo::getTotalPlayer() const { return base::integer(at(Keys::TOTAL_PLAYER)); }
std::string RoomInfo::boardTypeID() const { return base::text(at(Keys::BOARD_TYPE_ID)); }
bool RoomInfo::isSolo() const { return base::flag(at(Keys::IS_SOLO)); }
Setup RoomInfo::setup() const { return {betCoin(), base::whole(timeOut()), rules(), isSolo()}; }

} // namespace session
