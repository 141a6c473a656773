#pragma once
#include "net/Room.h"

namespace net {

// Every room that the client knows: the lobby it stands in, the boards listed there, and the one it has
// joined.
class RoomManager {
public:
    // Takes the place of a room with the same id or name.
    void addRoom(Room* room);
    Ref<Room> getRoomById(Id id) const { return roomsById.getValue(id); }
    Ref<Room> getRoomByName(const std::string& name) const { return roomsByName.getValue(name); }
    std::vector<Ref<Room>> getRoomList() const { return roomsById.getValues(); }
    void removeRoomById(Id id);

    void clearAll();
    // Takes out the game rooms; lobby rooms and their users stay.
    void clearRoom();

private:
    // Another room may have taken the name over.
    void forgetName(const Room* room);

    HashMap<Id, Ref<Room>> roomsById;
    HashMap<std::string, Ref<Room>> roomsByName;
};

} // namespace net
