#include "games/tienlen/rules/TienLenBoard.h"
#include "base/Text.h"
#include <functional>
#include <nlohmann/json.hpp>

namespace tienlen {

void TienLenBoard::resetBoard() {
    users = {};
    currentPlayer = totalPlayer = 0;
    isAutoWin = isLayLuot = false;
    currentCards.clear();
}

TienLenUser* TienLenBoard::getUserByPlayerNo(int playerNo) {
    if (playerNo < 1 || playerNo > seats) return nullptr;
    auto& user = users[static_cast<std::size_t>(playerNo - 1)];
    return user ? &*user : nullptr;
}

int TienLenBoard::getPositionByPlayerNo(int playerNo) {
    TienLenUser* user = getUserByPlayerNo(playerNo);
    return user ? user->position : -1;
}

TienLenUser* TienLenBoard::getUserById(std::int64_t userId) {
    for (auto& user : users) {
        if (user && user->userId == userId) return &*user;
    }
    return nullptr;
}

bool TienLenBoard::isPlaying(std::int64_t userId) const {
    return std::any_of(users.begin(), users.end(),
                       [&](auto& user) { return user && user->userId == userId && user->isAvailable; });
}

void TienLenBoard::userExit(std::int64_t userId) {
    if (TienLenUser* user = getUserById(userId)) user->isAvailable = false;
}

void TienLenBoard::updatePlayerInfo(const Json& records) {
    if (!records.is_array()) return;
    resetBoard();
    for (auto& user : users) user.emplace();
    totalPlayer = static_cast<int>(records.size());
    for (auto& record : records) {
        TienLenUser* user = getUserByPlayerNo(base::integer(record, TLMNJSONKeys::PLAYER_NO));
        if (!user) continue;
        user->userId = base::readId(base::member(record, TLMNJSONKeys::UserID)).value_or(0);
        user->playerNo = base::integer(record, TLMNJSONKeys::PLAYER_NO);
        user->position = base::integer(record, TLMNJSONKeys::Position);
    }
}

int TienLenBoard::getNextUser(int playerNo) {
    bool anybody =
        std::any_of(users.begin(), users.end(), [](auto& user) { return user && user->isAvailable; });
    if (!anybody) return playerNo;
    return playerNo >= totalPlayer ? 1 : playerNo + 1;
}

bool TienLenBoard::checkCardsToDown(Cards& cards, const TienLenUser* user) {
    if (!user || cards.empty() || !getUserByPlayerNo(currentPlayer)) return false;
    if (!user->isInRound && (TienLenMNRule::getType(cards) != TienLenMNRule::DOITHONG || cards.size() < 8))
        return false;
    std::sort(cards.begin(), cards.end(), std::greater<>());
    if (user->isFirstPlay && !TienLenMNRule::isExistInThisArr(user->cardFirstPlay, cards)) return false;
    if (TienLenMNRule::getType(cards) == 0) return false;
    return currentCards.empty() || TienLenMNRule::checkToDown(currentCards, cards);
}

MoreInfo::MoreInfo(const std::vector<std::string>& fields) {
    auto at = [&](std::size_t place) {
        return place < fields.size() ? base::integer(Json(fields[place])) : 0;
    };
    userId = at(0);
    autoWin = at(3);
    numWin13 = at(4);
    numWin3Bich = at(5);
    heo = at(6);
    baDoi = at(7);
    tuQuy = at(8);
    bonDoi = at(9);
    playerNo = at(10);
    winRank = at(11);
    cardLength = at(12);
    haveSubCoinUser = fields.size() > 13 && fields[13] == "1";
}

} // namespace tienlen
