#include "net/MessageFilter.h"
#include "net/VeskJson.h"

namespace net {

std::string MessageFilter::frame(const Message& message) {
    return frame(message, VeskJson::stringify(message.content));
}

std::string MessageFilter::frame(const Message& message, std::string_view text) {
    auto length = static_cast<std::uint32_t>(text.size() + 2);
    std::string bytes;
    bytes.reserve(text.size() + 6);
    for (int shift = 24; shift >= 0; shift -= 8) bytes += static_cast<char>(length >> shift);
    bytes += static_cast<char>(message.controllerId);
    bytes += static_cast<char>(message.requestId);
    return bytes.append(text);
}

void MessageFilter::reset() {
    messageBuffer.clear();
    place = 0;
}

bool MessageFilter::receive(std::string_view bytes) {
    messageBuffer += bytes;
    while (messageBuffer.size() - place > 4) {
        std::uint32_t read = 0;
        for (std::size_t i = 0; i < 4; ++i)
            read = read << 8 | static_cast<std::uint8_t>(messageBuffer[place + i]);
        auto length = static_cast<std::int32_t>(read);
        if (length < 0 || length > longest) return false;
        if (messageBuffer.size() - place - 4 < static_cast<std::size_t>(length)) break;
        std::string_view frame =
            std::string_view(messageBuffer).substr(place + 4, static_cast<std::size_t>(length));
        // Moved on before the frame is handled: a listener may reset this, or even send more.
        place += 4 + frame.size();
        if (length < 2) {
            onTrace("a frame without ids");
            continue;
        }
        auto content = VeskJson::parse(frame.substr(2));
        if (!content || !content->is_object()) {
            onTrace("a frame that is no JSON object");
            continue;
        }
        onMessage(
            {static_cast<signed char>(frame[0]), static_cast<signed char>(frame[1]), std::move(*content)});
    }
    // Once a chunk, not once a frame.
    messageBuffer.erase(0, place);
    place = 0;
    return true;
}

} // namespace net
