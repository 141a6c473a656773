#pragma once
#include "games/cards/rules/SheddingBoard.h"
#include "games/tienlen/rules/TLMNProtocol.h"

namespace tienlen {

using TienLenUser = cards::SheddingPlayer;

// What the table knows about the running match, and whether a play is allowed.
class TienLenBoard : public cards::SheddingBoard {
public:
    bool isLayLuot = false; // a player took the turn, and hasn't played yet
    int cardFirstPlay = -1; // the player has to begin the match with it; -1: with what he likes

    void resetBoard() override;
    bool checkCardsToDown(Cards& cards, const TienLenUser* user) override;
};

// One player's line in the result of a match.
struct MoreInfo {
    explicit MoreInfo(const std::string& record);

    // Above 0 won that way, -1 lost, below that pays for all.
    base::Id userId;
    int autoWin, numWin13, numWin3Bich;
    // How many of them were settled, with sign.
    int heo, baDoi, tuQuy, bonDoi; // 2s, runs of three pairs, fours of a kind, runs of four pairs
    int playerNo, winRank, cardLength;
    bool haveSubCoinUser; // the stake was taken from him at the start
};

} // namespace tienlen
