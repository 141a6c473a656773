#pragma once
#include "base/Loop.h"
#include <string>
#include <vector>

namespace device {

using base::Time;
using namespace std::chrono_literals;

struct HttpRequest {
    std::string address; // http or https; certificates are checked
    std::vector<std::pair<std::string, std::string>> headers = {};
    // With a form it is a post of that body, which has to be encoded already.
    std::optional<std::string> form = {};
    std::size_t limit = 8 << 20;        // a longer answer is refused
    std::chrono::seconds timeout = 60s; // without any progress, on the wall's clock
    long slowest = 1;                   // bytes a second; less than that is no progress
};

struct HttpAnswer {
    int status = 0; // 0: there was no answer
    std::string body;
    std::string error; // empty when there was an answer, whatever its status
    bool isGood() const { return error.empty() && status >= 200 && status < 300; }
};

// Asks web servers, many at a time. Where one names another address, it goes on there: never from https to
// http, and with a form only on the same server. There is one Http, reached through current(). Tests put one
// in its place whose line isn't good.
class Http : public base::Tied {
public:
    Http();
    virtual ~Http();
    Http(const Http&) = delete;
    Http& operator=(const Http&) = delete;
    static Http& current();

    // A request under way. Letting go of it cancels it silently.
    class Call;
    using Handle = std::shared_ptr<Call>;
    // `progress` hears how many bytes have come, and of how many, 0 when the server doesn't say.
    virtual Handle send(HttpRequest request, base::Call<const HttpAnswer&> done,
                        base::Call<std::size_t, std::size_t> progress = {});
    // What servers want to hear again, they hear until then. Who asks next is somebody new to them.
    void forgetCookies();

private:
    struct Multi;
    std::shared_ptr<Multi> multi; // from the first request on: who plays offline does without
};

// "a b&c" as it stands in a form or an address.
std::string urlEncode(std::string_view text);

} // namespace device
