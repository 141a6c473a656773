#pragma once
#include <functional>
#include <vector>

namespace club {

// The bets of one match: who has put in what, who has to answer, and what lies in which pot. It knows nothing
// of cards. Players are counted from 1.
class Bets {
public:
    struct Player {
        double stack;     // left to bet with
        double stake = 0; // in this round
        double all = 0;   // in the match
        bool hasFolded = false;
        bool isAsked = false; // still has to answer in this round
    };
    explicit Bets(const std::vector<double>& stacks);

    const Player& player(int number) const { return players[static_cast<std::size_t>(number - 1)]; }
    int count() const { return static_cast<int>(players.size()); }
    std::vector<int> playing() const;
    bool canBet() const; // at least two have something left

    void bring(int number, double coins) { at(number).stack += coins; }
    void ante(double coins); // from everybody, before the first round

    // A round in which that player, or the next one who can, begins. Answers who has the turn; 0: nobody.
    int begin(int first);
    double toCall(int number) const; // what he has to add to stay, at most all that he has

    // --- Answers. Each returns who is next; 0: the round is over.
    int fold(int number);
    // Puts in the call and so much more; a check is both 0. Gives back what it really was in `put`.
    int add(int number, double raise, double& put);

    struct Pot {
        double amount;
        std::vector<int> players; // who may win it
    };
    // During a round its stakes are still with the players: `stakes` says whether they count.
    std::vector<Pot> pots(bool stakes = true) const;
    // What nobody could answer goes back to him.
    struct Return {
        int player;
        double amount;
    };
    std::vector<Return> giveBack();

private:
    Player& at(int number) { return players[static_cast<std::size_t>(number - 1)]; }
    int next(int after) const;

    std::vector<Player> players;
    double highest = 0; // stake of this round
};

} // namespace club
