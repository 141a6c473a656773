#pragma once
#include <string>
#include <string_view>

namespace base {

// The path of a file that ships with the program, below its folder `package`: fonts, clips, sounds, settings.
// It stands beside the folder of the program itself; the variable CLUB_PACKAGE names another.
std::string packaged(std::string_view file);

} // namespace base
