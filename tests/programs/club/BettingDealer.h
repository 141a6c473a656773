#pragma once
#include "club/Bets.h"
#include "club/CardClub.h"
#include "games/cards/rules/Cards.h"

namespace club {

// What the betting games have in common at the club: people play with what they bring to the table; they
// raise, call or fold in turn; what nobody could answer goes back, and each pot has its own winner. A game
// adds its cards, what they are worth, and the words of its messages.
class BettingDealer : public Dealer {
public:
    // So many bets can lie before a player.
    BettingDealer(CardClub& table, double mostBets) : Dealer(table), mostBets(mostBets) {}

    void satDown(Person& person) override;
    void takeAside(Person& person, const Json& move) override;
    void timeIsUp(int player) override;
    void playerLeft(int player) override;
    Json holding(int player) override;

protected:
    // --- A match: everybody's coins, and as many cards.
    void begin(int cards);
    void giveCard(int player);
    Json record(int player) const; // as "upi" and "mt" have it
    // Between two matches: who sits at the table. Null when the club doesn't tell.
    Json seatedAtRest() const;

    // --- Turns.
    enum class Move { fold, check, call, raise };
    struct Answer {
        int player;
        Move move;
        double put;
        int next, action; // who is asked now, and for what
        double toCall;
    };
    virtual Json write(const Answer& answer) const = 0;
    void tellMove(Answer answer);
    virtual void roundOver() = 0; // coins have gone back, and the pots are told
    // His answer: puts in the call and so much more, or folds.
    void answer(int player, double raise, bool folds = false);
    void goOn(int next);
    // A foreign club doesn't take each seventh move of guests, and says so in its way, or not at all.
    bool refuses(int player);
    void endRound();
    int actionOf(int player) const; // what he is asked for

    // --- Coins.
    void topUp(Person& person, double wanted);
    void lay(Person& person, double coins); // so much is his at the table
    Json potList(bool stakes) const;
    struct Win {
        int pot, player;
        double amount;
    };
    // Pays everybody. `worth` tells the best hand.
    std::vector<Win> settle(const std::function<double(int player)>& worth);
    double gainOf(int player) const { return gains[static_cast<std::size_t>(player - 1)]; }
    double stackOf(int player) const {
        auto stack = stacks.find(table.player(player).id());
        return stack == stacks.end() ? 0 : stack->second; // he has taken it along
    }
    const cards::Cards& handOf(int player) const { return hands[static_cast<std::size_t>(player - 1)]; }

    std::optional<Bets> bets;
    std::map<Id, double> stacks; // of everybody who has brought coins
    int turn = 0;
    base::Timer pause; // between the steps of a match

private:
    const double mostBets;
    std::vector<cards::Cards> hands;
    cards::Cards deck;
    std::vector<double> gains;
    int asked = 0; // for how many moves
};

} // namespace club
