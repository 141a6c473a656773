#pragma once
#include "table/GameLauncher.h"

namespace app {

// The games that this program plays. A new one is added here.
std::map<int, std::function<stage::Ref<table::IGame>(table::IHost&)>> games();

} // namespace app
