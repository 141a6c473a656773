#pragma once
#include "net/Message.h"

namespace club {

// A picture of digits that a person reads and types, as the bytes of a GIF, 156 x 36.
net::Json pictureOf(const std::string& digits);

} // namespace club
