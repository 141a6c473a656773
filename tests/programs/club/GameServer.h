#pragma once
#include "base/Timer.h"
#include "club/Line.h"
#include <vector>

namespace club {

// Whether `found` has all that `wanted` names; lists have to be equal.
bool holds(const Json& found, const Json& wanted);

// A game server for one program, without rules of its own. It either follows a script or hands each message
// to a function. A script is a list of steps:
//
//     {"expect": [1, 0, {"c": "ping"}]}   the next message: controller, command, members of its body
//     {"send": [0, 4, {"r": [...]}]}
//     {"wait": 500}                       ms on the loop's clock; what is expected next may come meanwhile
//     {"cut": true}                       ends the line; the next step waits for a new one
class GameServer : public base::Tied {
public:
    explicit GameServer(Json script = Json::array());
    ~GameServer();

    std::string key() const { return door.key(); }
    bool isDone() const { return place >= script.size(); }
    const std::string& failure() const { return failure_; } // what came instead of what was expected

    bool isConnected() const { return line != nullptr; }
    void send(const Message& message) {
        if (line) line->send(message);
    }
    void cut();
    std::vector<Message> received;
    std::function<void(const Message&)> onMessage; // in place of a script

private:
    void welcome(std::shared_ptr<Line> caller);
    void take(Message message);
    void goOn();

    Json script;
    std::size_t place = 0;
    std::string failure_;
    base::Timer pause{base::Time(0), this, &GameServer::goOn, 1};
    std::shared_ptr<Line> line;
    Door door{[this](std::shared_ptr<Line> caller) { welcome(std::move(caller)); }};
};

} // namespace club
