#include "games/maubinh/rules/Board.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace maubinh {

int XapXamUser::CheckCHI(const Cards& arrangement) {
    chi = XapXamRule::splitChi(arrangement);
    return XapXamRule::CheckCHI(chi);
}

void Board::updatePlayerInfo(const Json& records) {
    if (!records.is_array()) return;
    hasUserAch = hasUserMauBinh = hasSapHam = false;
    currentChi = 1;
    for (auto& user : users) user.emplace();
    totalPlayer = std::min(static_cast<int>(records.size()), seats);
    for (auto& record : records) {
        XapXamUser* user = getUserByPlayerNo(base::integer(record, BXXJSONKeys::PLAYER_NO));
        if (!user) continue;
        user->userId = base::readId(base::member(record, BXXJSONKeys::USER_ID)).value_or(0);
        user->playerNo = base::integer(record, BXXJSONKeys::PLAYER_NO);
        user->position = base::integer(record, BXXJSONKeys::POSITION);
    }
}

void Board::userExit(base::Id userId) {
    if (XapXamUser* user = getUserById(userId)) user->isAvailable = false;
}

XapXamUser* Board::getUserByPlayerNo(int playerNo) {
    if (playerNo < 1 || playerNo > seats) return nullptr;
    auto& user = users[playerNo - 1];
    return user ? &*user : nullptr;
}

XapXamUser* Board::getUserById(base::Id userId) {
    auto found = std::ranges::find_if(users, [&](auto& user) { return user && user->userId == userId; });
    return found == users.end() ? nullptr : &**found;
}

base::Id Board::getUserID(int playerNo) {
    XapXamUser* user = getUserByPlayerNo(playerNo);
    return user ? user->userId : -1;
}

int Board::getPositionByPlayerNo(int playerNo) {
    XapXamUser* user = getUserByPlayerNo(playerNo);
    return user ? user->position : -1;
}

bool Board::isAvailable(int playerNo) {
    XapXamUser* user = getUserByPlayerNo(playerNo);
    return user && user->isAvailable;
}

bool Board::isPlaying(base::Id userId) {
    XapXamUser* user = getUserById(userId);
    return user && user->isAvailable;
}

int Board::getNumPlaying() {
    return static_cast<int>(std::count_if(users.begin(), users.begin() + totalPlayer,
                                          [](auto& user) { return user->isAvailable; }));
}

int Board::countMB() {
    return static_cast<int>(std::count_if(users.begin(), users.begin() + totalPlayer,
                                          [](auto& user) { return user->mauBinhType > 0; }));
}

int Board::isAutoWin(int playerNo) {
    XapXamUser* user = getUserByPlayerNo(playerNo);
    Cards hand = user ? user->cardList : Cards();
    return XapXamRule::checkMauBinhType(hand, false);
}

} // namespace maubinh
