#pragma once
#include "games/betting/BettingTable.h"

namespace betting {

// A match with bets, whatever the hands are. The codes of the messages are each game's own, and so is how a
// raise is chosen.
class BettingMatch : public cards::CardMatch {
public:
    BettingMatch(BettingTable& table, int pots);
    void clearUI() override;
    void userExit(Id user) override;
    void breakOff() override;
    void showButtons() override;
    void ask(const Json& request) { send(request); } // what answers no turn

    // --- The end: the result has come, and shows step by step. Whoever leaves meanwhile hasn't folded.
    void playEnding(std::vector<cards::Ref<stage::Motion>> steps);
    void stopEnding();
    bool isEnding() const { return ending && ending->isPlaying(); }
    // What the player has before him after the match. It shows once his pots have reached him.
    void takeStack(Id user, double coins);
    void showStack(Id user);

    BettingBoard& board = static_cast<BettingBoard&>(players);

protected:
    // An amount in a message; 0 for what can't be one.
    static double coins(const Json& message, const char* key);

    // --- Moves.
    // The message of a move that "pn" has made. Each of them also says who is "np", next, what he may do,
    // "nac", and under its own key what he has to call; or "em", why it is refused.
    template <class Game> void hearMove(int command, void (Game::*handler)(const Json&), const char* toCall) {
        hear(command, [=, this](const Json& message) {
            if (!base::text(message, "em").empty()) return ReceiveErrorMessage(message);
            bool isNew = isNewMove(command, message);
            if (isNew) (static_cast<Game*>(this)->*handler)(message);
            if (isNew || namesSomebodyElse(message)) next(message, toCall);
        });
    }
    // What a player has put in, and the word for it in the game's texts.
    struct Move {
        int player;
        double amount = 0;
        const char* action = "";
    };
    void bet(const Move& move);
    void fold(int player);
    void leave(int player);
    void ReceiveUserTo(const Json& message);            // "rac": a raise
    void ReceiveUserKhongTo(const Json& message);       // a check
    void call(const Json& message, const char* amount); // its key
    void ReceiveUserLeave(const Json& message);         // "pn", "ier"; and who is next
    void next(const Json& message, const char* toCall);
    // Hands the turn on. `toCall` is what that player has to put in to stay.
    void processNextAction(int player, int next, double toCall, std::optional<int> seconds = {});

    // --- The player's own turn: what he is offered. Without coins he is offered nothing.
    bool isMyTurn();
    virtual void offerRaise(double stack) = 0;
    virtual void offerCall(double toCall, double stack) = 0;
    virtual void takeOfferBack() = 0;
    virtual bool isAsked() const = 0; // and hasn't answered yet
    // Otherwise the server goes on by itself, and he is asked only if it doesn't.
    virtual bool isOffered(int /*next*/) const { return true; }
    // His answer, once a turn. The server may tell of a call first, as if he still had to say whether he
    // raises: with `isCall` it goes on by itself then, too.
    void answer(const Json& move, bool isCall = false);
    void refused() override;
    void ReceiveErrorMessage(const Json& message); // "em": why a move is refused
    bool isFacingCall() const { return asked == NextAction::FOLLOW_OR_NOT; }
    double toCall = 0;
    bool hasBegun = false; // somebody has had a turn since the last cards were dealt

    // --- Coins.
    void ReceiveListCoinGroup(const Json& message); // "gdt"
    void ReceiveReturnCoin(const Json& message);    // "pn", "c"
    void ReceiveUserDonTay(const Json& message);    // "uid", "cdt", "crt"
    void moveCoinInBoard(base::Call<> onEnd = {});
    void setCoin(Bettor& player, double coins);
    void gatherSoon() { gathering.restart(); } // everybody sees the last stake first
    void stake(int player, double amount);     // chips fly before him
    virtual Point ownChips(int face) const = 0;
    // Whether a match runs in which these are listed. Some servers also tell who sits there between two.
    bool isUnderWay(const Json& records) const;
    // A running match, when its cards lie: what is in the pots, and who may win which; what lies before each
    // player, and who has folded.
    void restore(const Json& pots);

    // --- Cards.
    void layPlayers();
    void beginRound(); // cards are dealt: nobody has had a turn yet
    // A card for each of these players, in this order, onto the place with that number in his row.
    void dealTo(const std::vector<int>& order, const std::vector<std::size_t>& places);
    void landed(int player, int round) override;
    void landAll(); // also those that are still on their way
    void playTurnSound() override;

    BettingTable& table;

private:
    bool isNewMove(int command, const Json& message);
    bool namesSomebodyElse(const Json& message) const;
    void say(int player, const char* action);
    void offer();
    void takePots(const Json& list);

    cards::Ref<stage::Motion> ending;
    std::vector<std::size_t> landing; // which card of a row comes with each round of the deal
    int asked = NextAction::NO_ACTION;
    bool hasCalled = false;             // and nobody else has had the turn since
    std::pair<int, int> lastMove{0, 0}; // of this round: its message, and whose it was
    base::Timer gathering{std::chrono::milliseconds(500), base::Call<>(this, [this] { moveCoinInBoard(); }),
                          1};
};

} // namespace betting
