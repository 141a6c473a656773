#pragma once
#include "games/tienlen/offline/PaidCards.h"
#include "games/tienlen/rules/TienLenMNRule.h"

namespace tienlen::offline {

// Follows the 2s of a round and what cuts them ("heo", a pig, is a 2): the last player who was cut pays the
// one who cut him for the whole chain.
class CutHEOHelper {
public:
    void playerDownCard(int player, int type, const Cards& cards);
    void reset() {
        chain = {};
        allowCalculateCut = false;
    }
    // Whether anybody was cut.
    bool isHavePoint() const { return allowCalculateCut; }
    int getCuterNo() const { return cuterNo; }
    int getCuteeNo() const { return cuteeNo; }
    // What the player who was cut last pays for.
    PaidCards value() const;

private:
    int cuterNo = 0; // who holds the chain: he played the last 2 or the last cut
    int cuteeNo = 0;
    bool allowCalculateCut = false;
    PaidCards chain; // all that was played
};

} // namespace tienlen::offline
