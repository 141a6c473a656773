#include "table/Match.h"
#include <nlohmann/json.hpp>

namespace table {

void Match::hear(int command, std::function<void(const Json&)> handler) {
    handlers[command] = std::move(handler);
}

void Match::playMove(const Json& message) {
    // Many servers leave out what is 0.
    auto& command = base::member(message, "cmd");
    bool isLeftOut = command.is_null() && !message.empty();
    auto handler = handlers.find(isLeftOut ? 0 : base::integer(command, -1));
    if (handler == handlers.end()) return;
    handler->second(message);
    showButtons();
}

} // namespace table
