#pragma once
#include "base/File.h"
#include <string>
#include <string_view>

// Files of the player's own. They are whole or absent, whatever happens while they are written, and readable
// by their owner only.
namespace device {

// Where the program keeps things, each made when first written to: settings, what it stores, what it can
// fetch again.
std::string configFolder();
std::string dataFolder();
std::string cacheFolder();
// Puts all three below another folder, for tests and for a second player on one machine.
void setHome(const std::string& folder);

using base::readFile;
// Makes the folders on the way.
bool writeFile(const std::string& path, std::string_view bytes);
bool fileExists(const std::string& path);
void removeFile(const std::string& path);

} // namespace device
