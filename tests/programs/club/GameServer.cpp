#include "club/GameServer.h"
#include "base/Json.h"

namespace club {

bool holds(const Json& found, const Json& wanted) {
    if (!wanted.is_object()) return found == wanted;
    return found.is_object() && std::all_of(wanted.items().begin(), wanted.items().end(), [&](auto& each) {
               return found.contains(each.key()) && holds(found[each.key()], each.value());
           });
}

GameServer::GameServer(Json script) : script(std::move(script)) {}

GameServer::~GameServer() { cut(); }

// The last one who has called counts.
void GameServer::welcome(std::shared_ptr<Line> caller) {
    cut();
    line = std::move(caller);
    line->onMessage = [this](Message message) { take(std::move(message)); };
    line->onEnd = [this] { line = nullptr; };
    goOn();
}

void GameServer::cut() {
    if (auto ended = std::exchange(line, nullptr)) ended->cut();
}

void GameServer::take(Message message) {
    received.push_back(message);
    if (onMessage) return onMessage(message);
    const Json& wanted = isDone() ? Json() : base::member(script[place], "expect");
    bool fits = wanted.is_array() && wanted[0] == message.controllerId && wanted[1] == message.requestId &&
                holds(message.content, wanted[2]);
    if (!fits) {
        if (failure_.empty())
            failure_ = base::stringify(message.content) + " instead of " + base::stringify(wanted);
        return;
    }
    ++place;
    goOn();
}

void GameServer::goOn() {
    while (line && !pause.isRunning() && !isDone() && !script[place].contains("expect")) {
        const Json& step = script[place++];
        if (step.contains("cut")) {
            cut();
        } else if (step.contains("wait")) {
            pause.restart(std::chrono::milliseconds(step["wait"].get<int>()));
        } else {
            const Json& sent = step["send"];
            send({sent[0], sent[1], sent[2]});
        }
    }
}

} // namespace club
