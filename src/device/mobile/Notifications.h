#pragma once
#include <cstdint>
#include <string>

namespace device {

struct Notification {
    int id = 1; // a newer one with the same id takes its place
    std::string payload, title, text;
    std::int64_t time = 0;    // when it shows, in milliseconds since 1970
    std::string channel = ""; // Android only, like the next
    bool vibrates = false;
};

// Notices that a phone shows at their time, whether the app runs or not. A desktop has none.
class Notifications {
public:
    virtual ~Notifications() = default;

    virtual void start() {}
    virtual void addChannel(const std::string& /*id*/, const std::string& /*name*/,
                            const std::string& /*description*/) {}
    // The system's answer; -1 where there is no such service.
    virtual int schedule(const Notification&) { return -1; }
    virtual void cancel(int /*id*/) {}
};

} // namespace device
