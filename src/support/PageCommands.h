#pragma once
#include "menu/MenuHost.h"
#include "ui/WebViewController.h"

namespace support {

// What pages of the club may ask the program for. True when that was to start a game: then the page closes.
bool obey(menu::MenuHost& host, const ui::WebCommand& command);

// Opens the app's store or, on a device without it, the page on the web. Both are encoded as in an address.
void openStore(const std::string& appLink, const std::string& webLink);

} // namespace support
