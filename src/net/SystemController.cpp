#include "net/SystemController.h"
#include "net/VeskClient.h"

namespace net {

SystemController::SystemController(VeskClient& client) : client(client), handlers(makeSystemHandlers()) {}

void SystemController::handleMessage(Message& message) {
    auto found = handlers.find(message.requestId);
    if (found == handlers.end()) {
        client.trace("==> There is no class with requestId = " + std::to_string(message.requestId));
        return;
    }
    found->second->handleResponse(message, *this, client);
}

void SystemController::populateRoomList(Json& rooms) {
    client.getRoomManager().clearRoom();
    for (auto& each : rooms) Room::fromJSON(std::move(each));
}

} // namespace net
