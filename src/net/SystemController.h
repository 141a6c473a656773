#pragma once
#include "net/Message.h"
#include <map>
#include <memory>

namespace net {

class SystemController;
class VeskClient;

// The ids of the server's system commands.
struct VeskSystemControllerKeys {
    static constexpr int LOGIN = 1;
    static constexpr int JOIN_ROOM = 4;
    static constexpr int CREATE_ROOM = 6;
    static constexpr int SET_ROOM_VARIABLES = 11;
    static constexpr int SET_USER_VARIABLES = 12;
    static constexpr int LEAVE_ROOM = 14;
    static constexpr int SUBSCRIBE_LOBBY = 15;
    static constexpr int SPECTATOR_TO_PLAYER = 17;
    static constexpr int PLAYER_TO_SPECTATOR = 18;
    static constexpr int PUBLIC_MESASAGE = 20; // a public message
    static constexpr int USER_ENTER_ROOM = 41;
    static constexpr int ROOM_COUNT_CHANGE = 42;
    static constexpr int USER_LOST = 43;
    static constexpr int ROOM_LOST = 44;
    static constexpr int USER_EXIT_ROOM = 45;
    static constexpr int ROOM_OWNER_CHANGE = 47;
    static constexpr int LOBBY_UPDATE = 48;
    static constexpr int HAND_SHAKE = 49;
    static constexpr int JOIN_LOBBY = 50;
    static constexpr int UPDATE_ROOM_DATA = 53;
};

// Handles one system command, and may take the message apart: it changes the registry of rooms and users and
// raises the client's events.
class IHandlerResponseMessage {
public:
    virtual ~IHandlerResponseMessage() = default;
    virtual void handleResponse(Message& message, SystemController& controller, VeskClient& client) = 0;
};

// Leads each system command to its handler.
class SystemController {
public:
    explicit SystemController(VeskClient& client);
    void handleMessage(Message& message);
    // Takes the place of all game rooms; lobby rooms stay.
    void populateRoomList(Json& rooms);

private:
    VeskClient& client;
    std::map<int, std::unique_ptr<IHandlerResponseMessage>> handlers;
};

// One of each, by command id.
std::map<int, std::unique_ptr<IHandlerResponseMessage>> makeSystemHandlers();

} // namespace net
