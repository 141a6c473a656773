#pragma once
#include "base/Timer.h"
#include "games/cards/CompoChiaBai.h"
#include "games/cards/Seats.h"
#include "games/cards/rules/Cards.h"
#include "games/cards/rules/MatchPlayers.h"
#include "session/Events.h"
#include "table/Match.h"
#include "table/ResultLine.h"

namespace cards {

using net::Id, net::Json;
class CardTable;

// Plays a match on a card table: what the server says becomes cards that fly, clocks that run and buttons
// that show, and a press on a button becomes a move. The server decides everything. A game derives its match
// from this, and names what each message does, see table::Match.
//
// What is known of the match stands in the game's own board, on MatchPlayers; what can be seen and pressed
// follows from that, in showButtons().
class CardMatch : public table::Match {
public:
    CardMatch(CardTable& table, std::unique_ptr<AnyPlayers> board);

    // After a reconnect: everything anew, with or without a match.
    void comeBack(const Json& data);
    // See IGame.
    virtual std::string updateInterfaceWhenEndMatchAndGetResultString(const Json& resultData,
                                                                      const std::string& moreInfo) = 0;
    // An empty table, with everybody still on his seat.
    virtual void clearUI();
    virtual void userExit(Id user); // he has left his seat
    // The match is over, or the server couldn't settle it: its cards lie until the next one, but nobody has a
    // turn any more.
    virtual void breakOff();

    // A server may refuse a move by an error like any other, or pass it over without a word. But it answers
    // in the order in which it is asked: so it is asked something that it always answers. If it has done so,
    // and not said what became of the move, nothing has.
    void askWhatBecameOfMove();
    virtual void onError(); // which may be about something else
    void onAnswer();

    void showButtons() override = 0;

    int MPlayerNo();       // the player's own number in the match; 0: he watches
    int numberOf(Id user); // 0: he isn't in the match
    // With his number, so long as he takes part; otherwise he is dimmed.
    void showNumber(table::CompoUserInfoPlay& panel);
    void showNumbers();

protected:
    using Panel = table::CompoUserInfoPlay;

    // --- The deal.
    // The message that deals. One that brings no cards to somebody who plays in it changes nothing.
    template <class Game> void hearDeal(int command, void (Game::*handler)(const Json&)) {
        hear(command, [this, handler](const Json& message) {
            takeSeat(message);
            int number = numberIn(message);
            if (number == 0 || !cardsFor(number, message).empty())
                (static_cast<Game*>(this)->*handler)(message);
        });
    }
    // Whoever has cards sits there, even if the server says so a moment later. False when he did already, or
    // somebody else does.
    bool takeSeat(const MatchPlayer& mine);
    // What it brings to the player himself, as that number.
    virtual Cards cardsFor(int number, const Json& deal) const;
    // A new match on a clean table, with the players of these records.
    void start(const Json& records);
    // So many cards for everybody, beginning with that player. `mine` says where the player's own land.
    void deal(int first, int rounds, const CompoChiaBai::Seat& mine);
    void stopDeal();
    void startDeal(const std::vector<CompoChiaBai::Seat>& seats, int rounds);
    virtual void landed(int /*round*/) {} // a card of his own
    virtual void landed(int playerNo, int round) {
        if (playerNo == MPlayerNo()) landed(round);
    }
    virtual void dealt() = 0; // the last card has landed, or that should have happened long ago
    bool isDealing = false;

    // --- After a reconnect.
    virtual void processGameDataForReconnect(const Json& data);
    virtual void resume(const Json& /*match*/) {} // the player's part in the running match
    // The players of a running match, and who of them has gone.
    void takePlayers(const Json& records);

    // --- Turns.
    // Without seconds it has just begun, and lasts as long as the table plays for.
    void enableTimer(int playerNo, std::optional<int> seconds = {});
    // Of that turn, if it is known: after a cut line it may go on, and not every club says for how long.
    std::optional<int> secondsLeft() const;
    // What is read after a cut line, or after the program was put aside, has begun nobody knows when: unless
    // the club tells them, a turn shows no seconds.
    bool isReadLate() const;
    void hideAllClock();
    virtual void playTurnSound() = 0; // it is the player's turn, and the last cards have landed
    virtual void onTimeOut() {}       // his clock has run out, and no move of his is on its way

    // --- The player's moves.
    // Sends one. Until the server has answered, his buttons are off, and no other goes out.
    void sendMove(const Json& request);
    void awaitAnswer();                      // also without a move, when the server should go on by itself
    bool isWaiting = false;                  // for the answer to a move
    void answered();                         // it has come; a turn that ran out meanwhile is over now
    virtual void refused();                  // that was the answer: he can try something else
    virtual void passedOver() { refused(); } // without a word

    // Null when he has left, whoever sits there now.
    Panel* panelOf(int playerNo);
    // The text of a result. Where nobody has won or lost anything it is empty, but the match is over all the
    // same.
    std::string resultOf(std::vector<table::ResultLine> lines);
    void makeRoomForHand(bool hasHand); // where his panel was
    void send(const Json& body);

    CardTable& table;

private:
    const std::unique_ptr<AnyPlayers> board;

public:
    AnyPlayers& players = *board; // the game's own board

private:
    bool isComingBack = false;
    bool isAsking = false;          // what has become of his move
    bool hasHeardError = false;     // since he made it
    int questions = 0;              // of that kind that haven't been answered
    int numberIn(const Json& deal); // 0: he watches that match
    void takeSeat(const Json& deal);
    void onFinishDealCards(session::DealCardEvent& event);
    void processAfterDealCard();
    void onClock(session::TimeOverEvent& event);
    void giveUpWaiting();
    base::Time turnEnds{0}; // 0: nobody knows

    base::Timer timerToShowAllCard{std::chrono::seconds(5), this, &CardMatch::processAfterDealCard, 1};
    base::Timer turnSound{std::chrono::milliseconds(800), this, &CardMatch::playTurnSound, 1};
    // His time ran out while a move waited for its answer: it may have been made in time.
    base::Timer unanswered{std::chrono::seconds(3), this, &CardMatch::giveUpWaiting, 1};
    base::Timer silence{std::chrono::seconds(3), this, &CardMatch::askWhatBecameOfMove, 1}; // after a move
};

} // namespace cards
