#include "device/TcpClient.h"
#include <asio/connect.hpp>
#include <asio/io_context.hpp>
#include <asio/ip/tcp.hpp>
#include <asio/write.hpp>
#include <mutex>
#include <thread>

namespace device {

namespace {

using Places = asio::ip::tcp::resolver::results_type;

// Finds the addresses of a name. The system can't be stopped while it looks, so it does that on a thread that
// nobody waits for, not even the program's end.
class Lookup {
public:
    using Done = std::function<void(const asio::error_code&, const Places&)>;

    void start(const std::string& host, int port, Done done) {
        wanted->done = std::move(done);
        std::thread([host, port, wanted = wanted] {
            asio::io_context context;
            asio::error_code error;
            Places places = asio::ip::tcp::resolver(context).resolve(host, std::to_string(port), error);
            std::lock_guard lock(wanted->guard);
            if (!wanted->done) return;
            base::Loop::current().post(
                [done = std::exchange(wanted->done, {}), error, places] { done(error, places); });
        }).detach();
    }
    void stop() {
        std::lock_guard lock(wanted->guard);
        wanted->done = {};
    }

private:
    struct Wanted {
        std::mutex guard;
        Done done; // empty: nobody waits any more
    };
    std::shared_ptr<Wanted> wanted = std::make_shared<Wanted>();
};

} // namespace

// One attempt and the connection that comes of it. It keeps itself alive while a call of the system is under
// way; once the client has let go of it, it tells nobody anything.
struct TcpClient::Line : std::enable_shared_from_this<Line>, base::Tied {
    explicit Line(TcpClient* client) : client(client), socket(base::Loop::current().io()) {}

    TcpClient* client;
    Lookup lookup;
    asio::ip::tcp::socket socket;
    base::Loop::Appointment timeout;
    base::Loop::Pending pending = base::Loop::current().pending();
    std::string waiting, sending;
    std::array<char, 65536> received;

    void connect(const std::string& host, int port, Time limit) {
        timeout = base::Loop::current().after(limit, this, [this] { fail("time-out"); });
        lookup.start(host, port, [self = shared_from_this()](auto& error, auto& places) {
            if (!self->client) return;
            if (error) return self->fail(error.message());
            // One that is silent takes all the time of an attempt.
            std::vector<asio::ip::tcp::endpoint> all(places.begin(), places.end());
            if (all.empty()) return self->fail("no address");
            std::ranges::rotate(all, all.begin() + static_cast<long>(self->client->failures % all.size()));
            asio::async_connect(self->socket, all, [self](auto failure, auto) {
                if (!self->client) return;
                failure ? self->fail(failure.message()) : self->begin();
            });
        });
    }

    void begin() {
        base::Loop::current().cancel(timeout);
        pending = nullptr;
        client->choose(shared_from_this());
        asio::error_code ignored;
        socket.set_option(asio::ip::tcp::no_delay(true), ignored);
        socket.non_blocking(true, ignored);
#ifdef TCP_USER_TIMEOUT
        // A network may go without a word. Left alone, the system believes in the line for a quarter of an
        // hour.
        constexpr int unanswered = 10000;
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_USER_TIMEOUT, &unanswered, sizeof unanswered);
#endif
#ifdef TCP_KEEPIDLE
        // While nobody says anything, the system asks whether the other side is still there.
        socket.set_option(asio::socket_base::keep_alive(true), ignored);
        constexpr int pause = 5, questions = 2;
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_KEEPIDLE, &pause, sizeof pause);
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_KEEPINTVL, &pause, sizeof pause);
        setsockopt(socket.native_handle(), IPPROTO_TCP, TCP_KEEPCNT, &questions, sizeof questions);
#endif
        read();
        client->onConnect();
    }

    void read() {
        socket.async_read_some(asio::buffer(received),
                               [self = shared_from_this()](auto error, std::size_t count) {
                                   if (!self->client) return;
                                   if (error) return self->end();
                                   self->client->onData(std::string_view(self->received.data(), count));
                                   if (self->client) self->read();
                               });
    }

    // Leaves at once, so that closing right afterwards loses nothing; only what the system can't take yet
    // waits.
    void write(std::string_view bytes) {
        if (sending.empty()) {
            asio::error_code ignored;
            bytes.remove_prefix(socket.write_some(asio::buffer(bytes), ignored));
        }
        waiting += bytes;
        if (sending.empty() && !waiting.empty()) send();
    }

    void send() {
        sending.swap(waiting);
        waiting.clear();
        asio::async_write(socket, asio::buffer(sending),
                          [self = shared_from_this()](auto error, std::size_t) {
                              self->sending.clear();
                              if (!error && self->client && !self->waiting.empty()) self->send();
                          });
    }

    void end() {
        TcpClient* told = client;
        told->close();
        told->onClose();
    }

    void fail(const std::string& reason) {
        TcpClient* told = client;
        drop();
        std::erase(told->attempts, shared_from_this());
        ++told->failures;
        if (!told->isConnecting()) told->onFail(reason);
    }

    void drop() {
        client = nullptr;
        pending = nullptr;
        base::Loop::current().cancel(timeout);
        lookup.stop();
        asio::error_code ignored;
        socket.shutdown(asio::ip::tcp::socket::shutdown_send, ignored);
        socket.close(ignored);
    }
};

TcpClient::TcpClient() = default;
TcpClient::~TcpClient() { close(); }

void TcpClient::connect(const std::string& host, int port, Time timeout) {
    std::string wanted = host + ":" + std::to_string(port);
    if (line || place != wanted) close();
    place = std::move(wanted);
    attempts.push_back(std::make_shared<Line>(this));
    attempts.back()->connect(host, port, timeout);
}

void TcpClient::choose(std::shared_ptr<Line> made) {
    std::erase(attempts, made);
    close();
    line = std::move(made);
}

void TcpClient::close() {
    for (auto& attempt : std::exchange(attempts, {})) attempt->drop();
    if (auto ended = std::exchange(line, nullptr)) ended->drop();
}

void TcpClient::write(std::string_view bytes) {
    if (line) line->write(bytes);
}

} // namespace device
