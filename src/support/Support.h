#pragma once
#include "menu/MenuHost.h"
#include "ui/WebPage.h"

namespace support {

// Help, and the club's pages that are pages of the web. They open over the sign-in and the menu.
class Support : public base::Tied {
public:
    explicit Support(menu::MenuHost& host) : host(host) {}

    // The column of help opens, or closes again.
    void showPopUpHotLineAndFeedBack(bool isSignedIn);
    // A release anywhere else closes it.
    void onMouseUp(const stage::Node* target);
    base::Call<> onChangePass;

    void showFeedBack();
    void showGuideScreen();
    // Opens the page for an answer of the link service, if its type has one here.
    void open(const std::string& type, const std::string& url);
    void showPopUpEventWebView(const std::string& url);

private:
    ui::WebPage& webPage(const char* name, shell::Action title);

    menu::MenuHost& host;
};

} // namespace support
