#include "net/SystemController.h"
#include "net/VeskClient.h"
#include "net/VeskJson.h"

namespace net {

namespace {

// The list under that key; a message without it has an empty one.
Json& listIn(Json& content, const char* key) {
    Json& found = content[key];
    if (!found.is_array()) found = Json::array();
    return found;
}

// Reads what a message can't do without. One value that is neither a number nor the text of one makes it
// void. Many servers leave out what is 0, as the id of their first room, or the watchers of a board.
class Body {
public:
    Body(Message& message, VeskClient& client) : message(message), client(client) {}

    Id id(const char* key) {
        const Json& value = base::member(message.content, key);
        return value.is_null() ? 0 : need(readId(value));
    }
    // The first element of a list.
    Id firstId(const char* key) { return need(readId(base::element(base::member(message.content, key), 0))); }
    int whole(const char* key) {
        const Json& value = base::member(message.content, key);
        return value.is_null() ? 0 : need(base::readInteger(value));
    }
    // The owner may be missing: he stays who he was then.
    std::optional<Id> owner(const char* key) {
        const Json& value = base::member(message.content, key);
        return value.is_null() ? std::nullopt : std::optional(need(readId(value)));
    }
    Json& list(const char* key) { return listIn(message.content, key); }

    // Ask after reading.
    bool isSound() const {
        if (!sound) client.trace("a system message " + std::to_string(message.requestId) + " without sense");
        return sound;
    }
    // Null also for a message without sense.
    Ref<Room> room(Id id) { return isSound() ? client.getRoomManager().getRoomById(id) : nullptr; }

private:
    template <class T> T need(std::optional<T> value) {
        sound = sound && value.has_value();
        return value.value_or(T());
    }

    Message& message;
    VeskClient& client;
    bool sound = true;
};

// Always comes before the change that the message itself is about.
void applyOwner(VeskClient& client, Room* room, std::optional<Id> owner) {
    if (!owner || room->getOwnerId() == owner) return;
    auto previous = room->getOwnerId();
    room->setOwnerId(*owner);
    client.tell(VeskServerEvent::ROOM_CHANGE_OWNER,
                {.roomId = room->getId(), .previousOwnerId = previous, .newOwnerId = *owner});
}

class HandShakeHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        // One character, then the key. Without it, or where the server knows itself by an address that isn't
        // the players', the reply belongs to the socket that received it.
        std::string named = base::text(message.content, "si"), key = named.empty() ? "" : named.substr(1);
        if (!client.isConnected(key)) key = client.receivingSocket();
        // A session that goes on may keep its token.
        std::string token = base::text(message.content, "st");
        if (!token.empty()) client.updateSessionToken(token, key);
        // An old one is gone unless the server says that it goes on.
        if (client.takeOffer(key))
            client.tell(VeskServerEvent::RECONNECT, {.result = base::flag(message.content, "rs")});
    }
};

class LoginHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        const Json& error = base::member(message.content, "ep");
        auto id = readId(base::member(message.content, "id"));
        if (base::flag(error) || error == "0" || error == "false" || !id)
            return client.tell(VeskServerEvent::LOGIN_FAILED);
        auto user = base::make<User>(*id, base::text(message.content, "un"));
        client.setME(user);
        client.tell(VeskServerEvent::LOGIN_OK, {.zone = base::text(message.content, "zn"),
                                                .serverTime = base::number(message.content, "ste"),
                                                .user = user});
    }
};

class JoinRoomHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        const Json& error = base::member(message.content, "ep");
        Ref<Room> room = error.is_null() ? Room::withUsers(message.content) : nullptr;
        if (!room) { // also where the error is 0, and left out
            client.trace(base::text(error));
            return client.tell(VeskServerEvent::JOIN_FAILED);
        }
        addMe(client, room);
        client.enter(room);
        client.tell(VeskServerEvent::JOIN_ROOM, {.room = room});
    }

    // He is there also where only the others are named. He watches then, until he hears that he sits.
    static void addMe(VeskClient& client, Room* room) {
        Ref<User> me = client.getME();
        if (!me || room->getUserById(me->getId())) return;
        if (Ref<Room> before = me->getJoinedRoom()) before->removeUser(me);
        me->setPlayerId(-1);
        room->addUser(me);
    }
};

class CreateRoomHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        // Of the player's own table it says less than he knows.
        auto id = readId(base::element(base::member(message.content, "r"), 0));
        if (Ref<Room> mine = client.ownTable(); mine && mine->getId() == id) return;
        Ref<Room> room = Room::fromJSON(std::move(message.content["r"]));
        if (!room) return client.trace("a new room without a room");
        User* me = client.getME();
        if (me && room->getOwnerId() == me->getId()) room->addUser(me);
        client.tell(VeskServerEvent::CREATE_ROOM, {.room = room});
    }
};

class SetRoomVariablesHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id id = body.id("r");
        Ref<Room> room = body.room(id);
        if (!room) return;
        room->setVariables(std::move(body.list("vl")));
        client.tell(VeskServerEvent::SET_ROOM_VARIABLES, {.roomId = id, .listVariables = room});
    }
};

class SetUserVariablesHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Ref<User> me = client.getME();
        // Without a room it is the one in which the player is.
        bool hasRoom = !base::member(message.content, "r").is_null();
        Room* mine = me ? me->getJoinedRoom() : nullptr;
        Id userId = body.id("u"), roomId = hasRoom ? body.id("r") : mine ? mine->getId() : -1;
        if (!body.isSound()) return;
        Ref<Room> room = client.getRoomManager().getRoomById(roomId);
        Ref<User> user = room ? room->getUserById(userId) : me && me->getId() == userId ? me : nullptr;
        if (!user) return;
        user->setVariables(std::move(body.list("vl")));
        client.tell(VeskServerEvent::SET_USER_VARIABLES,
                    {.roomId = roomId, .userId = userId, .listVariables = user});
    }
};

class SubscribeLobbyHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController& controller, VeskClient& client) override {
        auto& rooms = client.getRoomManager();
        // A list says nothing of who is there: the player's own board stays as he knows it, and so does the
        // lobby, which it may name as well.
        Ref<Room> mine = client.ownTable(), lobby = rooms.getRoomById(client.lobbyRoomId);
        if (mine) rooms.removeRoomById(mine->getId());
        controller.populateRoomList(listIn(message.content, "rl"));
        if (lobby) rooms.addRoom(lobby);
        client.tell(VeskServerEvent::SUBSCRIBE_LOBBY, {.listRooms = rooms.getRoomList()});
        if (mine) rooms.addRoom(mine);
    }
};

// Somebody sits down, or gives his seat back.
void changeSeat(Message& message, VeskClient& client, const char* userKey, bool sits) {
    Body body(message, client);
    Id userId = body.id(userKey), roomId = body.id("r");
    // Which seat he gives back needn't be said.
    bool isNamed = sits || !base::member(message.content, "p").is_null();
    int seat = isNamed ? body.whole("p") : -1;
    auto owner = body.owner("ron");
    Ref<Room> room = body.room(roomId);
    if (!room) return;
    applyOwner(client, room, owner);
    Ref<User> user = room->getUserById(userId);
    if (!user) return;
    if (!isNamed) seat = user->getPlayerId();
    user->setPlayerId(sits ? seat : -1);
    if (sits) {
        client.tell(VeskServerEvent::SPECTATOR_TO_PLAYER, {.roomId = roomId, .userId = userId});
    } else {
        client.tell(VeskServerEvent::PLAYER_TO_SPECTATOR,
                    {.roomId = roomId, .userId = userId, .previousPlayerId = seat});
    }
}

class SpectatorToPlayerHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        changeSeat(message, client, "u", true);
    }
};

class PlayerToSpectatorHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        // The one command that may name the user under "id".
        changeSeat(message, client, base::member(message.content, "u").is_null() ? "id" : "u", false);
    }
};

class PublicMessageHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id userId = body.id("u"), roomId = body.id("r");
        if (!body.isSound()) return;
        client.tell(VeskServerEvent::PUBLIC_MESSAGE,
                    {.roomId = roomId, .userId = userId, .text = base::text(message.content, "m")});
    }
};

class UserEnterRoomHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id roomId = body.id("r");
        body.firstId("u");
        auto owner = body.owner("ron");
        Ref<Room> room = body.room(roomId);
        if (!room) return;
        if (room->IsGame()) applyOwner(client, room, owner);
        Ref<User> user = User::fromJSONArray(std::move(body.list("u")));
        room->addUser(user);
        client.tell(VeskServerEvent::USER_ENTER_ROOM, {.room = room, .user = user});
    }
};

class RoomCountChangeHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id roomId = body.id("r");
        int users = body.whole("uc"), spectators = body.whole("sc");
        if (!body.isSound()) return;
        if (Ref<Room> room = client.getRoomManager().getRoomById(roomId)) {
            room->userCount = users;
            room->spectatorCount = spectators;
        }
        client.tell(VeskServerEvent::ROOM_COUNT_CHANGE,
                    {.roomId = roomId, .numberOfUsers = users, .numberOfSpectators = spectators});
    }
};

class UserLostHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id userId = body.firstId("u");
        if (!body.isSound()) return;
        if (base::member(message.content, "ljr").is_null())
            return lose(client, client.lobbyRoomId, userId, {});
        Json &rooms = body.list("ljr"), &owners = body.list("lro");
        for (std::size_t i = 0; i < rooms.size(); ++i) {
            auto roomId = readId(rooms[i]);
            if (roomId) lose(client, *roomId, userId, i < owners.size() ? readId(owners[i]) : std::nullopt);
        }
    }

    static void lose(VeskClient& client, Id roomId, Id userId, std::optional<Id> owner) {
        Ref<Room> room = client.getRoomManager().getRoomById(roomId);
        if (!room) return;
        if (room->IsGame()) applyOwner(client, room, owner);
        Ref<User> user = room->getUserById(userId);
        if (!user) return;
        client.tell(VeskServerEvent::USER_LOST, {.user = user});
        room->removeUser(user);
    }
};

class RoomLostHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id roomId = body.id("r");
        Ref<Room> room = body.room(roomId);
        if (!room) return;
        client.getRoomManager().removeRoomById(roomId);
        client.tell(VeskServerEvent::ROOM_LOST, {.roomId = roomId, .roomName = room->getName()});
    }
};

class UserExitRoomHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id userId = body.firstId("u"), roomId = body.id("r");
        auto owner = body.owner("ron");
        Ref<Room> room = body.room(roomId);
        if (!room) return;
        if (room->IsGame()) applyOwner(client, room, owner);
        Ref<User> user = room->getUserById(userId);
        if (!user) return;
        // Its listeners still find him, and his seat, in the room.
        client.tell(VeskServerEvent::USER_EXIT_ROOM, {.room = room, .user = user});
        room->removeUser(user);
    }
};

class RoomOwnerChangeHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        Body body(message, client);
        Id roomId = body.id("r"), owner = body.id("u");
        Ref<Room> room = body.room(roomId);
        if (room) applyOwner(client, room, owner);
    }
};

// Many system messages in one.
class LobbyUpdateHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController& controller, VeskClient&) override {
        for (auto& each : listIn(message.content, "ul")) {
            int command = base::integer(each, "a", -1);
            Message one{0, command, std::move(each)};
            if (one.content.is_object()) controller.handleMessage(one);
        }
    }
};

class UpdateRoomDataHandler : public IHandlerResponseMessage {
    void handleResponse(Message& message, SystemController&, VeskClient& client) override {
        client.trace("UpdateRoomDataHandler: " + VeskJson::stringify(message.content));
        auto id = readId(base::element(base::member(message.content, "r"), 0));
        Ref<Room> before = id ? client.getRoomManager().getRoomById(*id) : nullptr;
        Ref<Room> room = Room::withUsers(message.content);
        if (!room) return;
        auto owner = before ? before->getOwnerId() : room->getOwnerId();
        client.tell(VeskServerEvent::UPDATE_ROOM_DATA, {.room = room, .previousOwnerId = owner});
    }
};

} // namespace

std::map<int, std::unique_ptr<IHandlerResponseMessage>> makeSystemHandlers() {
    using Keys = VeskSystemControllerKeys;
    std::map<int, std::unique_ptr<IHandlerResponseMessage>> all;
    all[Keys::LOGIN] = std::make_unique<LoginHandler>();
    all[Keys::JOIN_ROOM] = std::make_unique<JoinRoomHandler>();
    all[Keys::CREATE_ROOM] = std::make_unique<CreateRoomHandler>();
    all[Keys::SET_ROOM_VARIABLES] = std::make_unique<SetRoomVariablesHandler>();
    all[Keys::SET_USER_VARIABLES] = std::make_unique<SetUserVariablesHandler>();
    all[Keys::SUBSCRIBE_LOBBY] = std::make_unique<SubscribeLobbyHandler>();
    all[Keys::SPECTATOR_TO_PLAYER] = std::make_unique<SpectatorToPlayerHandler>();
    all[Keys::PLAYER_TO_SPECTATOR] = std::make_unique<PlayerToSpectatorHandler>();
    all[Keys::PUBLIC_MESASAGE] = std::make_unique<PublicMessageHandler>();
    all[Keys::USER_ENTER_ROOM] = std::make_unique<UserEnterRoomHandler>();
    all[Keys::ROOM_COUNT_CHANGE] = std::make_unique<RoomCountChangeHandler>();
    all[Keys::USER_LOST] = std::make_unique<UserLostHandler>();
    all[Keys::ROOM_LOST] = std::make_unique<RoomLostHandler>();
    all[Keys::USER_EXIT_ROOM] = std::make_unique<UserExitRoomHandler>();
    all[Keys::ROOM_OWNER_CHANGE] = std::make_unique<RoomOwnerChangeHandler>();
    all[Keys::LOBBY_UPDATE] = std::make_unique<LobbyUpdateHandler>();
    all[Keys::HAND_SHAKE] = std::make_unique<HandShakeHandler>();
    all[Keys::UPDATE_ROOM_DATA] = std::make_unique<UpdateRoomDataHandler>();
    return all;
}

} // namespace net
