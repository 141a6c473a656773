#pragma once
#include "device/mobile/WebView.h"
#include "menu/MenuHost.h"
#include "ui/Popup.h"

namespace menu {

// The page of the guilds, which is one of the web.
class BangHoiWeb : public ui::Popup {
public:
    explicit BangHoiWeb(MenuHost& host);
    void show(const std::string& address);
    void hide() override;
    void putAway() override;

private:
    void loadURL();
    void onLoad();
    void closePage();

    MenuHost& host;
    std::string urlPath;
    std::shared_ptr<device::WebView> web; // while the page is open
};

} // namespace menu
