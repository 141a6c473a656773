#include "club/Line.h"
#include "club/Accent.h"
#include "club/Foreign.h"
#include "kit/SharedLoop.h"
#include "net/MessageFilter.h"
#include <asio.hpp>

namespace club {

namespace {

struct TcpLine : Line, std::enable_shared_from_this<TcpLine> {
    explicit TcpLine(asio::ip::tcp::socket taken) : socket(std::move(taken)) {
        asio::error_code ignored;
        socket.set_option(asio::ip::tcp::no_delay(true), ignored);
        socket.non_blocking(true, ignored);
        filter.onTrace = [](const std::string&) {};
        filter.onMessage = [this](Message message) {
            SharedLoop::Club acts;
            auto take = onMessage; // it may cut the line
            if (isOpen() && take) take(std::move(message));
        };
    }
    void read() {
        socket.async_read_some(asio::buffer(bytes), [self = shared_from_this()](auto error, auto count) {
            if (!self->isOpen()) return;
            if (error) return self->cut();
            self->incoming.append(self->bytes, count);
            self->pass();
            if (self->isOpen()) self->read();
        });
    }
    void send(const Message& message) override {
        if (isStalled && message.controllerId == 0) held.push_back(message);
        if (isForeign) return speak(message);
        outgoing += net::MessageFilter::frame(message);
        pass();
    }
    // What belongs together goes out together.
    void speak(const Message& message) {
        said.push_back(message);
        if (said.size() > 1) return;
        base::Loop::current().post([weak = weak_from_this()] {
            if (auto self = weak.lock()) self->finish();
        });
    }
    void finish() {
        if (said.empty()) return;
        outgoing += accent.write(std::exchange(said, {}), game);
        pass();
    }
    void pass() {
        if (isStalled || !isOpen()) return;
        asio::error_code error;
        if (!outgoing.empty()) asio::write(socket, asio::buffer(std::exchange(outgoing, "")), error);
        // What comes may be answered at once, and so lead here again.
        bool isGood = !error && (incoming.empty() || filter.receive(std::exchange(incoming, "")));
        if (!isGood) cut();
    }
    void stall(bool isOn) override {
        auto life = shared_from_this();
        isStalled = isOn;
        held.clear();
        pass();
    }
    void cut() override {
        if (isOpen()) finish();
        if (!isOpen()) return;
        asio::error_code ignored;
        socket.close(ignored);
        SharedLoop::Club acts;
        if (auto ended = std::exchange(onEnd, nullptr)) ended();
    }
    bool isOpen() const override { return socket.is_open(); }

    asio::ip::tcp::socket socket;
    net::MessageFilter filter;
    char bytes[65536];
    std::string incoming, outgoing; // while it stalls
    bool isStalled = false;
    std::vector<Message> said; // in this moment, by a foreign club
    // Cards are dealt as at home: nothing is drawn for it.
    Accent accent{static_cast<std::uint64_t>(base::Random(base::Loop::current().random).below(1 << 30))};
};

} // namespace

std::shared_ptr<Line> call(const std::string& key) {
    auto port = static_cast<std::uint16_t>(std::stoi(key.substr(key.find(':') + 1)));
    asio::ip::tcp::socket socket(base::Loop::current().io());
    socket.connect({asio::ip::address_v4::loopback(), port});
    auto line = std::make_shared<TcpLine>(std::move(socket));
    line->read();
    return line;
}

struct Door::Port : std::enable_shared_from_this<Port> {
    void accept() {
        acceptor.async_accept([life = weak_from_this()](auto error, asio::ip::tcp::socket socket) {
            auto self = life.lock();
            if (error || !self) return;
            auto line = std::make_shared<TcpLine>(std::move(socket));
            self->onCall(line);
            line->read();
            self->accept();
        });
    }
    asio::ip::tcp::acceptor acceptor{base::Loop::current().io(), {asio::ip::address_v4::loopback(), 0}};
    std::function<void(std::shared_ptr<Line>)> onCall;
};

Door::Door(std::function<void(std::shared_ptr<Line>)> onCall) : port(std::make_shared<Port>()) {
    port->onCall = std::move(onCall);
    port->accept();
    distance = Distance::to(port->acceptor.local_endpoint().port());
}

Door::~Door() = default;

std::string Door::key() const {
    int number = distance ? distance->port() : port->acceptor.local_endpoint().port();
    return "127.0.0.1:" + std::to_string(number);
}

} // namespace club
