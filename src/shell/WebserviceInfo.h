#pragma once
#include "base/Event.h"
#include "base/Json.h"
#include "base/Timer.h"
#include "device/Http.h"
#include "net/Message.h"

namespace shell {

using net::Json;

// The API configuration: where the web API is, its request templates, the server of each game, and what is
// open. A built-in copy is in force until a download succeeds; offline play has one of its own. A copy
// replaces another as a whole: what it lacks is absent.
class WebserviceInfo : public base::EventSource {
public:
    static constexpr std::string_view LOAD_CONFIG_WS = "LOAD_CONFIG_WS"; // a download has ended, well or not

    WebserviceInfo();

    // Downloads it. An answer that names unsafe places for passwords counts as a failure.
    void init(const std::string& address);
    bool isReady() const { return ready; } // a download has succeeded once
    void setApiConfigOffline();            // a download under way no longer counts
    void clearApiConfigOffline(); // back to the last one downloaded, if any, with what has been set since

    // Of the copy in force; null, empty or false when absent.
    const Json& get(std::string_view key) const { return base::member(offline ? *offline : online, key); }
    std::string text(std::string_view key) const { return base::text(get(key)); }
    bool flag(std::string_view key) const { return base::flag(get(key)); }
    void set(const std::string& key, Json value) { (offline ? *offline : online)[key] = std::move(value); }

    std::string templateOf(std::string_view name) const;
    std::string wsPath() const { return text("APIWebServicePath"); }
    std::string getServerPortOfGameId(int game) const { return text("ServerPort_" + std::to_string(game)); }
    // Closed for a version that a store is looking at.
    bool getIsCloseNapGold(const std::string& version) const;

private:
    void take(const device::HttpAnswer& answer);
    void end();

    Json online;                 // built in, then downloaded
    std::optional<Json> offline; // in force while it is there
    bool ready = false;
    device::Http::Handle dataLoader;
    base::Timer giveUp{std::chrono::seconds(10), this, &WebserviceInfo::end, 1};
};

} // namespace shell
