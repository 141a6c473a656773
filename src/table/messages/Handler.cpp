#include "table/messages/Handler.h"
#include "ui/Format.h"

namespace table {

std::string Handler::filled(const char* key, const std::vector<std::string>& values) const {
    return ui::StringUtils::formatString(global.configured(key), values);
}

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
