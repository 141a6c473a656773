#include "games/cards/rules/SheddingBoard.h"
#include <nlohmann/json.hpp>

namespace cards {

void SheddingBoard::resetBoard() {
    MatchPlayers::resetBoard();
    giveTurn(0);
    isAutoWin = false;
    currentCards.clear();
    previousCardsDown.clear();
}

void SheddingBoard::updatePlayerInfo(const base::Json& records) { newMatch(records); }

void SheddingBoard::giveTurn(int playerNo) {
    currentPlayer = playerNo;
    hasMoved = false;
}

void SheddingBoard::beginRound() {
    currentCards.clear();
    for (auto& user : users) {
        if (user) user->isInRound = true;
    }
}

int SheddingBoard::getNextUser(int playerNo) {
    bool anybody = std::ranges::any_of(users, [](auto& user) { return user && user->isAvailable; });
    if (!anybody) return playerNo;
    return playerNo >= totalPlayer ? 1 : playerNo + 1;
}

} // namespace cards
