#pragma once
#include "games/tienlen/offline/TLMNUser.h"
#include <array>
#include <optional>

namespace tienlen::offline {

// Places the players as they go out of a match, and settles who pays whom at its end.
class TLMNResultCaculator {
public:
    static constexpr int players = 4; // at most
    static constexpr int factorAutowin = 2, betsPerFactor = 2;

    explicit TLMNResultCaculator(int count) : count(count) {}

    // He went out. The places from the top.
    void userFinish(TLMNUser& user);
    // The last one left; when others were knocked out with all their cards he isn't charged for his hand.
    void userLoose(TLMNUser& user, bool normal);
    void userLoose13La(TLMNUser& user);
    // He pays for all who still hold thirteen cards.
    void userFinishDenTrang(TLMNUser& user);
    // He ended the match with the 3 of spades.
    void userFinish3Bich(TLMNUser& user);
    void userLoose3Bich(TLMNUser& user);
    // He was left with the 3 of spades alone, and pays for all.
    void userFinishDen3Bich(TLMNUser& user);
    void userLoose3Bich13La(TLMNUser& user);
    void userFinishDen3Bich13La(TLMNUser& user);

    // Writes everybody's PlayerResult.
    void updateResult();
    TLMNUser* getUserWinFirst() const { return places[0] ? places[0]->user : nullptr; }

    static PaidCards checkCardLeft(const Cards& hand);

private:
    enum class Loss {
        none,
        win3Bich,
        normal,
        cards13,
        bich3,
        payer3Bich,
        payer13,
        cards13Bich3,
        payer3Bich13
    };
    struct Place {
        TLMNUser* user;
        Loss loss = Loss::none;
        int factor = 0;         // negative: he pays
        int collector = 0;      // the rank that gets the factor; 0: nobody
        int cardsCollector = 0; // the rank that is paid for his cards
        PaidCards left = {};    // negative: he pays
    };

    static int winFactor(int playing, int rank);
    static int winRank(int playing, int rank);
    Place loser(TLMNUser& user, Loss loss, int factor) const;
    void placeBelow(Place place);
    // A payer takes over what such losers owe; they end at nothing.
    void takeOver(Place& payer, Loss of);
    void placeLoser(TLMNUser& user, Loss loss, int factor, Loss payer);
    void placePayer(TLMNUser& user, Loss loss, int factor, Loss of);
    Place* find(Loss loss);
    int howMany(std::initializer_list<Loss> losses) const;

    const int count;                                  // of the players in this match
    std::array<std::optional<Place>, players> places; // by rank
    int nextAbove = 1, nextBelow = count;
    int playing = count; // the column of the factor table that counts
};

} // namespace tienlen::offline
