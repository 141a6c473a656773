#pragma once
#include "table/messages/Handler.h"
#include "table/messages/Requests.h"

namespace table {

// Stands between the game server's client and the screens: it logs in when a line opens, follows rooms and
// users, hands each extension message to its handler, keeps the line alive, and decides what a player sees
// when it breaks.
class GameLoaderController : public Requests {
public:
    explicit GameLoaderController(IHost& host);

    // The handlers, by the code of their message.
    void initClasses();
    // The offline table has been built; the player deals.
    void onJoinRoomLocal(Room* room);
    void setDealerLocal();
    // Back to the menu from wherever the player is; it shows the message, if any. Ends the line and all
    // tries.
    void leaveForMenu(const std::string& message = "");

private:
    using Event = net::VeskServerEvent;

    void login();
    void connected();
    void onConnect(Event& event);
    void onCloseConnect();
    void onCompleteDelayToShowMessageDisconnect();
    void onReconnect(Event& event);
    void onLoginOK();
    void onLoginFailed();

    void onJoinRoom(Event& event);
    void onUpdateRoomData(Event& event);
    void takeTable(Room* room);
    void showMatchId(Room* room);
    void onCreateRoom(Event& event);
    void onRemoveRoom(Event& event);
    void onSubscribeLobby();
    bool isMyTable(const Room* room) const;
    void onEnterRoom(Event& event);
    void onExitRoom(Event& event);
    void onUserLost(Event& event);
    void leaveTable(Room* room, net::User* user);
    void onViewerBecomePlayer(Event& event);
    void onPlayerBecomeViewer(Event& event);
    void askAsOwner(const Room* room);
    void onRoomChangeOwner(Event& event);
    void onSetRoomVariables(Event& event);
    void onSetUserVariables(Event& event);
    void onReceiveExtensionData(Event& event);

    void processPing();

    bool isSignedIn = false;          // the server has answered the latest sign-in
    std::optional<Handlers> handlers; // from the first login on
    base::Timer pingTimer{std::chrono::seconds(5), this, &GameLoaderController::sendPing};
    base::Timer timerDelayToShowMessageDisconnect{
        std::chrono::seconds(1), this, &GameLoaderController::onCompleteDelayToShowMessageDisconnect, 1};
};

} // namespace table
