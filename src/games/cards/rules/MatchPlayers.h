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

// Who plays in the running match, whatever a game knows of them besides.
class AnyPlayers {
public:
    virtual ~AnyPlayers() = default;

    int totalPlayer = 0;

    // Builds the players anew from records {"uid", "pn", "pos"}; without a list they stay.
    virtual void updatePlayerInfo(const base::Json& records) = 0;
    virtual void resetBoard() = 0; // no match

    // Null when nobody can have that number, or no match was dealt.
    virtual MatchPlayer* getUserByPlayerNo(int playerNo) = 0;
    virtual MatchPlayer* getUserById(base::Id userId) = 0;
    // False between two matches, though a server may list who sits at the table.
    virtual bool isAnybodyPlaying() const = 0;

    int getPositionByPlayerNo(int playerNo) {
        MatchPlayer* user = getUserByPlayerNo(playerNo);
        return user ? user->position : -1;
    }
    bool isPlaying(base::Id userId) {
        MatchPlayer* user = getUserById(userId);
        return user && user->isAvailable;
    }
    void userExit(base::Id userId) {
        if (MatchPlayer* user = getUserById(userId)) user->isAvailable = false;
    }
};

// The players of the running match by their numbers. A game's board is made of it, and adds how far the match
// is. `Player` is the game's own kind of MatchPlayer.
template <class Player, int seatCount = 4> class MatchPlayers : public AnyPlayers {
public:
    static constexpr int seats = seatCount;

    void resetBoard() override {
        users = {};
        totalPlayer = 0;
    }

    Player* getUserByPlayerNo(int playerNo) override {
        if (playerNo < 1 || playerNo > seats) return nullptr;
        auto& user = users[playerNo - 1];
        return user ? &*user : nullptr;
    }
    Player* getUserById(base::Id userId) override {
        auto found = std::ranges::find_if(users, [&](auto& user) { return user && user->userId == userId; });
        return found == users.end() ? nullptr : &**found;
    }
    bool isAnybodyPlaying() const override {
        return std::ranges::any_of(
            users, [](auto& user) { return user && user->playerNo > 0 && user->isAvailable; });
    }

protected:
    // Another match: of these players, or without a list of the same ones. Nothing of the last one counts any
    // more.
    void newMatch(const base::Json& records) {
        auto same = users;
        int count = totalPlayer;
        resetBoard();
        if (records.is_array()) return setPlayers(records);
        for (auto& user : same) {
            if (user) user = Player{static_cast<const MatchPlayer&>(*user)};
        }
        users = same;
        totalPlayer = count;
    }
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
