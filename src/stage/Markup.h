#pragma once
#include <string>

namespace stage {

// Turns the lenient markup of servers and configurations into Pango's strict one. `plain` takes the bare
// text.
std::string toPangoMarkup(const std::string& markup, std::string& plain);

} // namespace stage
