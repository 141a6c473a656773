#include "table/Match.h"

namespace table {

void Match::hear(int command, std::function<void(const Json&)> handler) {
    handlers[command] = std::move(handler);
}

void Match::playMove(const Json& message) {
    auto handler = handlers.find(base::integer(message, "cmd", -1));
    if (handler == handlers.end()) return;
    handler->second(message);
    showButtons();
}

} // namespace table
