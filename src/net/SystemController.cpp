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
    // Many may have come in one message: what goes wrong with one must not take the others with it.
    try {
        found->second->handleResponse(message, *this, client);
    } catch (const std::exception& failure) {
        client.trace(failure.what());
    }
}

void SystemController::populateRoomList(Json& rooms) {
    client.getRoomManager().clearRoom();
    for (auto& each : rooms) Room::fromJSON(std::move(each));
}

} // namespace net
