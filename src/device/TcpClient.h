#pragma once
#include "base/Loop.h"
#include <string>
#include <string_view>
#include <vector>

namespace device {

using base::Time;
using namespace std::chrono_literals;

// One TCP connection. Attempts to make it end in onConnect when the first gets through, or in onFail when the
// last has failed; a connection ends in onClose when the peer closes it or it breaks, and silently when
// close() is called.
class TcpClient : public base::Tied {
public:
    TcpClient();
    ~TcpClient();
    TcpClient(const TcpClient&) = delete;
    TcpClient& operator=(const TcpClient&) = delete;

    base::Call<> onConnect;
    base::Call<const std::string&> onFail; // with the reason: refused, unreachable, name not found, time-out
    base::Call<std::string_view> onData;
    base::Call<> onClose;

    // Ends a connection, and whatever leads to another place. Earlier attempts to get to this one go on
    // beside the new one, each for its own time: a slow line may need longer than the pause between them.
    // Where the host has several addresses, the next attempt after a failed one begins with another. The
    // time-out is on the loop's clock.
    void connect(const std::string& host, int port, Time timeout = 20s);
    void close();
    bool isConnected() const { return line != nullptr; }
    bool isConnecting() const { return !attempts.empty(); }
    // In the order of the calls; dropped while not connected.
    void write(std::string_view bytes);

private:
    struct Line;
    void choose(std::shared_ptr<Line> made);

    std::shared_ptr<Line> line; // once it is connected
    std::vector<std::shared_ptr<Line>> attempts;
    std::string place;        // where they lead
    std::size_t failures = 0; // of all attempts so far
};

} // namespace device
