#pragma once
#include <string_view>

// Notes for whoever looks after the program, one line each, on the standard error stream. Never a password or
// a token.
namespace base {

void log(std::string_view text);
// The same text only once, however often it happens.
void logOnce(std::string_view text);

} // namespace base
