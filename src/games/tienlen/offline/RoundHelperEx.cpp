/*
 * Tracks one round through the list of players still in it, the number whose turn it is and the
 * number who would lead next. A play or a pass moves the turn along the list, drops whoever is
 * gone, and then tests whether the round is over. The server reads isEndRound and the two numbers
 * afterwards, and calls resetNewRound before the next lead.
 */
#include "games/tienlen/offline/RoundHelperEx.h"
#include "games/tienlen/offline/Board.h"
#include "games/tienlen/offline/Rules.h"

namespace tienlen::offline {

bool RoundHelperEx::isInRound(int player) const { return std::ranges::count(listPlayerInRound, player) > 0; }

void RoundHelperEx::leave(int player) { std::erase(listPlayerInRound, player); }

void RoundHelperEx::checkEndRound() {
    // An empty list ends the round too. After a player goes out his heir may answer, and if he and
    // all the others pass, nobody is left in the list.
    isEndRound = listPlayerInRound.empty() ||
                 (listPlayerInRound.size() == 1 && listPlayerInRound[0] == currentPlayerNo &&
                  currentPlayerNo == previousPlayerNo);
}

// Must run before leave(): a number no longer in the list gets the first entry instead of its
// neighbour.
int RoundHelperEx::getNextPlayerOf(int player) {
    isHavingUserLayLuot = false;
    if (listPlayerInRound.empty()) return player;
    auto found = std::find(listPlayerInRound.begin(), listPlayerInRound.end(), player);
    if (found == listPlayerInRound.end() || ++found == listPlayerInRound.end()) return listPlayerInRound[0];
    return *found;
}

void RoundHelperEx::resetNewRound(int leader) {
    isEndRound = isInheritanceRound = false;
    if (!board.player(leader).isAvailable) leader = board.getNextPlayerAvaiOf(leader);
    currentPlayerNo = previousPlayerNo = leader;
    listPlayerInRound = {leader};
    // Numbers start at 1 and wrap: leader 3 of 4 gives 3, 4, 1, 2.
    for (int next = leader % board.count() + 1; next != leader; next = next % board.count() + 1) {
        if (board.player(next).isAvailable) listPlayerInRound.push_back(next);
    }
    board.lastDownCards.clear();
    for (auto& each : board.users) each.isAlreadyPassAfterLayLuot = false;
}

void RoundHelperEx::playerDownCard(TLMNUser& player, int type, const Cards& cards) {
    isInheritanceRound = false;
    if (type == Rule::COCHAI || type == Rule::DOIHAI || type == Rule::DOITHONG || type == Rule::TUQUY) {
        isCut2Round = true;
    }
    auto answering = std::count_if(listPlayerInRound.begin(), listPlayerInRound.end(),
                                   [&](int each) { return board.player(each).isAvailable; });
    previousPlayerNo = player.playerNo;
    if (Rules::checkMultiPass(cards) || answering <= 1) {
        currentPlayerNo = player.playerNo;
        isEndRound = true;
    } else {
        currentPlayerNo = getNextPlayerOf(player.playerNo);
        checkEndRound();
    }
}

void RoundHelperEx::playerPass(TLMNUser& player) {
    // Read first, because getNextPlayerOf() clears isHavingUserLayLuot.
    bool isTaker = isHavingUserLayLuot && player.gotLuot;
    player.gotLuot = false;
    if (isTaker) {
        // The turn goes back to where it was taken from.
        player.isAlreadyPassAfterLayLuot = true;
        isHavingUserLayLuot = isEndRound = false;
        currentPlayerNo = previousPlayerNoBiLayLuot;
        if (currentPlayerNo == player.playerNo) currentPlayerNo = getNextPlayerOf(player.playerNo);
    } else {
        currentPlayerNo = getNextPlayerOf(player.playerNo);
    }
    leave(player.playerNo);
    checkEndRound();
}

void RoundHelperEx::layLuot(TLMNUser& taker) {
    // When the turn is taken from someone who took it himself, the place to return to stays the
    // original one.
    if (!board.player(currentPlayerNo).gotLuot) previousPlayerNoBiLayLuot = currentPlayerNo;
    currentPlayerNo = taker.playerNo;
    if (!isInRound(taker.playerNo)) listPlayerInRound.push_back(taker.playerNo);
    // A taker who had passed was appended at the end; sorting puts him back between his
    // neighbours.
    std::sort(listPlayerInRound.begin(), listPlayerInRound.end());
    isHavingUserLayLuot = true;
}

void RoundHelperEx::playerFinish(int player) {
    currentPlayerNo = getNextPlayerOf(player);
    // The lead he earned goes to the next available player.
    if (previousPlayerNo == player) previousPlayerNo = board.getNextPlayerAvaiOf(player);
    isInheritanceRound = true;
    leave(player);
    checkEndRound();
}

void RoundHelperEx::playerLoose(int player) {
    if (previousPlayerNo == player) previousPlayerNo = board.getNextPlayerAvaiOf(player);
    if (!isInRound(player)) return;
    if (currentPlayerNo == player) currentPlayerNo = getNextPlayerOf(player);
    leave(player);
    checkEndRound();
}

} // namespace tienlen::offline
