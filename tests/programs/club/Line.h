#pragma once
#include "club/Distance.h"
#include "net/Message.h"
#include <functional>
#include <memory>

namespace club {

using net::Json;
using net::Message;

// A program's line to one of the club's game servers. Whoever doesn't take what is sent loses it, so that
// nobody else has to wait.
class Line {
public:
    virtual ~Line() = default;
    virtual void send(const Message& message) = 0;
    virtual void cut() = 0;
    // As when a phone is in a tunnel: nothing comes through on either side, and then everything at once.
    virtual void stall(bool isOn) = 0;
    virtual bool isOpen() const = 0;

    int game = 0;        // whose server it leads to
    std::string session; // what the program may name to take it up on another line
    // System messages that it holds back while it stalls: they are lost if it is cut before that is over.
    std::vector<Message> held;
    std::function<void(Message)> onMessage;
    std::function<void()> onEnd; // the other side has gone, or the line was cut
};

// The other end of one: as a program that calls that door. It reads what comes once `onMessage` is there.
std::shared_ptr<Line> call(const std::string& key);

// Where programs call: a free port of the loopback, served by the loop.
class Door {
public:
    explicit Door(std::function<void(std::shared_ptr<Line>)> onCall);
    ~Door();
    std::string key() const; // "127.0.0.1:PORT"

private:
    struct Port;
    std::shared_ptr<Port> port;
    std::unique_ptr<Distance> distance;
};

} // namespace club
