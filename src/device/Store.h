#pragma once
#include "base/Json.h"
#include <functional>
#include <memory>

namespace device {

using base::Json;

// A named map of small values that outlives the program. All stores of one name share their values. A second
// window of the program has its own: what it hasn't changed itself stays on the disk as the others left it.
class Store {
public:
    explicit Store(const std::string& name);

    // Null when there is none.
    const Json& get(std::string_view key) const;
    // Whether the disk has the same value, once everything before has been written.
    bool isOnDisk(std::string_view key) const;
    // Null removes the value.
    void set(std::string_view key, const Json& value);
    // Several at once: all of them reach the disk, or none.
    void set(const Json& values);
    // What belongs to the value of that key: it stays off the disk where another window has taken that away
    // or put its own there.
    void setBeside(std::string_view key, const Json& values);

    // Forgets what is in memory, as after a new start. For tests.
    static void reopen();

private:
    void change(const Json& changes, std::function<bool(const Json& stored)> isWanted);

    std::string name;
    std::shared_ptr<Json> values;
};

} // namespace device
