#pragma once
#include "games/cards/rules/Cards.h"
#include <array>
#include <optional>

namespace cards {

// One player of a running match, as the server lists him. Each game adds what else it has to know.
struct MatchPlayer {
    base::Id userId = 0;
    int playerNo = 0;        // from 1, in the order of play
    int position = 0;        // the seat
    bool isAvailable = true; // still takes part
};
// From a message's records {"uid", "pn", "pos"}.
std::vector<MatchPlayer> readPlayers(const base::Json& records);

// The players of the running match by their numbers. A game's board is made of it, and adds how far the match
// is. `Player` is the game's own kind of MatchPlayer.
template <class Player, int seatCount = 4> class MatchPlayers {
public:
    static constexpr int seats = seatCount;

    int totalPlayer = 0;

    // Null when nobody can have that number, or no match was dealt.
    Player* getUserByPlayerNo(int playerNo) {
        if (playerNo < 1 || playerNo > seats) return nullptr;
        auto& user = users[playerNo - 1];
        return user ? &*user : nullptr;
    }
    Player* getUserById(base::Id userId) {
        auto found = std::ranges::find_if(users, [&](auto& user) { return user && user->userId == userId; });
        return found == users.end() ? nullptr : &**found;
    }
    int getPositionByPlayerNo(int playerNo) {
        Player* user = getUserByPlayerNo(playerNo);
        return user ? user->position : -1;
    }
    bool isPlaying(base::Id userId) const {
        return std::ranges::any_of(
            users, [&](auto& user) { return user && user->userId == userId && user->isAvailable; });
    }
    void userExit(base::Id userId) {
        if (Player* user = getUserById(userId)) user->isAvailable = false;
    }

protected:
    // These and nobody else, with nothing known of them yet.
    void setPlayers(const base::Json& records) {
        for (auto& user : users) user.emplace();
        auto players = readPlayers(records);
        totalPlayer = std::min(static_cast<int>(players.size()), seats);
        for (auto& each : players) {
            if (Player* user = getUserByPlayerNo(each.playerNo)) static_cast<MatchPlayer&>(*user) = each;
        }
    }

    std::array<std::optional<Player>, seats> users;
};

} // namespace cards
