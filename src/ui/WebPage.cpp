#include "ui/WebPage.h"

namespace ui {

WebPage::WebPage(int title, const WebViewController::Area& viewPort, base::Call<const std::string&> say,
                 float dimness)
    : viewPort(viewPort), say(std::move(say)), dimness(dimness) {
    visible = false;
    addHeader(title);
}

void WebPage::open(const std::string& url) {
    if (url.empty()) return;
    if (isOpen()) return loadURL(url);
    if (isMessage(url)) return say(url);
    slideIn({this, [this, url] { loadURL(url); }});
}

void WebPage::loadURL(const std::string& url) {
    if (!isOpen() || url.empty()) return;
    if (isMessage(url)) {
        hide();
        return say(url);
    }
    WebViewController::getInstance().reveal(this, viewPort, url, handlers, dimness);
}

void WebPage::hide() {
    WebViewController::getInstance().hide();
    slideOut();
}

void WebPage::putAway() {
    if (isOpen()) WebViewController::getInstance().hide();
    Popup::putAway();
}

} // namespace ui
