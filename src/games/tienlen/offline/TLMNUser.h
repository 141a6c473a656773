#pragma once
#include "games/tienlen/offline/PaidCards.h"
#include "games/tienlen/rules/TienLenMNRule.h"
#include <string>

namespace tienlen::offline {

using Rule = TienLenMNRule;

// What a match brought one player, and for which cards.
struct PlayerResult : PaidCards {
    int autoWin = 0; // at the deal the kind of instant win; after one 1 for a winner and -1 for the others
    int win13 = 0;   // settled for hands of thirteen cards
    int baBich = 0;  // settled for the 3 of spades
    int winRank = 5;
    double moneyWinFactor = 0; // how many bets he wins
};

// One of the four players of an offline match.
struct TLMNUser {
    base::Id userId = 0;
    int playerNo = 0; // 1 to 4, also his seat
    std::string nik;
    Cards cards;             // the highest first
    Cards fullCards;         // as dealt
    bool isAvailable = true; // still playing
    bool gotLuot = false;    // has taken the turn, and hasn't played or passed since
    bool isAlreadyPassAfterLayLuot = false;
    PlayerResult result;

    void removeCardDown(const Cards& played) {
        std::erase_if(cards, [&](int card) { return Rule::isExistInThisArr(card, played); });
    }
};

} // namespace tienlen::offline
