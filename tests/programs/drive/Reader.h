#pragma once
#include "device/Http.h"
#include "ui/WebPanel.h"

namespace drive {

// Who reads the pages of the web on the phone that a script runs on. They show as on a desktop, and a tap on
// one follows its first link.
class Reader : public base::Tied {
public:
    Reader();

private:
    void open(const std::string& address);
    void follow(const std::string& page);

    std::weak_ptr<ui::WebPanel> panel; // the last one made
    device::Http::Handle reading;
};

} // namespace drive
