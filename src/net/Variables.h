#pragma once
#include "base/Json.h"
#include <string>
#include <vector>

namespace net {

using base::Json;

// The named values that the server keeps with a room or a user, just as they came. Read them with the loose
// readings of base/Json.h.
class Variables {
public:
    Variables();
    ~Variables();
    Variables(const Variables&) = delete;
    Variables& operator=(const Variables&) = delete;

    // Null when there is none.
    const Json& getVariable(std::string_view name) const;
    void setVariable(std::string_view name, Json value);
    bool containsVariable(std::string_view name) const;
    // Merges a list of [name, type code, value], whose values it takes; the code is never needed.
    void setVariables(Json&& list);
    void clear();

private:
    // A handful, and thousands of rooms: a plain list is quicker to build than a map.
    struct Entry;
    std::vector<Entry> entries;
};

} // namespace net
