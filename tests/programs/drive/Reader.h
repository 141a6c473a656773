#pragma once
#include "device/Http.h"
#include "ui/WebPanel.h"

namespace drive {

// Who reads the pages of the web on the phone that a script runs on. They come from their servers or can't be
// had, show as on a desktop, and a tap on one follows its first link. Behind "message:" that is what a script
// of the page says to the program. Other addresses that the program opens are printed.
class Reader : public base::Tied {
public:
    Reader();

private:
    class Page : public ui::WebPanel {
    public:
        using WebPanel::WebPanel;
        void load(const std::string& address) override;
        void follow();

    private:
        std::string text;
        device::Http::Handle reading;
    };
    void open(const std::string& address);

    std::weak_ptr<Page> page; // the last one made
};

} // namespace drive
