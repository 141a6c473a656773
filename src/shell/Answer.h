#pragma once
#include "base/Json.h"

// What the web API answers. Many servers leave out whatever is 0, false or empty.
namespace shell {

// What the club has made of a request; 1: it agrees. Nothing when this isn't its answer. A 0 may be left out,
// but then it says why it refuses.
std::optional<int> verdictOf(const base::Json& answer);

// Whether that member is 0, for those which mean something else when they are missing. It may be left out
// where nothing else in the record is 0, false or empty either.
bool isZero(const base::Json& record, std::string_view key);

} // namespace shell
