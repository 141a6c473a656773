#pragma once
#include "session/RoomInfo.h"

namespace table {

using net::Id;
using net::Ref;
using net::Room;

// A board as the lobby's list shows and sorts it.
struct BoardData {
    explicit BoardData(Room* room);

    // Who sits there, and who of them owns it.
    void readPlayers(Room* room);
    void setRules(const std::string& rules);

    Id roomId;
    double boardId; // its number among the boards, by which equal ones are sorted
    double betCoin;
    std::string textRule;
    int numUser = 0;
    int seats() const; // for whoever may play
    std::string ownerName;
    bool isLocked, hasPassword, isSolo;

private:
    int maxUser; // as the board itself says
    // In Xì tố: it plays with the largest stack, which its rules don't say.
    bool isDefaultBoardWithHardMaxTayRule = false;
};

} // namespace table
