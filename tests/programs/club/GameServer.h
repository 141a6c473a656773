#pragma once
#include "base/Timer.h"
#include "net/Message.h"
#include <functional>
#include <memory>
#include <vector>

namespace club {

using net::Json;
using net::Message;

// Whether `found` has all that `wanted` names; lists have to be equal.
bool holds(const Json& found, const Json& wanted);

// A game server on a free port of the loopback, driven by the loop. It either follows a script or hands each
// message to a function. A script is a list of steps:
//
//     {"expect": [1, 0, {"c": "ping"}]}   the next message: controller, command, members of its body
//     {"send": [0, 4, {"r": [...]}]}
//     {"wait": 500}                       ms on the loop's clock; what is expected next may come meanwhile
//     {"cut": true}                       ends the line; the next step waits for a new one
class GameServer : public base::Tied {
public:
    explicit GameServer(Json script = Json::array());
    ~GameServer();

    std::string key() const; // "127.0.0.1:PORT"
    bool isDone() const { return place >= script.size(); }
    const std::string& failure() const { return failure_; } // what came instead of what was expected

    bool isConnected() const { return line != nullptr; }
    void send(const Message& message);
    void cut();
    std::vector<Message> received;
    std::function<void(const Message&)> onMessage; // in place of a script

private:
    struct Line;
    void accept();
    void take(Message message);
    void goOn();

    Json script;
    std::size_t place = 0;
    std::string failure_;
    base::Timer pause{base::Time(0), this, &GameServer::goOn, 1};
    struct Door;
    std::unique_ptr<Door> door;
    std::shared_ptr<Line> line;
};

} // namespace club
