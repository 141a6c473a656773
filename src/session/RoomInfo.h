#pragma once
#include "net/Room.h"
#include "session/Setup.h"
#include "session/UserInBoard.h"

namespace session {

using net::Id;
using net::Ref;
using net::Room;

// A board as its room variables describe it. It reads through to the room, so it is always up to date; make
// one where you need it.
class RoomInfo {
public:
    explicit RoomInfo(Room* room) : room(room) {}

    double roomId() const;
    std::string roomName() const;
    int numView() const;    // who watch
    double timeOut() const; // turn time in seconds
    double betCoin() const;
    std::string rules() const; // codes joined by ","
    int roomType() const;
    bool isB() const;
    std::vector<UserInBoard> arrNick() const; // who sit there
    int boardType() const;
    int boardState() const;
    std::string boardStatus() const; // percent-encoded
    int ownerId() const;
    double matchId() const; // 0: none
    bool isDefault() const; // a standing board without an owner's settings
    std::string serverTime() const;
    int oKhoa() const; // the lock: 1 locked, 0 open, -2 unknown
    bool hasPassword() const;
    double getTaiXiuMaxBet() const;
    int getTotalPlayer() const;
    std::string boardTypeID() const; // background and art, joined by "$"
    bool isSolo() const;
    Setup setup() const;

private:
    const net::Json& at(const char* name) const { return room->getVariable(name); }
    Ref<Room> room;
};

} // namespace session
