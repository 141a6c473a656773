#include "device/Http.h"
#include "base/Text.h"
#include "device/Curl.h"
#include <asio/io_context.hpp>
#include <asio/posix/stream_descriptor.hpp>
#include <asio/steady_timer.hpp>

namespace device {

namespace {
Http* theHttp = nullptr;
constexpr int mostMoves = 5;
constexpr unsigned exactAges = 0x080F00; // from that curl on a 0 means any age; before, 1 is nearly 2 s

bool isSecure(std::string_view address) { return address.starts_with("https:"); }

// Of "https://club.example/x" all before the path.
std::string_view serverOf(std::string_view address) {
    std::size_t host = address.find("://");
    return address.substr(0, host == address.npos ? 0 : address.find_first_of("/?#", host + 3));
}
} // namespace

// Curl's transfers, driven by the loop: its sockets and its timer wake it. The timer is the wall's, since the
// peer's time doesn't follow the loop's clock.
struct Http::Multi : std::enable_shared_from_this<Multi> {
    CURLM* handle = Curl::get().multiInit();
    std::shared_ptr<CURLSH> cookies = newCookies();
    asio::steady_timer timer{base::Loop::current().io()};
    struct Watch {
        asio::posix::stream_descriptor descriptor;
        int wanted = 0;
        bool reading = false, writing = false;
    };
    std::map<curl_socket_t, std::shared_ptr<Watch>> watches;
    std::map<CURL*, std::weak_ptr<Call>> calls;
    std::vector<std::weak_ptr<Call>> advanced; // got bytes that nobody has heard of yet

    Multi() {
        Curl::get().multiSet(handle, CURLMOPT_SOCKETFUNCTION, &Multi::onSocket);
        Curl::get().multiSet(handle, CURLMOPT_SOCKETDATA, this);
        Curl::get().multiSet(handle, CURLMOPT_TIMERFUNCTION, &Multi::onTimer);
        Curl::get().multiSet(handle, CURLMOPT_TIMERDATA, this);
    }
    ~Multi() {
        for (auto& [socket, watch] : watches) watch->descriptor.release();
        watches.clear();
        Curl::get().multiSet(handle, CURLMOPT_SOCKETFUNCTION, nullptr);
        Curl::get().multiSet(handle, CURLMOPT_TIMERFUNCTION, nullptr);
        Curl::get().multiCleanup(handle);
    }

    // What servers want to hear again: by a cookie a club may know whom it has shown which digits.
    static std::shared_ptr<CURLSH> newCookies() {
        std::shared_ptr<CURLSH> made(Curl::get().shareInit(),
                                     [](CURLSH* share) { Curl::get().shareCleanup(share); });
        Curl::get().shareSet(made.get(), CURLSHOPT_SHARE, CURL_LOCK_DATA_COOKIE);
        return made;
    }

    static int onSocket(CURL*, curl_socket_t socket, int what, void* data, void*) {
        auto& self = *static_cast<Multi*>(data);
        auto& watch = self.watches[socket];
        if (what == CURL_POLL_REMOVE) {
            if (watch) watch->descriptor.release();
            self.watches.erase(socket);
            return 0;
        }
        if (!watch) {
            watch = std::make_shared<Watch>(
                Watch{asio::posix::stream_descriptor(base::Loop::current().io(), socket), 0, false, false});
        }
        watch->wanted = what;
        self.wait(socket, watch);
        return 0;
    }

    void wait(curl_socket_t socket, const std::shared_ptr<Watch>& watch) {
        auto listen = [&](bool Watch::*waiting, int kind, int ready, auto how) {
            if (!(watch->wanted & kind) || (*watch).*waiting) return;
            (*watch).*waiting = true;
            watch->descriptor.async_wait(how, [self = weak_from_this(), socket, waiting, ready,
                                               weak = std::weak_ptr(watch)](auto error) {
                auto multi = self.lock();
                auto kept = weak.lock();
                if (!multi || !kept || error) return;
                (*kept).*waiting = false;
                multi->act(socket, ready);
                // Curl may have closed this socket, and even opened another with its number.
                auto now = multi->watches.find(socket);
                if (now != multi->watches.end() && now->second == kept) multi->wait(socket, kept);
            });
        };
        listen(&Watch::reading, CURL_POLL_IN, CURL_CSELECT_IN, asio::posix::stream_descriptor::wait_read);
        listen(&Watch::writing, CURL_POLL_OUT, CURL_CSELECT_OUT, asio::posix::stream_descriptor::wait_write);
    }

    static int onTimer(CURLM*, long milliseconds, void* data) {
        auto& self = *static_cast<Multi*>(data);
        self.timer.cancel();
        if (milliseconds < 0) return 0;
        self.timer.expires_after(std::chrono::milliseconds(milliseconds));
        self.timer.async_wait([weak = self.weak_from_this()](auto error) {
            auto kept = weak.lock();
            if (kept && !error) kept->act(CURL_SOCKET_TIMEOUT, 0);
        });
        return 0;
    }

    void act(curl_socket_t socket, int ready);
};

class Http::Call : public std::enable_shared_from_this<Call> {
public:
    Call(const std::shared_ptr<Multi>& multi, HttpRequest asked, base::Call<const HttpAnswer&> done,
         base::Call<std::size_t, std::size_t> progress)
        : request(std::move(asked)), done(std::move(done)), progress(std::move(progress)), multi(multi),
          cookies(multi->cookies) {
        set(CURLOPT_SHARE, cookies.get());
        set(CURLOPT_COOKIEFILE, ""); // there is none, but this lets curl keep them
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_QUICK_EXIT, 1L); // the end of a call doesn't wait for a look-up that hangs
        long patience = static_cast<long>(request.timeout.count());
        set(CURLOPT_CONNECTTIMEOUT, std::min(20L, patience));
        set(CURLOPT_LOW_SPEED_LIMIT, request.slowest);
        set(CURLOPT_LOW_SPEED_TIME, patience);
        set(CURLOPT_ERRORBUFFER, error);
        set(CURLOPT_ACCEPT_ENCODING, "");
        // Guards before web servers take whoever doesn't say what he is for an attack.
        set(CURLOPT_USERAGENT, "VeskPloven");
        set(CURLOPT_WRITEFUNCTION, &Call::onBytes);
        set(CURLOPT_WRITEDATA, this);
        // A line that has rested for a second may be dead: with https curl doesn't see that the server has
        // closed it, as some do after 2 s, and the news of that takes its time. A form that meets it is lost,
        // and so is all else that meets several.
        set(CURLOPT_MAXAGE_CONN, Curl::get().version(CURLVERSION_NOW)->version_num < exactAges ? 0L : 1L);
        if (request.form) {
            set(CURLOPT_POST, 1L);
            set(CURLOPT_POSTFIELDSIZE, static_cast<long>(request.form->size()));
            set(CURLOPT_READFUNCTION, &Call::onForm);
            set(CURLOPT_READDATA, this);
        }
        for (auto& [name, value] : request.headers) {
            // A line break would let a value add headers of its own.
            std::string line = name + ": " + value;
            std::erase_if(line, [](char each) { return each == '\r' || each == '\n'; });
            headers = Curl::get().append(headers, line.c_str());
        }
        // Curl would ask first whether a long form is welcome, and wait a second for servers that don't
        // answer.
        headers = Curl::get().append(headers, "Expect:");
        set(CURLOPT_HTTPHEADER, headers);
        ask(escaped(request.address));
    }
    ~Call() {
        if (auto kept = multi.lock()) {
            Curl::get().remove(kept->handle, easy);
            kept->calls.erase(easy);
        }
        Curl::get().easyCleanup(easy);
        Curl::get().freeList(headers);
    }

    void finish(CURLcode result) {
        long status = 0;
        Curl::get().easyInfo(easy, CURLINFO_RESPONSE_CODE, &status);
        std::string elsewhere = result == CURLE_OK ? next(status) : "";
        if (!elsewhere.empty()) return ask(elsewhere);
        if (result != CURLE_OK) {
            answer.error = tooLong  ? "the answer is too long"
                           : *error ? error
                                    : Curl::get().errorText(result);
            answer.body.clear();
        } else {
            answer.status = static_cast<int>(status);
        }
        pending = nullptr;
        done(answer);
    }

    void report() {
        curl_off_t come = 0, all = 0;
        Curl::get().easyInfo(easy, CURLINFO_SIZE_DOWNLOAD_T, &come);
        Curl::get().easyInfo(easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &all);
        progress(static_cast<std::size_t>(come), all > 0 ? static_cast<std::size_t>(all) : 0);
    }

    CURL* easy = Curl::get().easyInit();

private:
    template <typename Value> void set(CURLoption option, Value value) {
        Curl::get().easySet(easy, option, value);
    }

    void ask(const std::string& where) {
        auto kept = multi.lock();
        if (!address.empty()) Curl::get().remove(kept->handle, easy);
        address = where;
        answer.body.clear();
        formSent = 0;
        set(CURLOPT_URL, address.c_str());
        Curl::get().add(kept->handle, easy);
    }

    // Where the server sends the request on to. Nothing where it has answered it, or names a place to which
    // this mustn't go: a form holds passwords.
    std::string next(long status) {
        char* named = nullptr;
        Curl::get().easyInfo(easy, CURLINFO_REDIRECT_URL, &named);
        if (!named || ++moves > mostMoves) return "";
        std::string found = escaped(named);
        // A server behind a balancer may not know that it is asked by https.
        if (isSecure(address) && found.starts_with("http:")) found.insert(4, "s");
        constexpr long taken = 303; // and only the answer is elsewhere
        bool isAllowed = !request.form || (status != taken && serverOf(found) == serverOf(address));
        return isAllowed ? found : "";
    }

    // Addresses come as people write them, with blanks and letters of any language.
    static std::string escaped(const std::string& address) {
        std::string result;
        for (char each : base::trim(address)) {
            bool plain = each > ' ' && each < '\x7f';
            result += plain ? std::string(1, each) : urlEncode({&each, 1});
        }
        return result;
    }

    // Where a line breaks that has carried an answer before, curl asks once more by itself. The server may
    // have heard of the form already, and what it asks for mustn't be done twice: so it is read once.
    static std::size_t onForm(char* bytes, std::size_t size, std::size_t count, void* data) {
        auto& self = *static_cast<Call*>(data);
        std::size_t sent = self.request.form->copy(bytes, size * count, self.formSent);
        self.formSent += sent;
        return sent;
    }

    static std::size_t onBytes(char* bytes, std::size_t size, std::size_t count, void* data) {
        auto& self = *static_cast<Call*>(data);
        std::size_t come = size * count;
        if (self.answer.body.size() + come > self.request.limit) {
            self.tooLong = true;
            return 0;
        }
        self.answer.body.append(bytes, come);
        // Told afterwards: whoever hears it may cancel this call or make others, which curl forbids here.
        auto multi = self.multi.lock();
        if (self.progress && multi) multi->advanced.push_back(self.weak_from_this());
        return come;
    }

    HttpRequest request;
    base::Call<const HttpAnswer&> done;
    base::Call<std::size_t, std::size_t> progress;
    std::weak_ptr<Multi> multi;
    std::shared_ptr<CURLSH> cookies;
    std::string address; // where it is asked for now
    int moves = 0;
    curl_slist* headers = nullptr;
    char error[CURL_ERROR_SIZE] = "";
    std::size_t formSent = 0;
    bool tooLong = false;
    HttpAnswer answer;
    base::Loop::Pending pending = base::Loop::current().pending();
};

void Http::Multi::act(curl_socket_t socket, int ready) {
    int running = 0;
    Curl::get().act(handle, socket, ready, &running);
    for (auto& each : std::exchange(advanced, {})) {
        if (auto call = each.lock()) call->report();
    }
    int left = 0;
    while (CURLMsg* message = Curl::get().read(handle, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURLcode result = message->data.result;
        auto found = calls.find(message->easy_handle);
        // Whoever hears the answer may let go of the call.
        if (auto call = found == calls.end() ? nullptr : found->second.lock()) call->finish(result);
    }
}

Http::Http() { theHttp = this; }
Http::~Http() {
    if (multi) {
        for (auto& [easy, call] : multi->calls) Curl::get().remove(multi->handle, easy);
    }
    theHttp = nullptr;
}

Http& Http::current() {
    assert(theHttp);
    return *theHttp;
}

Http::Handle Http::send(HttpRequest request, base::Call<const HttpAnswer&> done,
                        base::Call<std::size_t, std::size_t> progress) {
    if (!multi) multi = std::make_shared<Multi>();
    auto call = std::make_shared<Call>(multi, std::move(request), std::move(done), std::move(progress));
    multi->calls[call->easy] = call;
    return call;
}

void Http::forgetCookies() {
    if (multi) multi->cookies = Multi::newCookies();
}

std::string urlEncode(std::string_view text) {
    // A comma needs no code, and the text of a photo is full of them: many servers take no form above 1 MB.
    std::string result;
    for (char each : text) {
        bool plain = (each >= '0' && each <= '9') || (each >= 'a' && each <= 'z') ||
                     (each >= 'A' && each <= 'Z') ||
                     std::string_view("-_.~,").find(each) != std::string_view::npos;
        if (plain) {
            result += each;
        } else {
            constexpr char digits[] = "0123456789ABCDEF";
            auto code = static_cast<unsigned char>(each);
            result += {'%', digits[code >> 4], digits[code & 15]};
        }
    }
    return result;
}

} // namespace device
