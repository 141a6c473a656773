#pragma once
#include "games/cards/rules/MatchPlayers.h"
#include "games/tienlen/rules/TLMNProtocol.h"

namespace tienlen {

struct TienLenUser : cards::MatchPlayer {
    bool isFirstPlay = false; // the next play must hold cardFirstPlay
    int cardFirstPlay = -1;
    bool isInRound = true; // has neither passed nor taken the turn
};

// What the table knows about the running match, and whether a play is allowed.
class TienLenBoard : public cards::MatchPlayers<TienLenUser> {
public:
    int currentPlayer = 0;      // whose turn it is; 0: nobody's
    int previousPlayer = 0;     // who acted last
    Cards currentCards;         // to be beaten; none at the start of a round
    std::string startMatchTime; // goes back with every play and pass
    int sttMatch = 0;           // the match's number at the board, from 0
    bool isAutoWin = false;
    bool isLayLuot = false; // a player took the turn, and hasn't played yet

    void resetBoard() override;
    void updatePlayerInfo(const Json& records) override;
    int getNextUser(int playerNo);
    // Leaves more than one card sorted, the highest first.
    bool checkCardsToDown(Cards& cards, const TienLenUser* user);
};

// One player's line in the result of a match.
struct MoreInfo {
    explicit MoreInfo(const std::vector<std::string>& fields);

    // Above 0 won that way, -1 lost, below that pays for all.
    base::Id userId;
    int autoWin, numWin13, numWin3Bich;
    // How many of them were settled, with sign.
    int heo, baDoi, tuQuy, bonDoi; // 2s, runs of three pairs, fours of a kind, runs of four pairs
    int playerNo, winRank, cardLength;
    bool haveSubCoinUser; // the stake was taken from him at the start
};

} // namespace tienlen
