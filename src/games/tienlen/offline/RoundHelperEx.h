#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"

namespace tienlen::offline {

class Board;
struct TLMNUser;

// Follows the rounds of a match: who is still in, whose turn it is, and who leads the next one. A round ends
// when nobody answers the last play any more. Whoever went out with it leaves his lead to the next player.
class RoundHelperEx {
public:
    explicit RoundHelperEx(Board& board) : board(board) {}

    void resetNewRound(int leader);
    void playerDownCard(TLMNUser& player, int type, const Cards& cards);
    void playerPass(TLMNUser& player);
    // He takes the turn out of its order, with four consecutive pairs.
    void layLuot(TLMNUser& taker);
    // His last card is gone.
    void playerFinish(int player);
    // He is out of the match with cards in his hand.
    void playerLoose(int player);

    int getActivePlayerNo() const { return currentPlayerNo; }
    int getPlayerStartNextRound() const { return previousPlayerNo; }
    bool isInRound(int player) const;

    std::vector<int> listPlayerInRound; // in the order of play
    bool isEndRound = false;
    bool isInheritanceRound = false; // the next lead has passed to somebody else's heir
    bool isCut2Round = false;        // a 2 or what can cut one was played
    bool isHavingUserLayLuot = false;

private:
    int getNextPlayerOf(int player);
    void leave(int player);
    void checkEndRound();

    Board& board;
    int currentPlayerNo = 0;
    int previousPlayerNo = 0;          // who played last, or his heir
    int previousPlayerNoBiLayLuot = 0; // whose turn was taken
};

} // namespace tienlen::offline
