#include "net/VeskClient.h"
#include "base/Json.h"
#include "net/SystemController.h"
#include "net/VeskServerSocket.h"
#include "net/ZVoroExtension.h"
#include <stdexcept>

namespace net {

namespace {
VeskClient* theClient = nullptr;
}

bool VeskClient::isConnectLocal = false;

VeskClient::VeskClient() {
    if (theClient) {
        throw std::logic_error("VeskClient is a singleton class. Just can be instantiated once.");
    }
    theClient = this;
    system = std::make_unique<SystemController>(*this);
    on(VeskServerEvent::RECEIVE_SERVER_DATA, this, &VeskClient::route);
}

VeskClient::~VeskClient() {
    me = nullptr;
    rooms.clearAll();
    theClient = nullptr;
}

VeskClient& VeskClient::getInstance() {
    assert(theClient);
    return *theClient;
}

VeskServerSocket* VeskClient::socket(const std::string& key) const {
    auto found = listSockets.find(key);
    return found == listSockets.end() ? nullptr : found->second.get();
}

// A socket may be let go of in the middle of what it tells, so it goes when that has ended.
void VeskClient::retire(const std::string& key) {
    auto found = listSockets.find(key);
    if (found == listSockets.end()) return;
    retired.push_back(std::move(found->second));
    listSockets.erase(found);
    retired.back()->end();
    base::Loop::current().after(Time(0), this, [this] { retired.clear(); });
}

void VeskClient::connectSocket(const std::string& key, Time delay, int repeats, Time timeout) {
    if (isConnectLocal) return;
    retire(key);
    auto& made = listSockets[key] = std::make_unique<VeskServerSocket>(*this, key, delay, repeats, timeout);
    made->connect();
}

void VeskClient::closeSocket(const std::string& key) {
    if (isConnectLocal) return;
    VeskServerSocket* found = socket(key);
    found ? found->disconnect() : trace(key + " don't connect yet.");
}

bool VeskClient::isConnected(const std::string& key) const {
    VeskServerSocket* found = socket(key);
    return !isConnectLocal && found && found->isConnected();
}

void VeskClient::stopReconnect(const std::string& key, bool byClient) {
    VeskServerSocket* found = socket(key);
    if (!isConnectLocal && found) found->stopReconnect(byClient);
}

void VeskClient::disconnectToReconnect(const std::string& key, Time delay) {
    VeskServerSocket* found = socket(key);
    if (!isConnectLocal && found) found->disconnectToReconnect(delay);
}

void VeskClient::destroy(const std::string& key) {
    if (!isConnectLocal) retire(key);
}

void VeskClient::updateSessionToken(const std::string& token, const std::string& key) {
    if (VeskServerSocket* found = socket(key)) found->updateSessionToken(token);
}

bool VeskClient::takeOffer(const std::string& key) {
    VeskServerSocket* found = socket(key);
    return found && found->takeOffer();
}

std::optional<Time> VeskClient::getReconnectTimeCountDown(const std::string& key) const {
    VeskServerSocket* found = socket(key);
    return found ? found->getReconnectTimeCountDown() : std::nullopt;
}

void VeskClient::sendMessage(const Message& message, const std::string& key) {
    if (isConnectLocal) return;
    const std::string& named = key.empty() ? defaultSocket : key;
    if (named.empty()) {
        trace("Socket IP is empty. Please set default socket IP or pass socket IP in the parameter.");
    } else if (VeskServerSocket* found = socket(named)) {
        found->sendMessage(message);
    } else {
        trace(named + " don't connect yet.");
    }
}

void VeskClient::sendRequest(const RequestCommand& request, const std::string& key) {
    sendMessage({1, 0, {{"c", request.command}, {"p", request.content}}}, key);
}

void VeskClient::sendRequestLocal(User* user, const RequestCommand& request) {
    ZVoroExtension::getInstance().handleClientRequest(user, request);
}

void VeskClient::sendSystem(int command, const Json& body, const std::string& key) {
    sendMessage({0, command, body}, key);
}

void VeskClient::login(const std::string& userName, const std::string& password, const std::string& zone,
                       const Json& loginData, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::LOGIN,
               {{"un", userName}, {"pw", password}, {"zn", zone}, {"ld", loginData}}, key);
}

void VeskClient::createRoom(const std::string& name, int maxUser, const std::string& password,
                            int maxSpectator, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::CREATE_ROOM,
               {{"mu", maxUser}, {"ms", maxSpectator}, {"p", password}, {"n", name}}, key);
}

void VeskClient::joinRoom(Id room, const std::string& password, bool asSpectator, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::JOIN_ROOM, {{"i", room}, {"p", password}, {"sp", asSpectator}}, key);
}

void VeskClient::joinGroup(const std::string& group, const std::string& key) {
    if (isConnectLocal) return;
    std::string wanted = group; // it may be the very text that the reset empties
    resetGroupInfo();
    askForLobby(wanted, key);
}

void VeskClient::askForLobby(const std::string& group, const std::string& key) {
    Json body = Json::object();
    if (!group.empty()) body["gr"] = group;
    sendSystem(VeskSystemControllerKeys::JOIN_LOBBY, body, key);
}

void VeskClient::leaveRoom(Id room, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::LEAVE_ROOM, {{"r", room}}, key);
}

void VeskClient::playerToSpectator(Id user, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::PLAYER_TO_SPECTATOR, {{"id", user}}, key);
}

void VeskClient::spectatorToPlayer(Id user, int seat, const std::string& key) {
    sendSystem(VeskSystemControllerKeys::SPECTATOR_TO_PLAYER, {{"id", user}, {"p", seat}}, key);
}

void VeskClient::enter(const Room* room) {
    enteredRoom = room->getId();
    if (!room->IsGame()) lobbyRoomId = room->getId();
    currentGroup = room->getGroupId();
}

// A board that he has only opened counts as his room before he has come to it.
Ref<Room> VeskClient::ownTable() const {
    Ref<Room> room = rooms.getRoomById(enteredRoom);
    return room && room->IsGame() && me && me->getJoinedRoom() == room ? room : nullptr;
}

Ref<Room> VeskClient::initRoomDataInLocal(Json data) {
    rooms.clearAll();
    Ref<Room> room = Room::withUsers(data);
    if (room) enter(room);
    return room;
}

void VeskClient::receive(Message message, const std::string& key) {
    std::string before = std::exchange(receiving, key);
    // One message that goes wrong must not take the next ones with it.
    try {
        tell(VeskServerEvent::RECEIVE_SERVER_DATA, {.message = &message});
    } catch (const std::exception& failure) {
        trace(failure.what());
    }
    receiving = before;
}

void VeskClient::route(VeskServerEvent& event) {
    Message& message = *event.data.message;
    if (message.controllerId == 0) {
        system->handleMessage(message);
    } else if (message.controllerId == 1) {
        auto parameters = message.content.find("p");
        RequestCommand command{base::text(message.content, "c")};
        if (parameters != message.content.end()) command.content = std::move(*parameters);
        tell(VeskServerEvent::RECEIVE_EXTENSION_DATA, {.command = &command});
    } else {
        trace("==> There is no class with controllerId = " + std::to_string(message.controllerId));
    }
}

} // namespace net
