#include "net/User.h"
#include "net/Room.h"
#include "net/VeskClient.h"
#include <nlohmann/json.hpp>

namespace net {

namespace {
constexpr Id localPlayer = 111111;
}

User::User(Id id, std::string name) : id(id), name(std::move(name)) {}
User::~User() = default;

Ref<User> User::fromJSONArray(Json&& array) {
    auto at = [&](std::size_t place) -> const Json& { return base::element(array, place); };
    auto id = readId(at(0));
    if (!id) return nullptr;
    VeskClient& client = VeskClient::getInstance();
    Id mine = VeskClient::isConnectLocal ? localPlayer : client.getME() ? client.getME()->getId() : -1;
    auto user = base::make<User>(*id, base::text(at(1)));
    user->setPlayerId(base::integer(at(3)));
    if (array.size() > 4) user->setVariables(std::move(array[4]));
    if (*id == mine) client.setME(user);
    return user;
}

void User::hold() const {
    base::Object::hold();
    ++outside;
    if (Room* room = joinedRoom) room->hold();
}

void User::release() const {
    --outside;
    // The room may be the last to hold this user, and this user's holder the last to hold the room.
    Room* room = joinedRoom;
    base::Object::release();
    if (room) room->release();
}

void User::setJoinedRoom(Room* room) {
    if (room == joinedRoom) return;
    for (int i = 0; room && i < outside; ++i) room->hold();
    Room* before = std::exchange(joinedRoom, base::Weak<Room>(room));
    for (int i = outside; before && i > 0; --i) before->release();
}

} // namespace net
