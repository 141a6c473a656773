#pragma once
#include "games/cards/rules/MatchPlayers.h"

namespace cards {

struct SheddingPlayer : MatchPlayer {
    bool isInRound = true; // has neither passed nor taken the turn
};

// What a table knows about the running match of a game in which everybody wants to be rid of his cards. A
// game adds its rules.
class SheddingBoard : public MatchPlayers<SheddingPlayer> {
public:
    int currentPlayer = 0;      // whose turn it is; 0: nobody's
    bool hasMoved = false;      // he has played or passed, and the next one isn't named yet
    Cards currentCards;         // to be beaten; none at the start of a round
    Cards previousCardsDown;    // the last play, also after its round
    std::string startMatchTime; // goes back with every play and pass
    int sttMatch = 0;           // the match's number at the board, from 0
    bool isAutoWin = false;     // somebody has won with the cards as they were dealt

    void resetBoard() override;
    void updatePlayerInfo(const base::Json& records) override;
    int getNextUser(int playerNo);
    bool isTurnOf(int playerNo) const { return playerNo > 0 && playerNo == currentPlayer && !hasMoved; }
    void giveTurn(int playerNo);
    // Everybody is in it, and there is nothing to beat.
    void beginRound();
    // Whether he may lay these down now. Leaves more than one card sorted, the highest first.
    virtual bool checkCardsToDown(Cards& cards, const SheddingPlayer* user) = 0;
};

} // namespace cards
