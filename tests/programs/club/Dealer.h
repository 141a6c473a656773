#pragma once
#include "base/Timer.h"
#include "net/Message.h"

namespace club {

using net::Json;
class CardClub;
struct Person;

// What a card game adds to the club: it deals, judges and settles at one table, match after match, and plays
// the bots. It knows the players of a match by their numbers, from 1 on in the order of their seats, and is
// asked nothing else: who is a guest or a bot, who has left or looks on, whose line is cut, when a match
// begins and what it is played for, all that is up to the table (see CardClub.h for what that offers). Cards
// are shuffled by the loop's random numbers, so that a seed deals them again. PlainClub.cpp has a small one.
//
//     {.id = 40, .fewest = 4, .makeTable = CardClub::with<TienLenDealer>()}   in Games.cpp opens the hall.
class Dealer : public base::Tied {
public:
    explicit Dealer(CardClub& table) : table(table) {}
    virtual ~Dealer() = default;

    // Begins a match of table.count() players: tells them, and asks the first one.
    virtual void deal() = 0;
    // By what moves name this match, as its deal has told.
    virtual std::string startTime() const;
    // Whether a program may have sent this for that player of this match; 0: for somebody who doesn't play.
    virtual bool isMeant(const Person& person, int player, const Json& move) const;
    // A move that a guest has sent under "g". Anything may come: what isn't allowed now is refused or
    // ignored.
    virtual void take(int player, const Json& move) = 0;
    // Moves for a player who was asked: for a bot, and for whoever has left in the middle.
    virtual void playFor(int player) = 0;
    // He was asked, and has let his time run out.
    virtual void timeIsUp(int player) { playFor(player); }
    // The plainest move that is always allowed, where turns go around: it is made for whoever still has his
    // turn after one of the two above, so that no table waits for ever.
    virtual void playPlainly(int /*player*/) {}

    // The running match as that player may see it, as "recodt" brings it; 0: as somebody who looks on.
    virtual Json snapshot(int player) = 0;
    // The same for "gd", which comes to whoever looks on, unless it is null.
    virtual Json viewerSnapshot() { return snapshot(0)["mt"]; }
    // What that player has before him: "cards", whose "turn" it is, and where they bet his "stack", the "pot"
    // and the "stakes" of all who haven't folded.
    virtual Json holding(int /*player*/) { return Json::object(); }
    // What "recodt" brings between two matches, to somebody who may begin the next one or not.
    virtual Json snapshotAtRest(bool mayDeal) { return {{"isp", false}, {"dl", mayDeal}}; }
    // Why the table can't be played with these settings; empty when it can.
    virtual std::string refuse(const Json& /*setup*/) const { return ""; }
    // He has stood up or gone. The club plays on for him; a game may fold his hand instead.
    virtual void playerLeft(int /*player*/) {}

    // --- Around the matches.
    // A guest has taken a seat, and may bring coins to it.
    virtual void satDown(Person&) {}
    // Somebody still has to decide something before a match can begin.
    virtual bool isWaiting() const { return false; }
    // The same as `take`, from somebody at the table who doesn't play in a match now.
    virtual void takeAside(Person&, const Json& /*move*/) {}

protected:
    CardClub& table;
};

} // namespace club
