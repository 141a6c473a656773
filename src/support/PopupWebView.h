#pragma once
#include "menu/MenuHost.h"
#include "ui/WebPage.h"

namespace support {

// The club's page about what goes on at present. It greets players after a sign-in, and can start a game.
class PopupWebView : public ui::WebPage {
public:
    explicit PopupWebView(menu::MenuHost& host);

private:
    void paintBackground();
};

} // namespace support
