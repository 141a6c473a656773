#pragma once
#include "base/Event.h"
#include "net/Room.h"

namespace net {

struct Message;
struct RequestCommand;

// What an event of the server carries: each type fills what belongs to it.
struct VeskServerData {
    // Of a connection.
    std::string hostName = {};
    int port = 0;
    bool isReconnected = false;
    bool result = false; // RECONNECT: whether the server resumed the session
    // LOGIN_OK.
    std::string zone = {};
    double serverTime = 0;
    // Of rooms and users.
    Ref<Room> room = {};
    Ref<User> user = {};
    Id roomId = 0, userId = 0;
    std::string roomName = {};
    std::vector<Ref<Room>> listRooms = {};
    const Variables* listVariables = nullptr; // all that the room or user has now
    int previousPlayerId = 0;
    std::optional<Id> previousOwnerId = {};
    Id newOwnerId = 0;
    int numberOfUsers = 0, numberOfSpectators = 0;
    // Of messages.
    Message* message = nullptr;
    const RequestCommand* command = nullptr;
    std::string text = {}; // TRACE, PUBLIC_MESSAGE
};

// What the game server's client tells its listeners.
class VeskServerEvent : public base::Event {
public:
    static constexpr std::string_view CONNECTED = "CONNECTED";
    static constexpr std::string_view CONNECTION_CLOSE = "NOT_CONNECTED";
    static constexpr std::string_view CONNECTION_ERROR = "ERROR_IO";
    static constexpr std::string_view SECURITY_ERROR = "ERROR_SECURITY";
    static constexpr std::string_view LOGIN_OK = "LOGIN_OK";
    static constexpr std::string_view LOGIN_FAILED = "LOGIN_FAILED";
    static constexpr std::string_view RECONNECT = "RECONNECT";
    static constexpr std::string_view RECEIVE_SERVER_DATA = "RECEIVE_SERVER_DATA";
    static constexpr std::string_view RECEIVE_EXTENSION_DATA = "RECEIVE_EXTENSION_DATA";
    static constexpr std::string_view JOIN_ROOM = "JOIN_ROOM";
    static constexpr std::string_view JOIN_FAILED = "JOIN_FAILED";
    static constexpr std::string_view CREATE_ROOM = "CREATE_ROOM";
    static constexpr std::string_view USER_ENTER_ROOM = "USER_ENTER_ROOM";
    static constexpr std::string_view USER_EXIT_ROOM = "USER_EXIT_ROOM";
    static constexpr std::string_view USER_LOST = "USER_LOST";
    static constexpr std::string_view SUBSCRIBE_LOBBY = "SUBSCRIBE_LOBBY";
    static constexpr std::string_view ROOM_COUNT_CHANGE = "ROOM_COUNT_CHANGE";
    static constexpr std::string_view ROOM_LOST = "ROOM_LOST";
    static constexpr std::string_view PUBLIC_MESSAGE = "PUBLIC_MESSAGE";
    static constexpr std::string_view SPECTATOR_TO_PLAYER = "SPECTATOR_TO_PLAYER";
    static constexpr std::string_view PLAYER_TO_SPECTATOR = "PLAYER_TO_SPECTATOR";
    static constexpr std::string_view SET_ROOM_VARIABLES = "SET_ROOM_VARIABLES";
    static constexpr std::string_view SET_USER_VARIABLES = "SET_USER_VARIABLES";
    static constexpr std::string_view ROOM_CHANGE_OWNER = "ROOM_CHANGE_OWNER";
    // A room has been described anew, with those in it.
    static constexpr std::string_view UPDATE_ROOM_DATA = "UPDATE_ROOM_DATA";
    static constexpr std::string_view TRACE = "trace";

    using Data = VeskServerData;
    explicit VeskServerEvent(std::string_view type, Data data = {}) : Event(type), data(std::move(data)) {}

    Data data;
};

} // namespace net
