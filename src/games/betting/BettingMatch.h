#pragma once
#include "games/betting/BettingTable.h"

namespace betting {

// A match with bets, whatever the hands are. The codes of the messages are each game's own, and so is how a
// raise is chosen.
class BettingMatch : public cards::CardMatch {
public:
    BettingMatch(BettingTable& table, int pots);
    void clearUI() override;
    void showButtons() override;

    BettingBoard& board = static_cast<BettingBoard&>(players);

protected:
    // --- Moves.
    struct Move {
        int player;
        double amount = 0;  // that he puts in
        std::string action; // what shows of it
    };
    void bet(const Move& move);
    void fold(int player, const std::string& action);
    // Hands the turn on. `toCall` is what that player has to put in to stay.
    void processNextAction(int player, int next, double toCall, std::optional<int> seconds = {});
    // The player's own turn: what he is offered. Without coins he is offered nothing.
    virtual void offerRaise(double stack) = 0;
    virtual void offerCall(double toCall, double stack) = 0;
    virtual void takeOfferBack() = 0;
    virtual bool isOffered(int /*next*/) const { return true; }

    // --- Coins.
    void ReceiveListCoinGroup(const Json& message); // "gdt"
    void ReceiveReturnCoin(const Json& message);    // "pn", "c"
    void ReceiveUserDonTay(const Json& message);    // "uid", "cdt", "crt"
    void moveCoinInBoard(base::Call<> onEnd = {});
    void stake(int player, double amount); // chips fly before him

    // --- Cards.
    void layPlayers();
    // A card for each of these players, in this order, onto the place with that number in his row.
    void dealTo(const std::vector<int>& order, const std::vector<std::size_t>& places);
    void landed(int player, int round) override;
    void playTurnSound() override;

    BettingTable& table;

private:
    std::vector<std::size_t> landing; // which card of a row comes with each round of the deal
    base::Timer gathering{std::chrono::milliseconds(500), base::Call<>(this, [this] { moveCoinInBoard(); }),
                          1};
};

} // namespace betting
