/*
 * Answers questions about the running match from the players that updatePlayerInfo() sets. The
 * counts go over the first `totalPlayer` entries of `users`; the other questions look up one
 * player by number.
 */
#include "games/maubinh/rules/Board.h"
#include <algorithm>
#include <nlohmann/json.hpp>

namespace maubinh {

int XapXamUser::CheckCHI(const Cards& arrangement) {
    chi = XapXamRule::splitChi(arrangement);
    return XapXamRule::CheckCHI(chi);
}

void Board::updatePlayerInfo(const Json& records) {
    // Anything but an array leaves the flags and the players as they were.
    if (!records.is_array()) return;
    hasUserAch = hasUserMauBinh = hasSapHam = false;
    currentChi = 1;
    setPlayers(records);
}

bool Board::isAvailable(int playerNo) {
    XapXamUser* user = getUserByPlayerNo(playerNo);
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
    // A copy, since checkMauBinhType() sorts its list. An unknown player gets an empty hand, which
    // gives 0.
    Cards hand = user ? user->cardList : Cards();
    return XapXamRule::checkMauBinhType(hand, false);
}

} // namespace maubinh
