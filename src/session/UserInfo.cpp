#include "session/UserInfo.h"
#include "base/Text.h"
#include "net/Room.h"
#include "session/Global.h"
#include "session/GlobalConstants.h"
#include "session/UserInBoard.h"
#include "session/VariableKeys.h"
#include <nlohmann/json.hpp>

namespace session {

using Keys = VariableKeys;

const net::Json& UserInfo::at(const char* name) const {
    static const net::Json none;
    return user ? user->getVariable(name) : none;
}

std::string UserInfo::nickName() const { return base::name(at(Keys::NICK_NAME)); }
std::string UserInfo::emotionPath() const { return base::text(at(Keys::EMOTION_PATH)); }
double UserInfo::coin() const { return at(Keys::COIN).is_null() ? NAN : base::number(at(Keys::COIN)); }
double UserInfo::realCoin() const {
    return base::flag(at(Keys::REAL_COIN)) ? base::number(at(Keys::REAL_COIN)) : -1;
}
int UserInfo::levelUser() const { return base::integer(at(Keys::LEVEL)); }
int UserInfo::userKind() const { return base::integer(at(Keys::USER_TYPE)); }
bool UserInfo::isAdmin() const {
    return userKind() == GlobalConstants::ADMIN_USERTYPE || userKind() == GlobalConstants::MOD_USERTYPE;
}
std::string UserInfo::categoryUser() const {
    return std::to_string(getIconIdBy(base::integer(at(Keys::CATEGORY_USER))));
}
int UserInfo::gender() const { return base::integer(at(Keys::GENDER)); }
std::string UserInfo::fullName() const { return base::name(at(Keys::FULL_NAME)); }
double UserInfo::pubId() const { return base::number(at(Keys::PUB_ID)); }
int UserInfo::betCondition() const { return base::integer(at(Keys::BET_CONDITION)); }
int UserInfo::associationID() const { return base::integer(at(Keys::ASSOCIATION_ID)); }
std::string UserInfo::assName() const { return base::name(at(Keys::ASSOCIATION_NAME)); }
int UserInfo::levelAss() const { return base::integer(at(Keys::ASSOCIATION_LEVEL)); }
std::string UserInfo::levelName() const { return base::name(at(Keys::ASSOCIATION_LEVEL_NAME)); }
bool UserInfo::isAssOwner() const { return base::integer(at(Keys::IS_ASS_OWNER)) == 1; }
bool UserInfo::isSubOwner() const { return base::flag(at(Keys::IS_SUB_ASS_OWNER)); }

std::string UserInfo::getItemBar() const {
    auto items = base::parseJson(base::text(at(Keys::ITEM_BAR_INFO)));
    if (!items || !items->is_array() || items->empty()) return "";
    return base::replaceAll(base::text(items->back()), ",", "|");
}

int UserInfo::position() const { return user && user->getPlayerId() > 0 ? user->getPlayerId() : -1; }

bool UserInfo::isRoomOwner() const {
    net::Room* room = joinedRoom();
    return room && room->getOwnerId() == userId();
}

bool UserInfo::isPlaying() const {
    return isPlayer() && joinedRoom() && joinedRoom()->IsGame() && Global::getInstance().isInMatch(userId());
}

} // namespace session
