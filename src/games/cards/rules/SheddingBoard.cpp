#include "games/cards/rules/SheddingBoard.h"
#include <nlohmann/json.hpp>

namespace cards {

void SheddingBoard::resetBoard() {
    MatchPlayers::resetBoard();
    currentPlayer = 0;
    isAutoWin = false;
    currentCards.clear();
    previousCardsDown.clear();
}

void SheddingBoard::updatePlayerInfo(const base::Json& records) {
    auto same = users;
    int count = totalPlayer;
    resetBoard(); // nothing of the last match counts any more, whoever plays
    if (records.is_array()) return setPlayers(records);
    for (auto& user : same) {
        if (user) user = SheddingPlayer{static_cast<const MatchPlayer&>(*user)};
    }
    users = same;
    totalPlayer = count;
}

int SheddingBoard::getNextUser(int playerNo) {
    bool anybody = std::ranges::any_of(users, [](auto& user) { return user && user->isAvailable; });
    if (!anybody) return playerNo;
    return playerNo >= totalPlayer ? 1 : playerNo + 1;
}

} // namespace cards
