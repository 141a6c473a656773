#include "net/RoomManager.h"

namespace net {

void RoomManager::addRoom(Room* room) {
    if (Ref<Room> before = getRoomById(room->getId())) forgetName(before);
    roomsById.put(room->getId(), room);
    roomsByName.put(room->getName(), room);
}

void RoomManager::forgetName(const Room* room) {
    if (getRoomByName(room->getName()) == room) roomsByName.remove(room->getName());
}

void RoomManager::removeRoomById(Id id) {
    if (Ref<Room> room = getRoomById(id)) {
        forgetName(room);
        roomsById.remove(id);
    }
}

void RoomManager::clearAll() {
    for (auto& room : getRoomList()) room->clearAll();
    roomsById.clear();
    roomsByName.clear();
}

void RoomManager::clearRoom() {
    for (auto& room : getRoomList()) {
        if (!room->IsGame()) continue;
        room->clearAll();
        removeRoomById(room->getId());
    }
}

} // namespace net
