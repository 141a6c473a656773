#pragma once
#include "menu/MenuHost.h"
#include "ui/PopupItemSprite.h"
#include "ui/WebPage.h"

namespace support {

using stage::Ref;

// The club's page about what goes on at present. It greets players after a sign-in, and can start a game.
class PopupWebView : public ui::PopupItemSprite, public ui::Overlay {
public:
    explicit PopupWebView(menu::MenuHost& host);
    void show(const std::string& url);
    void hide() override { movie->hide(); }
    void putAway() override { movie->putAway(); }
    bool isOpen() const override { return movie->isOpen(); }
    void reLoadGUI() { movie->reLoadGUI(); }
    base::Call<> onLoad; // the page is there

private:
    void paintBackground();

    Ref<ui::WebPage> movie;
};

} // namespace support
