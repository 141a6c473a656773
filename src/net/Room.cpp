#include "net/Room.h"
#include "net/VeskClient.h"
#include <nlohmann/json.hpp>

namespace net {

Room::Room(Id id, std::string name, std::string groupId)
    : id(id), name(std::move(name)), groupId(std::move(groupId)) {}

Ref<Room> Room::fromJSON(Json&& array) {
    auto at = [&](std::size_t place) -> const Json& { return base::element(array, place); };
    auto id = readId(at(0));
    if (!id) return nullptr;
    auto room = base::make<Room>(*id, base::name(at(1)), base::text(at(2)));
    room->isGame = base::flag(at(3));
    room->userCount = base::integer(at(6));
    room->maxUser = base::integer(at(7));
    if (array.size() > 8) room->setVariables(std::move(array[8]));
    if (room->isGame) {
        room->spectatorCount = base::integer(at(9));
        room->ownerId = readId(at(11));
    }
    VeskClient::getInstance().getRoomManager().addRoom(room);
    return room;
}

Ref<Room> Room::withUsers(Json& content) {
    Ref<Room> room = fromJSON(std::move(content["r"]));
    if (!room) return nullptr;
    for (auto& each : content["ul"]) {
        if (Ref<User> user = User::fromJSONArray(std::move(each))) room->addUser(user);
    }
    return room;
}

void Room::addUser(User* user) {
    user->setJoinedRoom(this);
    userManager.addUser(user);
}

std::vector<Ref<User>> Room::getPlayerList() const {
    auto all = getUserList();
    std::erase_if(all, [this](auto& each) { return !each->isPlayerInRoom(this); });
    return all;
}

void Room::clearAll() {
    clear();
    userManager.clearAll();
}

} // namespace net
