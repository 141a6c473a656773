#include "games/tienlen/offline/CutHEOHelper.h"

namespace tienlen::offline {

using Rule = TienLenMNRule;

void CutHEOHelper::playerDownCard(int player, int type, const Cards& cards) {
    bool hasTwos = chain.black + chain.red > 0;
    bool isCut = false;
    if (type == Rule::COCHAI || type == Rule::DOIHAI) {
        for (int card : cards) ++(Rule::getCardStyle(card) >= Rule::RO ? chain.red : chain.black);
    } else if (type == Rule::DOITHONG && cards.size() == 6) {
        isCut = hasTwos || chain.threePairs > 0;
        ++chain.threePairs;
    } else if (type == Rule::DOITHONG && cards.size() == 8) {
        isCut = hasTwos || chain.threePairs > 0 || chain.fours > 0 || chain.fourPairs > 0;
        ++chain.fourPairs;
    } else if (type == Rule::TUQUY || type == Rule::DOITHONG) {
        // Longer runs count as a four of a kind.
        isCut = hasTwos || chain.threePairs > 0 || chain.fours > 0;
        ++chain.fours;
    } else {
        return;
    }
    if (isCut) {
        allowCalculateCut = true;
        cuteeNo = cuterNo;
    }
    cuterNo = player;
}

// The cutter's own cards don't count: they are the last of the strongest kind.
CutValue CutHEOHelper::value() const {
    if (!allowCalculateCut) return {};
    CutValue worth = chain;
    if (worth.fourPairs > 0) {
        --worth.fourPairs;
    } else if (worth.fours > 0) {
        --worth.fours;
    } else {
        --worth.threePairs;
    }
    return worth;
}

} // namespace tienlen::offline
