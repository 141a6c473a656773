#pragma once
#include "games/cards/CardMatch.h"
#include "games/cards/Hand.h"
#include "games/cards/OpenHands.h"
#include "games/cards/ThrownPile.h"
#include "games/cards/rules/SheddingBoard.h"

namespace cards {

// A match of a game in which everybody wants to be rid of his cards: plays that beat each other, passes,
// rounds, cuts, and people who leave. A game adds its rules, as a SheddingBoard, and what else can happen.
class SheddingMatch : public CardMatch {
public:
    // What lies on the table of such a game.
    struct Cloth {
        Hand& hand;
        ThrownPile& pile;
        OpenHands& openHands;
    };
    SheddingMatch(CardTable& table, std::unique_ptr<SheddingBoard> board, Cloth cloth, int handSize);

    void processGameDataForViewer(const Json& data) override;
    void clearUI() override;
    void userExit(Id user) override;
    void breakOff() override;

    void Play_btn_Click();
    void Pass_btn_Click();

protected:
    // --- What the server says.
    virtual void ReceiveDealCard(const Json& message);
    virtual void ReceiveDownCard(const Json& message);
    virtual void ReceivePassPlay(const Json& message);
    virtual void ReceiveUserLeave(const Json& message);
    virtual void ReceiveRemainCard(const Json& message);
    virtual void ReceiveEndRound(const Json& message);
    virtual void ReceiveNextPlayer(const Json& message);

    // --- What a game adds.
    // A play, before its cards fly: currentCards are still those that it beats.
    virtual void played(SheddingPlayer& /*player*/, const Cards& /*cards*/) {}
    virtual void passed(SheddingPlayer& /*player*/) {}
    // From left to right, as they lie on the table.
    virtual Cards asShown(Cards cards) const { return cards; }
    // The player can't play these.
    virtual void refuse(const Cards& cards) = 0;
    virtual std::string textOfRefusal() const = 0; // where the server gives no reason
    virtual void showNotInRound(int playerNo, bool isOut);
    virtual void endRound();
    virtual void openHand(int playerNo, Cards cards);
    virtual Cards cardsToRaise(int /*playerNo*/, const Cards& /*cards*/) { return {}; } // of an open hand

    // --- CardMatch.
    void landed(int round) override { hand.showCardByIndex(round); }
    void dealt() override;

    // Null for a number that nobody has in this match.
    SheddingPlayer* userOf(const Json& message, const char* key = "pn");
    SheddingPlayer* me() { return board.getUserByPlayerNo(MPlayerNo()); }
    bool isInPlay(); // he holds cards, and somebody has the turn
    bool isMyTurn();
    // A turn of which so many ms are left, unless the club doesn't say it.
    void resumeTurn(int playerNo, const Json& timeLeft);
    // What a message tells of the round to whoever has the turn.
    void takeRound(SheddingPlayer& user, const Json& message);
    void layDown(const Cards& cards, int playerNo);
    void takeStartTime(const Json& match);
    void openAllHands(); // the match is decided, and everybody sees what the others held

    SheddingBoard& board = static_cast<SheddingBoard&>(players);
    Hand& hand;
    ThrownPile& pile;
    OpenHands& openHands;
    std::vector<Cards> remaining; // what everybody held at the end, by their numbers

private:
    void giveTurn(SheddingPlayer& user, const Json& message);
    bool isRefused(const Json& message); // a move of the player, by what answers it
    void endTurn(int playerNo);          // he has made a move
    void forgetPasses();                 // a new round

    const int handSize;
    base::Timer timerToClearTable;
};

} // namespace cards
