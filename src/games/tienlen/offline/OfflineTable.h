#pragma once
#include "base/Json.h"
#include <string>

namespace tienlen::offline {

// What the offline server asks of the table that it serves: the module's and the host's part.
class OfflineTable {
public:
    virtual ~OfflineTable() = default;

    // A message, as if from the game server. It is handled completely when the call returns.
    virtual void playMove(const base::Json& message) = 0;
    // What a player owns now, in the room and on his seat.
    virtual void showCoins(base::Id userId, double coins) = 0;
    // The match is over: rows of [user id, coins won, coins before, 1, 0, name], and the records behind them.
    virtual void showResult(const base::Json& rows, const std::string& moreInfo) = 0;
    // The name that the room has for the player at the device.
    virtual std::string playerName() const = 0;
};

} // namespace tienlen::offline
