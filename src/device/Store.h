#pragma once
#include "base/Json.h"
#include <memory>

namespace device {

using base::Json;

// A named map of small values that outlives the program. Each change is on the disk when the call returns.
// All stores of one name share their values.
class Store {
public:
    explicit Store(const std::string& name);

    // Null when there is none.
    const Json& get(std::string_view key) const;
    // Null removes the value.
    void set(std::string_view key, const Json& value);
    // Several at once, written once.
    void set(const Json& values);

    // Forgets what is in memory, as after a new start. For tests.
    static void reopen();

private:
    std::string name;
    std::shared_ptr<Json> values;
};

} // namespace device
