#pragma once
#include "games/doors/Ending.h"
#include "games/doors/Pages.h"
#include "net/User.h"
#include "session/Global.h"
#include "stage/Motion.h"
#include "table/Match.h"
#include <set>

namespace doors {

using net::Id;
class BetPlace;
class DoorTable;

// Plays the matches of a board with doors, one after the other: what the server says becomes chips that fly
// and coins that are paid, and a tap on a door becomes a bet. The server decides everything. A game derives
// its match from this, and names what each message does, see table::Match.
//
// The end of a match is told in pieces: how it has fallen, what that means for everybody, and what the player
// owns now. They come in any order, and some late. How it has fallen shows first, and nothing tells it
// before; the rest follows as soon as it is known.
class DoorMatch : public table::Match {
public:
    // From so many coins on a bet sounds like a heap.
    DoorMatch(DoorTable& table, double heap) : table(table), heap(heap) {}

    // Also for somebody who comes back. It takes the place of what he sees.
    void processGameDataForViewer(const Json& data) override;
    void judge(const std::string& moreInfo); // what the end means for everybody, see Ending
    void followCoins();                      // the player has more of them, or less
    virtual void clearUI();                  // nothing lies on the doors, and nothing goes on
    void forget() { played = {}; }
    const History& history() const { return played; }

protected:
    static void send(Json body);
    bool isMe(Id user) const { return user == global.MyInfo().userId(); }
    static Id idOf(const Json& data, const char* key);

    // --- Bets.
    struct Stake {
        Id user;
        int door;
        double coins;
    };
    std::optional<Stake> readStake(const Json& data); // nothing when it is for no door of the table
    virtual BetPlace* placeOf(int door);              // of a bet that the server has taken
    void fly(const Stake& stake);
    void lay(const Stake& stake); // it has been there for a while

    // --- The end of a match.
    virtual void take(const Ending& ending) = 0;
    virtual std::set<int> winners() const = 0; // doors with coins to pay
    // The house takes what is lost, pays, and the winners collect; all times are from the start.
    struct Pace {
        base::Time pays, collects, shows; // what the player has won or lost
        base::Time alone;                 // the same, when nobody has won
        const char* sound = nullptr;      // of each heap
    };
    void pay(const Pace& pace);
    virtual void showWin();
    // What comes next by itself, in place of what was to come.
    void go(Ref<stage::Motion> steps);
    void end(Ref<stage::Motion> steps); // the same, from how it has fallen to what the player has won
    bool isGoing() const { return course && course->isPlaying(); }
    void stop();
    // What gives away how a match ends may come a moment before that itself.
    static constexpr base::Time moment = std::chrono::seconds(1);
    enum Phase { running, ending, over } phase = running; // as the player sees it
    bool isJudged = false;

    DoorTable& table;
    session::Global& global = session::Global::getInstance();
    Id ownerId = 0;     // who deals
    double coinWin = 0; // of the player, once the match has been judged
    History played;

private:
    void showCoins();

    const double heap;
    Ref<stage::Motion> course;
    base::Timer newCoins{moment, this, &DoorMatch::showCoins, 1};
};

} // namespace doors
