/*
 * Adds each 2 and each cutting play to one chain and remembers who holds it and who was cut last.
 * Other plays leave everything as it was.
 */
#include "games/tienlen/offline/CutHEOHelper.h"

namespace tienlen::offline {

using Rule = TienLenMNRule;

void CutHEOHelper::playerDownCard(int player, int type, const Cards& cards) {
    // Taken before the chain changes, so a play never counts as cutting itself.
    bool hasTwos = chain.haiDen + chain.haiDo > 0;
    bool isCut = false;
    if (type == Rule::COCHAI || type == Rule::DOIHAI) {
        for (int card : cards) ++(Rule::getCardStyle(card) >= Rule::RO ? chain.haiDo : chain.haiDen);
    } else if (type == Rule::DOITHONG && cards.size() == 6) {
        isCut = hasTwos || chain.baDoi > 0;
        ++chain.baDoi;
    } else if (type == Rule::DOITHONG && cards.size() == 8) {
        isCut = hasTwos || chain.baDoi > 0 || chain.tuQui > 0 || chain.bonDoi > 0;
        ++chain.bonDoi;
    } else if (type == Rule::TUQUY || type == Rule::DOITHONG) {
        // Longer runs count as a four of a kind.
        isCut = hasTwos || chain.baDoi > 0 || chain.tuQui > 0;
        ++chain.tuQui;
    } else {
        return;
    }
    if (isCut) {
        allowCalculateCut = true;
        // The holder so far becomes the one who was cut, so this must come before the new holder
        // is stored.
        cuteeNo = cuterNo;
    }
    cuterNo = player;
}

// The cutter's own cards don't count: they are the last of the strongest kind.
PaidCards CutHEOHelper::value() const {
    if (!allowCalculateCut) return {};
    // A black 2 cut by three pairs, then by a four of a kind, leaves the 2 and the three pairs to
    // pay.
    PaidCards worth = chain;
    if (worth.bonDoi > 0) {
        --worth.bonDoi;
    } else if (worth.tuQui > 0) {
        --worth.tuQui;
    } else {
        --worth.baDoi;
    }
    return worth;
}

} // namespace tienlen::offline
