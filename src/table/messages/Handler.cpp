#include "table/messages/Handler.h"

namespace table {

Handlers::Handlers(IHost& host, GameLoaderController& controller) : host(host), controller(controller) {
    addLobbyHandlers();
    addMatchHandlers();
    addChatHandlers();
    addPeopleHandlers();
    addItemHandlers();
    addNoticeHandlers();
}

void Handlers::handle(const std::string& code, const Json& content) const {
    if (auto found = handlers.find(code); found != handlers.end()) found->second->handleMessage(content);
}

} // namespace table
