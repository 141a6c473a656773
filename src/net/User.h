#pragma once
#include "base/Ref.h"
#include "net/Variables.h"
#include <string>
#include <vector>

namespace net {

using base::Id, base::readId;
using base::Ref;

class Room;

// A person in a room, as the server describes him. Whoever holds a user also holds the room that he joined
// last, and with it all others in there.
class User : public base::Object, public Variables {
public:
    User(Id id, std::string name);
    ~User() override;

    // From [id, name, privilege, seat, variables]; null when that has no id. The player's own id makes it the
    // client's `me`; offline that is 111111.
    static Ref<User> fromJSONArray(Json&& array);

    Id getId() const { return id; }
    const std::string& getName() const { return name; }
    // The seat: negative for a spectator.
    int getPlayerId() const { return playerId; }
    void setPlayerId(int value) { playerId = value; }
    bool isPlayer() const { return playerId >= 0; }

    // The room that he was last added to; leaving it doesn't change this.
    Room* getJoinedRoom() const { return joinedRoom; }
    void setJoinedRoom(Room* room);
    bool isPlayerInRoom(const Room* room) const { return joinedRoom == room && isPlayer(); }

    std::vector<int> cardList; // what a local engine dealt him

    void hold() const;
    void release() const;

private:
    Id id;
    std::string name;
    int playerId = 0;
    base::Weak<Room> joinedRoom; // held once for each holder outside
    mutable int outside = 1;     // holders other than rooms
};

} // namespace net
