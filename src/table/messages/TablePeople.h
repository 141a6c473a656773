#pragma once
#include "net/VeskServerEvent.h"
#include "table/Screens.h"

namespace table {

class GameLoaderController;

// The people at the player's table: who sits there, who deals, and whose it is. A club takes the seat back
// from whoever can't pay for the next match as soon as one is over: the player still sees himself there until
// he has seen what he has won or lost.
class TablePeople : public base::Tied {
public:
    TablePeople(IHost& host, GameLoaderController& controller);

    // News of a table that the player has just left, or of a board that is only listed, don't change his own.
    bool isMyTable(const Room* room) const;
    void changeOwner(std::optional<Id> before, Id owner);

    // --- His own seat.
    // At the club, whatever he still sees.
    bool hasSeat() const { return global.MyInfo().isPlayer() && !isSeatLost; }
    // The server has told anew whether he has one.
    void hearOfSeat();
    // One that is gone already goes on the screen too.
    void leaveLostSeat();
    void forgetSeat();   // he is in a lobby
    void awaitResult();  // the match is over
    void forgetResult(); // he won't see it any more

private:
    using Event = net::VeskServerEvent;

    void onEnterRoom(Event& event);
    void onExitRoom(Event& event);
    void onUserLost(Event& event);
    void leaveTable(Room* room, net::User* user);
    void onViewerBecomePlayer(Event& event);
    void sitDown(net::User* user);
    void onPlayerBecomeViewer(Event& event);
    void leaveSeat(Room* room, Id user, int seat);

    void followSeat(double means);
    void onResultShows();
    void onResultSeen();
    void onNextMatch();

    void takeDeal(Id user);
    void leaveDeal(Id user);
    void onRoomChangeOwner(Event& event);
    void askAsOwner(const Room* room);

    IHost& host;
    GameLoaderController& controller;
    Global& global = Global::getInstance();
    int mySeat = -1;         // as he knows it
    bool isSeatLost = false; // he still sees himself there, and the result
    // From the end of a match until he has seen what he has won or lost.
    base::Timer result{{}, this, &TablePeople::onResultSeen, 1};
};

} // namespace table
