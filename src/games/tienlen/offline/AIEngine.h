#pragma once
#include "games/tienlen/rules/TienLenMNRule.h"
#include <array>

namespace tienlen::offline {

// Chooses the bots' cards from nothing but their own hand and the play to beat.
class AIEngine {
public:
    // What to lead with. A first match wants the required card in it; -1: none.
    Cards selectCardForFirstPlay(const Cards& hand, int requiredCard);
    // What beats the table; nothing: pass.
    Cards selectCardForNextPlay(const Cards& table, const Cards& hand);

private:
    using Groups = std::vector<Cards>;
    // A hand taken apart: each card stands in one group, each group in rising order.
    struct Parts {
        Cards listHeo;       // 2s
        Groups listDoiThong; // runs of five, four and three pairs
        Groups listTuQuy;    // fours of a kind, aces first
        Groups listSanh;     // straights
        Groups listXam;      // threes of a kind
        Groups listDoi;      // pairs
        Cards listRac;       // what is left
    };
    // The way that leaves fewer single cards: straights before pairs, or pairs before straights.
    static Parts parseInfoCard(const Cards& hand);
    static Parts parse(const Cards& hand, bool straightsFirst);
};

} // namespace tienlen::offline
