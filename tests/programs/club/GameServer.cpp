#include "club/GameServer.h"
#include "base/Json.h"
#include "base/Loop.h"
#include "net/MessageFilter.h"
#include <asio.hpp>

namespace club {

bool holds(const Json& found, const Json& wanted) {
    if (!wanted.is_object()) return found == wanted;
    return found.is_object() && std::all_of(wanted.items().begin(), wanted.items().end(), [&](auto& each) {
               return found.contains(each.key()) && holds(found[each.key()], each.value());
           });
}

struct GameServer::Door {
    asio::ip::tcp::acceptor acceptor{base::Loop::current().io(), {asio::ip::address_v4::loopback(), 0}};
    std::shared_ptr<char> life = std::make_shared<char>();
};

struct GameServer::Line : std::enable_shared_from_this<Line> {
    Line(GameServer& server, asio::ip::tcp::socket socket) : server(&server), socket(std::move(socket)) {
        filter.onTrace = [](const std::string&) {};
        filter.onMessage = [this](Message message) {
            if (this->server) this->server->take(std::move(message));
        };
    }
    void read() {
        socket.async_read_some(asio::buffer(bytes),
                               [self = shared_from_this()](auto error, std::size_t count) {
                                   if (!self->server) return;
                                   if (error) return self->server->cut(); // the other side has gone
                                   self->filter.receive({self->bytes, count});
                                   self->read();
                               });
    }
    GameServer* server;
    asio::ip::tcp::socket socket;
    net::MessageFilter filter;
    char bytes[65536];
};

GameServer::GameServer(Json script) : script(std::move(script)), door(std::make_unique<Door>()) { accept(); }

GameServer::~GameServer() { cut(); }

std::string GameServer::key() const {
    return "127.0.0.1:" + std::to_string(door->acceptor.local_endpoint().port());
}

void GameServer::accept() {
    door->acceptor.async_accept(
        [this, life = std::weak_ptr(door->life)](auto error, asio::ip::tcp::socket socket) {
            if (error || life.expired()) return;
            cut();
            asio::error_code ignored;
            socket.set_option(asio::ip::tcp::no_delay(true), ignored);
            line = std::make_shared<Line>(*this, std::move(socket));
            line->read();
            goOn();
            accept();
        });
}

void GameServer::cut() {
    if (!line) return;
    line->server = nullptr;
    asio::error_code ignored;
    line->socket.close(ignored);
    line = nullptr;
}

void GameServer::send(const Message& message) {
    asio::error_code gone; // read() hears of it too
    if (line) asio::write(line->socket, asio::buffer(net::MessageFilter::frame(message)), gone);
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
