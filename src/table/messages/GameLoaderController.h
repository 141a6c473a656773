#pragma once
#include "table/messages/BoardSearch.h"
#include "table/messages/Handler.h"
#include "table/messages/Requests.h"
#include "table/messages/TablePeople.h"

namespace table {

// Stands between the game server's client and the screens: it logs in when a line opens, follows rooms, hands
// each extension message to its handler, keeps the line alive, and decides what a player sees when it breaks.
class GameLoaderController : public Requests {
public:
    explicit GameLoaderController(IHost& host);

    // The offline table has been built; the player deals.
    void onJoinRoomLocal(Room* room);
    void setDealerLocal();
    // Back to the menu from wherever the player is; it shows the message, if any. Ends the line and all
    // tries.
    void leaveForMenu(const std::string& message = "");

    // To another of the game's groups, whose lobby has that number, perhaps on another server.
    void changeGroup(const std::string& group, Id lobby, const std::string& server);
    // The group that the player wanted can't be entered: asks for his own again.
    void returnToGroup();
    // Something has taken his line, but nobody there answers his sign-in, nor has he a group to go back to.
    bool isUnanswered() const {
        return client.isConnected(global.socketKey) && !isSignedIn && serverBefore.empty();
    }
    BoardSearch search{*this};
    // Before he asks for a table: a late deal of his last one would keep him from dealing there.
    void forgetNews() { early.clear(); }
    // From the lobby he asks for a table. Whoever asked for the lobby after that would lose it again.
    void expectTable();
    // None will come. If he asked before the boards had come, he still needs those.
    void onNoTable();

    // Whether the player's own table is locked.
    void showLock(bool isLocked);

    TablePeople people{host, *this};
    // The player is out of his table: if he isn't somewhere else soon, he asks for the lobby.
    void loseTable();
    // He only watches from now on. True where his table has been laid anew for that.
    bool comesBackToWatch(Room* room);

private:
    using Event = net::VeskServerEvent;

    // --- The line.
    void login();
    void connected();
    void onConnect(Event& event);
    void onReconnect(Event& event);
    void askForLobby();
    void needNoBoards();
    void onLoginOK();
    void onLoginFailed();
    void onSignedInAnew();
    void onCloseConnect();
    void onCompleteDelayToShowMessageDisconnect();
    void processPing();

    bool isSignedIn = false;   // the server has answered the latest sign-in
    std::string triedPassword; // with that
    enum class Renewal { none, underWay, over } renewal = Renewal::none; // of a password that was refused
    bool isSessionLost = false; // until it is known where the new one begins
    bool pingsInLobby = false;  // his line broke there: some balancers cut one that rests
    base::Timer pingTimer{std::chrono::seconds(5), this, &GameLoaderController::sendPing};
    // He asks after one round, and has waited for an answer in the last one.
    base::Timer timerToAskForLobby{std::chrono::seconds(1), this, &GameLoaderController::askForLobby, 5};
    bool areBoardsDue = false; // he has asked for a table instead
    base::Timer timerDelayToShowMessageDisconnect{
        std::chrono::seconds(1), this, &GameLoaderController::onCompleteDelayToShowMessageDisconnect, 1};

    // --- Groups.
    void changeServer(const std::string& key);

    std::string serverBefore; // the own group's, while another group is being entered
    std::string groupThere;   // which one that is, on another server
    Id lobbyThere = 0;        // and its number

    // --- Rooms.
    void onJoinRoom(Event& event);
    void onJoinFailed();
    bool comeToTable(Room* room);
    bool clearOldMatch(const Room* room);
    bool onlyWatches() const;
    void onUpdateRoomData(Event& event);
    void takeTable(Room* room);
    void showMatchId(Room* room);
    void onCreateRoom(Event& event);
    void onRemoveRoom(Event& event);
    void onSubscribeLobby();
    void leaveClosedTable();

    Id shownTable = 0;        // the last one that he came to
    bool isMatchOld = false;  // the line was away, and nobody has said since how the match there stands
    bool areSeatsOld = false; // nor who sits there
    base::Timer timerToLeaveTable{std::chrono::seconds(3), this, &GameLoaderController::leaveClosedTable, 1};

    // --- Variables.
    void onSetRoomVariables(Event& event);
    void completeSetup();
    void onSetUserVariables(Event& event);

    // --- Extension messages.
    void onReceiveExtensionData(Event& event);
    bool isEarly(const std::string& code) const;

    const Handlers handlers{host, *this};
    std::vector<net::RequestCommand> early; // news of a table to which he hasn't come yet
    std::optional<Json> matchBeforeSeats;   // how it stands, told before who sits there
};

} // namespace table
