#include "ui/WebPage.h"

namespace ui {

WebPage::WebPage(int title, const WebViewController::Area& viewPort, base::Call<const std::string&> say,
                 float dimness)
    : viewPort(viewPort), say(std::move(say)), dimness(dimness) {
    addHeader(title);
}

void WebPage::loadURL(const std::string& url) {
    if (!isOpen() || url.empty()) return;
    if (say && !url.starts_with("http")) {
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
