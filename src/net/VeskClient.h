#pragma once
#include "base/Timer.h"
#include "net/RoomManager.h"
#include "net/VeskServerEvent.h"

namespace net {

using base::Time;
using namespace std::chrono_literals;

class SystemController;
class VeskServerSocket;

// The one object through which the program talks to game servers: it owns a socket for each server, known by
// its key "host:port", keeps the registry of rooms and users, and raises every outcome as a VeskServerEvent.
// Offline (`isConnectLocal`) nothing goes to a network. All sending uses `defaultSocket` when no key is
// named.
class VeskClient : public base::EventSource {
public:
    static bool isConnectLocal;

    // A second one is refused with std::logic_error.
    VeskClient();
    ~VeskClient() override;
    static VeskClient& getInstance();

    std::string defaultSocket;
    std::string currentGroup; // of the room joined last
    Id lobbyRoomId = -1;      // the room joined last that is no table

    // Connects, and keeps trying: `repeats` times, `delay` apart, also after each loss of the line. Ends
    // whatever went on under that key.
    void connectSocket(const std::string& key, Time delay = 3s, int repeats = 5, Time timeout = 20s);
    void closeSocket(const std::string& key);
    bool isConnected(const std::string& key) const;
    void stopReconnect(const std::string& key, bool byClient = false);
    // Drops the line and starts the reconnect series after the delay.
    void disconnectToReconnect(const std::string& key, Time delay = 5s);
    void destroy(const std::string& key);
    void updateSessionToken(const std::string& token, const std::string& key);
    // Whether an answer from there tells what became of the session that was offered. Only the first one
    // does.
    bool takeOffer(const std::string& key);
    // How long it will go on trying: less than 0 when it has given up, nothing when it isn't trying.
    std::optional<Time> getReconnectTimeCountDown(const std::string& key) const;

    void sendMessage(const Message& message, const std::string& key = "");
    void sendRequest(const RequestCommand& request, const std::string& key = "");
    void sendRequestLocal(User* user, const RequestCommand& request);

    void login(const std::string& userName, const std::string& password, const std::string& zone,
               const Json& loginData, const std::string& key = "");
    void createRoom(const std::string& name, int maxUser, const std::string& password, int maxSpectator,
                    const std::string& key = "");
    void joinRoom(Id room, const std::string& password, bool asSpectator = false,
                  const std::string& key = "");
    void joinGroup(const std::string& group = "", const std::string& key = "");
    void joinLobby(const std::string& key = "") { joinGroup(currentGroup, key); }
    // He is there already: its boards stay known, in case that the server doesn't list them again.
    void refreshLobby() { askForLobby(currentGroup, ""); }
    void leaveRoom(Id room, const std::string& key = "");
    void playerToSpectator(Id user, const std::string& key = "");
    void spectatorToPlayer(Id user, int seat, const std::string& key = "");

    RoomManager& getRoomManager() { return rooms; }
    void resetGroupInfo() { rooms.clearAll(); }
    // The logged-in player; null before the first login.
    User* getME() const { return me; }
    void setME(User* user) { me = user; }
    // Fills the registry with the one room of offline play: {"r": room, "ul": users}.
    Ref<Room> initRoomDataInLocal(Json data);

    // Handles a message completely, as if it had come through the socket of that key.
    void receive(Message message, const std::string& key = "");
    const std::string& receivingSocket() const { return receiving; }
    // The player stands in this room from now on.
    void enter(const Room* room);
    // The table at which he is; null while he is in a lobby, or on his way.
    Ref<Room> ownTable() const;
    void tell(std::string_view type, VeskServerEvent::Data data = {}) {
        raise(VeskServerEvent(type, std::move(data)));
    }
    // For whoever looks after the program; never a password or a token.
    void trace(const std::string& text) { tell(VeskServerEvent::TRACE, {.text = text}); }

private:
    VeskServerSocket* socket(const std::string& key) const;
    void retire(const std::string& key);
    void askForLobby(const std::string& group, const std::string& key);
    void sendSystem(int command, const Json& body, const std::string& key);
    void route(VeskServerEvent& event);

    RoomManager rooms;
    Ref<User> me;
    Id enteredRoom = -1;
    std::map<std::string, std::unique_ptr<VeskServerSocket>> listSockets;
    std::vector<std::unique_ptr<VeskServerSocket>> retired; // may still be in the middle of a call
    std::string receiving;
    std::unique_ptr<SystemController> system;
};

} // namespace net
