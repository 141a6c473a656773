#include "club/WebServer.h"
#include "device/Http.h"
#include "device/TcpClient.h"
#include "kit/Kit.h"
#include <asio.hpp>
#include <dlfcn.h>
#include <future>

using namespace device;
using testing::ElementsAre;

namespace {

std::shared_future<void> lookupsMayEnd;
std::atomic<int> lookupsBegun = 0, lookupsEnded = 0;
std::atomic<int> secondsAhead = 0;

} // namespace

// The system's look-up. For two names it hangs until the test lets it go; the second is this machine's then.
// Another name has two addresses of this machine.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
    static auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
    std::string_view name = host ? host : "";
    if (name == "hangs.invalid" || name == "slow.invalid") {
        auto mayEnd = lookupsMayEnd;
        ++lookupsBegun;
        mayEnd.wait_for(10s);
        ++lookupsEnded;
        if (name == "hangs.invalid") return EAI_AGAIN;
        host = "127.0.0.1";
    }
    if (name != "two.invalid") return system(host, service, hints, found);
    int error = system("127.0.0.2", service, hints, found);
    return error ? error : system("127.0.0.1", service, hints, &(*found)->ai_next);
}

// The system's clock, by which curl knows how long a line has rested.
extern "C" int clock_gettime(clockid_t clock, timespec* now) noexcept {
    static auto system = reinterpret_cast<decltype(&clock_gettime)>(dlsym(RTLD_NEXT, "clock_gettime"));
    int error = system(clock, now);
    now->tv_sec += secondsAhead;
    return error;
}

namespace {

TEST(LookupTest, OneThatHangsKeepsNobody) {
    std::promise<void> go;
    lookupsMayEnd = go.get_future().share();
    lookupsBegun = lookupsEnded = 0;
    {
        base::Loop loop;
        Http http;
        TcpClient client;
        client.connect("hangs.invalid", 80);
        auto call = http.send({.address = "http://hangs.invalid/"}, {});
        EXPECT_TRUE(loop.until([] { return lookupsBegun == 2; }));
    }
    EXPECT_EQ(lookupsEnded, 0);
    go.set_value();
    while (lookupsEnded < 2) std::this_thread::yield();
}

class TcpTest : public LoopTest {
protected:
    asio::ip::tcp::acceptor acceptor{loop.io(), {asio::ip::address_v4::loopback(), 0}};
    asio::ip::tcp::socket peer{loop.io()};
    TcpClient client;
    std::vector<std::string> heard;

    void SetUp() override {
        client.onConnect = [this] { heard.push_back("connect"); };
        client.onData = [this](std::string_view bytes) { heard.emplace_back(bytes); };
        client.onClose = [this] { heard.push_back("close"); };
        client.onFail = [this](const std::string& reason) { heard.push_back(reason.empty() ? "?" : "fail"); };
    }
    void meet() {
        acceptor.async_accept(peer, [](auto) {});
        client.connect("127.0.0.1", acceptor.local_endpoint().port());
        until([&] { return client.isConnected() && peer.is_open(); });
    }
};

TEST_F(TcpTest, CarriesBytesAndTellsOnlyThePeersClose) {
    meet();
    client.write("ab");
    client.write("c");
    char got[3];
    asio::read(peer, asio::buffer(got));
    EXPECT_EQ(std::string(got, 3), "abc");
    asio::write(peer, asio::buffer("hello", 5));
    until([&] { return heard.size() == 2; });
    peer.close();
    until([&] { return heard.size() == 3; });
    EXPECT_THAT(heard, ElementsAre("connect", "hello", "close"));
    EXPECT_FALSE(client.isConnected());

    heard.clear();
    meet();
    client.write("bye");
    client.close();
    asio::read(peer, asio::buffer(got));
    EXPECT_EQ(std::string(got, 3), "bye");
    EXPECT_THAT(heard, ElementsAre("connect"));
}

TEST_F(TcpTest, FailsWithAReasonAndAfterItsTime) {
    int port = acceptor.local_endpoint().port();
    acceptor.close();
    client.connect("127.0.0.1", port);
    until([&] { return !heard.empty(); });
    client.connect("no.such.name.invalid", 80);
    until([&] { return heard.size() == 2; });
    // An address that nobody answers from: only the clock ends it.
    client.connect("192.0.2.1", 80, 5s);
    if (client.isConnecting()) advance(6s);
    EXPECT_THAT(heard, ElementsAre("fail", "fail", "fail"));
}

TEST_F(TcpTest, AnAttemptIsNotLostToTheNext) {
    std::promise<void> first, second;
    lookupsBegun = lookupsEnded = 0;
    int port = acceptor.local_endpoint().port();
    for (auto each : {&first, &second}) {
        lookupsMayEnd = each->get_future().share();
        client.connect("slow.invalid", port);
        until([&, begun = each == &first ? 1 : 2] { return lookupsBegun == begun; });
    }
    first.set_value();
    until([&] { return client.isConnected(); });
    EXPECT_EQ(lookupsEnded, 1);
    EXPECT_FALSE(client.isConnecting());
    second.set_value();
    until([&] { return lookupsEnded == 2; });
    advance(1min);
    EXPECT_THAT(heard, ElementsAre("connect"));
}

TEST_F(TcpTest, OnlyTheLastOfSeveralAttemptsFails) {
    std::promise<void> end;
    lookupsMayEnd = end.get_future().share();
    lookupsBegun = lookupsEnded = 0;
    client.connect("slow.invalid", 80, 5s);
    advance(3s);
    client.connect("slow.invalid", 80, 5s);
    advance(4s);
    EXPECT_THAT(heard, ElementsAre());
    advance(1s);
    EXPECT_THAT(heard, ElementsAre("fail"));
    end.set_value();
    until([&] { return lookupsEnded == 2; });
}

// A door at which nobody is received any more doesn't answer at all.
TEST_F(TcpTest, AfterASilentAddressComesTheNext) {
    int port = acceptor.local_endpoint().port();
    asio::ip::tcp::endpoint silent{asio::ip::make_address("127.0.0.2"), acceptor.local_endpoint().port()};
    asio::ip::tcp::acceptor full{loop.io(), silent.protocol()};
    full.bind(silent);
    full.listen(0);
    asio::ip::tcp::socket guest{loop.io()};
    guest.connect(silent);
    client.connect("two.invalid", port, 5s);
    advance(5s);
    EXPECT_THAT(heard, ElementsAre("fail"));
    client.connect("two.invalid", port, 5s);
    until([&] { return client.isConnected(); });
}

TEST_F(TcpTest, MayBeDestroyedByWhatItTells) {
    auto own = std::make_unique<TcpClient>();
    own->onConnect = [&] { own = nullptr; };
    own->connect("127.0.0.1", acceptor.local_endpoint().port());
    until([&] { return !own; });
}

TEST_F(TcpTest, KeepsTheOrderOfWhatTheSystemCantTakeYet) {
    meet();
    std::string sent, got;
    for (int i = 0; i < 3000; ++i) {
        std::string part(i * 3, static_cast<char>('a' + i % 26));
        client.write(part);
        sent += part;
    }
    std::array<char, 50000> some;
    std::function<void()> read = [&] {
        peer.async_read_some(asio::buffer(some), [&](auto error, std::size_t count) {
            got.append(some.data(), count);
            if (!error) read();
        });
    };
    read();
    until([&] { return got.size() == sent.size(); });
    EXPECT_TRUE(got == sent);
}

TEST_F(TcpTest, ConnectsAnewFromWhatItTells) {
    client.onClose = [this] { client.connect("127.0.0.1", acceptor.local_endpoint().port()); };
    meet();
    peer.close();
    until([&] { return heard.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("connect", "connect"));
    client.onData = [this] { client.close(); };
    acceptor.accept(peer);
    asio::write(peer, asio::buffer("x", 1));
    until([&] { return !client.isConnected(); });
    EXPECT_FALSE(loop.isPending());
}

class HttpTest : public LoopTest {
protected:
    club::WebServer server;
    Http http;
    std::vector<std::string> heard;
    base::Call<const HttpAnswer&> hear() {
        return [this](const HttpAnswer& answer) {
            heard.push_back(answer.error.empty() ? std::to_string(answer.status) + " " + answer.body
                                                 : "error");
        };
    }
    Http::Handle send(HttpRequest request) { return http.send(std::move(request), hear()); }
};

TEST_F(HttpTest, PostsFormsAndKeepsSeveralInFlight) {
    server.put("/echo", [](const club::Asked& asked) {
        EXPECT_TRUE(asked.headers.contains("User-Agent"));
        return club::Answer{asked.method + asked.form.at("q") + asked.headers.at("X-Own")};
    });
    server.put("/page", club::Answer{"page"});
    auto first = send({.address = server.address("/echo"),
                       .headers = {{"x-own", "mine\r\nX-Other: no"}},
                       .form = "q=" + urlEncode("a b&ế=")});
    auto second = send({.address = server.address("/page")});
    server.put("/ảnh một", club::Answer{"picture"});
    auto third = send({.address = server.address("/missing")});
    auto fourth = send({.address = server.address("/ảnh một").substr(7)}); // as people write it
    until([&] { return heard.size() == 4; });
    EXPECT_THAT(heard, testing::UnorderedElementsAre("200 POSTa b&ế=mineX-Other: no", "200 page",
                                                     "404 not here", "200 picture"));
}

TEST_F(HttpTest, AServerHasItsCookiesBackUntilTheyAreForgotten) {
    server.put("/digits", club::Answer{.body = "48275", .headers = {{"Set-Cookie", "session=7; Path=/"}}});
    server.put("/sign-up", [](const club::Asked& asked) {
        auto cookie = asked.headers.find("Cookie");
        return club::Answer{cookie == asked.headers.end() ? "who?" : cookie->second};
    });
    auto ask = [&](const std::string& address) {
        auto call = send({.address = address, .form = ""});
        until([&, before = heard.size()] { return heard.size() > before; });
    };
    ask(server.address("/digits"));
    ask(server.address("/sign-up"));
    ask("http://localhost:" + std::to_string(server.port()) + "/sign-up"); // somebody else's
    http.forgetCookies();
    ask(server.address("/sign-up"));
    EXPECT_THAT(heard, ElementsAre("200 48275", "200 session=7", "200 who?", "200 who?"));
}

TEST_F(HttpTest, GoesWhereItIsSentButWithAFormOnlyOnTheSameServer) {
    club::WebServer other;
    for (auto each : {&server, &other}) {
        each->put("/new/", [](const club::Asked& asked) { return club::Answer{asked.method + asked.body}; });
    }
    auto ask = [&](int status, const std::string& place, std::optional<std::string> form) {
        server.put("/old", club::Answer{.body = "moved", .status = status, .headers = {{"Location", place}}});
        auto call = send({.address = server.address("/old"), .form = std::move(form)});
        until([&, before = heard.size()] { return heard.size() > before; });
        return heard.back();
    };
    const std::string user = "http://127.0.0.1:" + std::to_string(server.port()) + "@";
    EXPECT_EQ(ask(302, other.address("/new/"), {}), "200 GET");
    for (int status : {301, 302, 307, 308}) EXPECT_EQ(ask(status, "/new/", "a=1"), "200 POSTa=1");
    EXPECT_EQ(ask(303, "/new/", "a=1"), "303 moved"); // it has been taken
    EXPECT_EQ(ask(307, "/old", "a=1"), "307 moved");  // for ever
    std::size_t before = other.asked().size();
    EXPECT_EQ(ask(307, other.address("/new/"), "a=1"), "307 moved");
    EXPECT_EQ(ask(307, user + other.address("/new/").substr(7), "a=1"), "307 moved");
    EXPECT_EQ(other.asked().size(), before);
    EXPECT_EQ(ask(301, "file:///etc/passwd", {}), "error");
}

TEST_F(HttpTest, LetsWhoHearsOfProgressCancelAndAskAnew) {
    server.put("/long", club::Answer{std::string(3 << 20, 'x')});
    server.put("/page", club::Answer{"page"});
    Http::Handle next, first;
    first = http.send({.address = server.address("/long")}, hear(), [&](std::size_t come, std::size_t all) {
        EXPECT_GT(come, 0u);
        EXPECT_LE(come, all); // the server packs what it sends
        first = nullptr;
        next = send({.address = server.address("/page")});
    });
    until([&] { return !heard.empty(); });
    EXPECT_THAT(heard, ElementsAre("200 page"));
    EXPECT_FALSE(loop.isPending());
}

TEST_F(HttpTest, TellsErrorsRefusesLongAnswersAndCancelsSilently) {
    server.put("/long", club::Answer{std::string(3000, 'x')});
    server.put("/broken", club::Answer{std::string(3000, 'x'), 200, "text/plain", true});
    auto tooLong = send({.address = server.address("/long"), .limit = 2999});
    auto broken = send({.address = server.address("/broken")});
    auto refused = send({.address = "http://127.0.0.1:1/"});
    auto file = send({.address = "file:///etc/passwd"});
    auto cancelled = send({.address = server.address("/long")});
    cancelled = nullptr;
    until([&] { return heard.size() == 4; });
    EXPECT_THAT(heard, ElementsAre("error", "error", "error", "error"));
    EXPECT_FALSE(loop.isPending());
}

// Its server may have closed it, which nobody sees with https, and that takes its time to be told.
TEST_F(HttpTest, NobodyTakesALineThatHasRested) {
    asio::ip::tcp::acceptor acceptor{loop.io(), {asio::ip::address_v4::loopback(), 0}};
    const std::string address = "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port());
    std::vector<asio::ip::tcp::socket> lines;
    for (auto& form : {std::optional<std::string>("a=1"), {"a=1"}, {}}) {
        acceptor.async_accept([&](auto, auto line) { lines.push_back(std::move(line)); });
        auto call = send({.address = address, .form = form});
        until([&, before = heard.size()] { return lines.size() > before; });
        asio::write(lines.back(),
                    asio::buffer(std::string("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok")));
        until([&] { return heard.size() == lines.size(); });
        secondsAhead += 1;
        std::this_thread::sleep_for(1ms); // newer curls let it rest that long
    }
}

// A line that has carried an answer before breaks when the server has the next one: it may have acted on
// that.
TEST_F(HttpTest, SendsAFormOnce) {
    asio::ip::tcp::acceptor acceptor{loop.io(), {asio::ip::address_v4::loopback(), 0}};
    asio::ip::tcp::socket line{loop.io()};
    acceptor.async_accept(line, [](auto) {});
    const std::string address = "http://127.0.0.1:" + std::to_string(acceptor.local_endpoint().port());
    auto untilAsked = [&](const std::string& form) {
        until([&, got = std::string()]() mutable {
            std::array<char, 1000> some;
            if (line.is_open() && line.available() > 0)
                got.append(some.data(), line.read_some(asio::buffer(some)));
            return got.ends_with(form);
        });
    };
    auto first = send({.address = address, .form = "a=1"});
    untilAsked("\r\n\r\na=1");
    asio::write(line, asio::buffer(std::string("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok")));
    until([&] { return heard.size() == 1; });
    auto second = send({.address = address, .form = "b=2"});
    untilAsked("\r\n\r\nb=2");
    line.close();
    until([&] { return heard.size() == 2; });
    EXPECT_THAT(heard, ElementsAre("200 ok", "error"));
}

} // namespace
