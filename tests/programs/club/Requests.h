#pragma once
#include "net/Message.h"
#include <string>

namespace club {

using net::Json;

// Whether a request has all that programs and servers have agreed on, each member in its form. What differs
// is taken by no server; this one says so on stderr.
bool isWhole(const std::string& code, const Json& body);
bool isWholeMove(int game, const Json& move); // under "g"
bool isWholeSignIn(const Json& body);

} // namespace club
