#pragma once
#include "games/cards/rules/MatchPlayers.h"
#include "games/maubinh/rules/BXXProtocol.h"

namespace maubinh {

// One player of the running match. What he won or lost, in chi, comes with the show-down.
struct XapXamUser : cards::MatchPlayer {
    Cards cardList; // my cards, backs for somebody else's, all cards from the show-down on
    Arrangement chi;

    std::array<int, 3> demChi_Arr{}; // on each chi
    int demChiAW = 0;                // by special hands
    int demChiAch = 0;               // by aces
    int demChiExit = 0;              // for players who left
    int demChiSapHam = 0;            // by winning all three chi from somebody
    int totalChi = 0;                // as far as it is shown
    int numChi = 0;                  // in the whole match

    int mauBinhType = 0;        // his special hand
    bool isCalcMB = false;      // it is in totalChi
    bool isAlreadyBinh = false; // arranged in time

    // XapXamRule::CheckCHI() for these thirteen cards, which become his chi.
    int CheckCHI(const Cards& arrangement);
};

// What the table knows about the running match.
class Board : public cards::MatchPlayers<XapXamUser> {
public:
    std::string StartMatchTime; // goes back with every request
    // What the show-down has still to show, and how far it is.
    bool hasUserAch = false, hasUserMauBinh = false, hasSapHam = false;
    int sttChi = 0;
    int currentChi = 1;

    void updatePlayerInfo(const Json& records) override;

    bool isAvailable(int playerNo);
    int getNumPlaying();

    // Players with a special hand; with all but one of them, no chi are left to compare.
    int countMB();
    bool isAllMB() { return countMB() >= totalPlayer - 1; }
    // The special hand that the player holds, of those that don't go by colour.
    int isAutoWin(int playerNo);
};

} // namespace maubinh
