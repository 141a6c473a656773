#pragma once
#include "base/Timer.h"
#include "device/TcpClient.h"
#include "net/MessageFilter.h"

namespace net {

using base::Time;

class VeskClient;

// One connection to a game server: it writes messages as frames, shakes hands on every connect, offers the
// session's token after a loss, and tries again by itself until it is closed. A balancer takes the line also
// while nobody is behind it: so a series of attempts ends with the server's first word, not with a
// connection.
class VeskServerSocket : public base::Tied {
public:
    VeskServerSocket(VeskClient& client, const std::string& key, Time delay, int repeats, Time timeout);

    void connect();
    void disconnect();
    // Nothing more comes of it, and nobody is told.
    void end();
    void disconnectToReconnect(Time delay);
    bool isConnected() const { return tcp.isConnected(); }
    void stopReconnect(bool byClient);
    void sendMessage(const Message& message);
    void updateSessionToken(const std::string& token) { sessionToken = token; }
    bool takeOffer() { return std::exchange(isOffered, false); }
    std::optional<Time> getReconnectTimeCountDown() const;

private:
    void onConnect();
    void onClose();
    void onFail(const std::string& reason);
    void onData(std::string_view bytes);
    void reconnect();
    void tryConnect();
    void startReconnecting();
    void stopTrying();
    void tell(std::string_view type, bool isReconnected = false);

    VeskClient& client;
    std::string key, hostname;
    int port = 0;
    Time timeout;
    std::string sessionToken;
    bool isOffered = false;        // with the last handshake, which hasn't been answered
    bool isDisconnected = false;   // closed on the client's wish
    bool isReconnected = false;    // the attempts under way follow a loss
    bool firstTimeConnect = false; // has been connected, or tries for the first time
    bool isTrying = false;         // a series of attempts was started, and no server has answered
    int silentRounds = 0;          // of the series, since that handshake
    device::TcpClient tcp;
    MessageFilter filter;
    base::Timer timerToReconnect, timerToTryConnect, dropped;
};

} // namespace net
