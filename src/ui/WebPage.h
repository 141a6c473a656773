#pragma once
#include "ui/Popup.h"
#include "ui/WebViewController.h"

namespace ui {

// A sliding page that shows one of the web. The address comes once it stands there, often from the club.
class WebPage : public Popup {
public:
    // With the number of its title. Some answers are no address but something that the club has to say: the
    // page closes and hands it to `say`, if there is one.
    WebPage(int title, const WebViewController::Area& viewPort, base::Call<const std::string&> say = {},
            float dimness = 0);

    void open(const std::string& url); // slides in with it
    void loadURL(const std::string& url);
    void hide() override;
    void putAway() override;

    WebViewController::Handlers handlers; // what else is to happen on its pages

private:
    bool isMessage(const std::string& url) const { return say && !WebViewController::isAddress(url); }
    const WebViewController::Area viewPort;
    const base::Call<const std::string&> say;
    const float dimness; // of the page while it loads
};

} // namespace ui
