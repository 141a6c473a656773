#include "club/Distance.h"
#include <asio.hpp>
#include <deque>
#include <thread>

namespace club {

namespace {

using Clock = std::chrono::steady_clock;
using Socket = std::shared_ptr<asio::ip::tcp::socket>;

// One direction of a line. It takes the end along as well.
struct Way : std::enable_shared_from_this<Way> {
    Way(Socket from, Socket to, Clock::duration time, Clock::time_point opens)
        : from(std::move(from)), to(std::move(to)), time(time), opens(opens),
          timer(this->from->get_executor()) {}

    void read() {
        from->async_read_some(asio::buffer(bytes), [self = shared_from_this()](auto error, auto count) {
            auto due = std::max(Clock::now(), self->opens) + self->time;
            self->waiting.emplace_back(due, std::string(self->bytes, count));
            if (self->waiting.size() == 1) self->pass();
            if (!error) self->read();
        });
    }
    void pass() {
        timer.expires_at(waiting.front().first);
        timer.async_wait([self = shared_from_this()](auto) {
            const std::string& next = self->waiting.front().second;
            asio::error_code ignored;
            if (next.empty()) return void(self->to->shutdown(asio::socket_base::shutdown_send, ignored));
            asio::async_write(*self->to, asio::buffer(next), [self](auto error, auto) {
                if (error) return void(self->from->close(error));
                self->waiting.pop_front();
                if (!self->waiting.empty()) self->pass();
            });
        });
    }

    Socket from, to;
    Clock::duration time;
    Clock::time_point opens;
    asio::steady_timer timer;
    std::deque<std::pair<Clock::time_point, std::string>> waiting;
    char bytes[65536];
};

} // namespace

struct Distance::Road {
    explicit Road(int port) : server(asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)) {
        accept();
        thread = std::thread([this] { io.run(); });
    }
    ~Road() {
        io.stop();
        thread.join();
    }
    void accept() {
        door.async_accept([this](auto error, asio::ip::tcp::socket caller) {
            if (error) return;
            auto near = std::make_shared<asio::ip::tcp::socket>(std::move(caller)),
                 far = std::make_shared<asio::ip::tcp::socket>(io);
            far->connect(server, error);
            for (auto& each : {near, far}) each->set_option(asio::ip::tcp::no_delay(true), error);
            std::make_shared<Way>(near, far, time / 2, Clock::now() + time)->read();
            std::make_shared<Way>(far, near, time / 2, Clock::now())->read();
            accept();
        });
    }
    const Clock::duration time = roundTrip;
    asio::ip::tcp::endpoint server;
    asio::io_context io{1};
    asio::ip::tcp::acceptor door{io, {asio::ip::address_v4::loopback(), 0}};
    std::thread thread;
};

Distance::Distance(int server) : road(std::make_unique<Road>(server)) {}
Distance::~Distance() = default;
int Distance::port() const { return road->door.local_endpoint().port(); }

} // namespace club
