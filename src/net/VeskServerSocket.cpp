#include "net/VeskServerSocket.h"
#include "base/Text.h"
#include "net/SystemController.h"
#include "net/VeskClient.h"

namespace net {

VeskServerSocket::VeskServerSocket(VeskClient& client, const std::string& key, Time delay, int repeats,
                                   Time timeout)
    : client(client), key(key), hostname(key.substr(0, key.rfind(':'))), timeout(timeout),
      timerToReconnect(delay, this, &VeskServerSocket::reconnect, repeats),
      timerToTryConnect(delay, this, &VeskServerSocket::tryConnect, repeats) {
    double number = base::toNumber(key.substr(key.rfind(':') + 1));
    if (number > 0 && number < 65536) port = static_cast<int>(number);
    tcp.onConnect = {this, &VeskServerSocket::onConnect};
    tcp.onClose = {this, &VeskServerSocket::onClose};
    tcp.onFail = {this, &VeskServerSocket::onFail};
    tcp.onData = {this, &VeskServerSocket::onData};
    filter.onTrace = [this](const std::string& text) { this->client.trace(text); };
    filter.onMessage = [this](Message message) {
        stopTrying();
        this->client.receive(std::move(message), this->key);
    };
}

void VeskServerSocket::tell(std::string_view type, bool reconnected) {
    client.tell(type, {.hostName = hostname, .port = port, .isReconnected = reconnected});
}

void VeskServerSocket::connect() {
    isDisconnected = false;
    tcp.connect(hostname, port, timeout);
}

void VeskServerSocket::onConnect() {
    firstTimeConnect = true;
    filter.reset();
    // What its listeners send goes out ahead of the handshake. Without a token there is nothing to resume.
    tell(VeskServerEvent::CONNECTED, isReconnected && !sessionToken.empty());
    if (!isConnected()) return;
    Json body = Json::object();
    isOffered = !sessionToken.empty();
    if (isOffered) body["rt"] = sessionToken;
    sendMessage({0, VeskSystemControllerKeys::HAND_SHAKE, std::move(body)});
    isReconnected = false;
    silentRounds = 0;
}

void VeskServerSocket::onClose() {
    tell(VeskServerEvent::CONNECTION_CLOSE);
    if (!isDisconnected && !isTrying) startReconnecting();
}

void VeskServerSocket::startReconnecting() {
    filter.reset();
    isTrying = true;
    timerToReconnect.restart();
}

// A balancer may have led the last line to a server that hangs, and leads the next one to another. A
// sign-in isn't repeated so: it may only take its time.
void VeskServerSocket::reconnect() {
    if (isConnected() && (!isOffered || ++silentRounds < 5)) return;
    isReconnected = true;
    client.trace("onReconnect: " + std::to_string(timerToReconnect.rounds()));
    connect();
}

void VeskServerSocket::tryConnect() {
    if (!isConnected()) connect();
}

void VeskServerSocket::stopTrying() {
    isTrying = false;
    timerToReconnect.stop();
    timerToTryConnect.stop();
}

// Before the first connect whatever fails is tried again; after a loss the reconnect series does that.
void VeskServerSocket::onFail(const std::string& reason) {
    if (isReconnected) {
        client.trace("[ioErrorHandler] - " + key + " is unavailable.");
        tell(VeskServerEvent::CONNECTION_ERROR);
        return;
    }
    client.trace("securityErrorHandler: " + reason);
    tell(VeskServerEvent::SECURITY_ERROR);
    if (isDisconnected || firstTimeConnect) return;
    firstTimeConnect = true;
    isTrying = true;
    timerToTryConnect.restart();
}

void VeskServerSocket::onData(std::string_view bytes) {
    if (filter.receive(bytes)) return;
    client.trace(key + " sends no frames");
    tcp.close();
    onClose();
}

void VeskServerSocket::end() {
    isDisconnected = true;
    stopTrying();
    dropped.stop();
    filter.reset();
    tcp.close();
}

void VeskServerSocket::disconnect() {
    bool wasConnected = isConnected();
    end();
    if (wasConnected) tell(VeskServerEvent::CONNECTION_CLOSE);
}

void VeskServerSocket::disconnectToReconnect(Time delay) {
    if (!isConnected()) return;
    tcp.close();
    dropped.call = {this, &VeskServerSocket::startReconnecting};
    dropped.count = 1;
    dropped.restart(delay);
    tell(VeskServerEvent::CONNECTION_CLOSE);
}

void VeskServerSocket::stopReconnect(bool byClient) {
    stopTrying();
    isDisconnected = byClient;
}

void VeskServerSocket::sendMessage(const Message& message) {
    if (!isConnected()) {
        client.trace(key + " don't connect.");
        client.trace("messageID: " + std::to_string(message.requestId));
        return;
    }
    tcp.write(MessageFilter::frame(message));
}

std::optional<Time> VeskServerSocket::getReconnectTimeCountDown() const {
    if (!isTrying) return std::nullopt;
    const base::Timer& trying = timerToReconnect.isRunning() ? timerToReconnect : timerToTryConnect;
    if (!trying.isRunning()) return Time(-1000);
    return trying.period * (trying.count - trying.rounds());
}

} // namespace net
