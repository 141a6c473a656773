#pragma once
#include "net/Message.h"
#include <functional>
#include <string>

namespace net {

// Cuts the bytes of one connection into frames: a big-endian length, two bytes of ids, and JSON text.
class MessageFilter {
public:
    std::function<void(Message)> onMessage;
    std::function<void(const std::string&)> onTrace;

    // Handles each whole frame before it cuts the next. False when the peer sends what can't be a frame:
    // nothing that follows could be trusted.
    bool receive(std::string_view bytes);
    void reset();

    static std::string frame(const Message& message);
    static std::string frame(const Message& message, std::string_view text); // that its content is written as

private:
    static constexpr std::int32_t longest = 16 << 20;

    std::string messageBuffer;
    std::size_t place = 0; // of the first byte that isn't handled yet
};

} // namespace net
