#pragma once
#include "base/Loop.h"
#include <string>
#include <string_view>

namespace device {

using base::Time;
using namespace std::chrono_literals;

// One TCP connection. An attempt ends in onConnect or in onFail; a connection ends in onClose when the peer
// closes it or it breaks, and silently when close() is called.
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

    // Ends what was there before. The time-out is on the loop's clock.
    void connect(const std::string& host, int port, Time timeout = 20s);
    void close();
    bool isConnected() const;
    bool isConnecting() const;
    // In the order of the calls; dropped while not connected.
    void write(std::string_view bytes);

private:
    struct Line;
    std::shared_ptr<Line> line;
};

} // namespace device
