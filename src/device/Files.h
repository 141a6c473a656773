#pragma once
#include "base/Call.h"
#include "base/File.h"
#include <functional>
#include <string>
#include <vector>

// Files of the player's own, readable by their owner only. They are whole or absent, also when the program is
// killed while it writes. All that changes them happens on a thread behind the program, in the order of the
// calls, so that nobody waits for the disk; only the program's end does.
namespace device {

// Where the program keeps things, each made when first written to: settings, what it stores, what it can
// fetch again.
std::string configFolder();
std::string dataFolder();
std::string cacheFolder();
// Puts all three below another folder, for tests and for a second player on one machine.
void setHome(const std::string& folder);

using base::readFile;
bool fileExists(const std::string& path);
// Those of a folder and all below it. What another user has closed is passed over.
std::vector<std::string> filesBelow(const std::string& folder);

// Makes the folders on the way. `done` hears whether the file is there. It is for what can be fetched again:
// after a power cut it may be broken, and on a full disk it isn't written.
void writeFile(const std::string& path, std::string bytes, base::Call<bool> done = {});
// For what mustn't be lost. `change` makes the new bytes from the old ones, or nothing when these may stay.
// It runs on the other thread, and no second program writes to the folder meanwhile. What `canBeFetched` all
// the same leaves the last room on a disk to the rest.
using Bytes = std::optional<std::string>;
void changeFile(const std::string& path, std::function<Bytes(const Bytes&)> change,
                bool canBeFetched = false);
void removeFile(const std::string& path);
// What a program left that was ended while it wrote.
void removeUnfinished();

// Calls when everything before it is done.
void afterWriting(base::Call<> call);
void waitForDisk(); // at the program's end

} // namespace device
