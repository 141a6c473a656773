#pragma once
#include "base/Json.h"
#include "session/Events.h"
#include "stage/Text.h"
#include "ui/ZVSprite.h"

namespace table {

using net::Id;
using net::Ref;
using net::Room;

// A group of boards as its server describes it: a row of eight values.
struct ListRoomRoomData {
    explicit ListRoomRoomData(const base::Json& row);

    Id roomId;                 // its lobby
    std::string roomName;      // "a", "b", "vip" or "tournament"
    std::string serverAndPort; // where it is
    double minJoinRoom;        // the coins that it takes; below 0, what they have to stay under
    double MinCoin, MaxCoin;   // the range of bets
    int roomType;

    // Whether the player may go there.
    bool IsJoinable() const;
};

// The group whose lobby that is.
Id groupOf(Room* lobby);

// What players call a group.
std::string groupTitle(const std::string& roomName);

// A tab: the name of a group and what is bet there, and a brighter, higher one for where the player is.
class ListRoomRoomTitle : public ui::ZVSprite {
public:
    explicit ListRoomRoomTitle(ListRoomRoomData group);
    void select(bool on);
    bool isSelected() const { return selected; }

    const ListRoomRoomData group;

private:
    bool selected = false;
    Ref<stage::Text> label, bets;
};

// The tabs of a game's groups, from right to left. Another one than his raises LoadNewRoomEvent::LOAD.
class ListRoom : public ui::ZVSprite {
public:
    void loadRoom(const std::vector<ListRoomRoomData>& groups);
    void selectRoom(Id group);

private:
    void processRoomSelect(const ListRoomRoomTitle& tab);

    std::vector<Ref<ListRoomRoomTitle>> tabs;
};

} // namespace table
