#include "support/PopupWebView.h"
#include "shell/Settings.h"
#include "support/PageCommands.h"

namespace support {

namespace {
constexpr ui::WebViewController::Area viewPort{119, 130, 1161, 590};
constexpr int backgroundWebViewWidth = 1280, backgroundWebViewHeight = 545;
} // namespace

PopupWebView::PopupWebView(menu::MenuHost& host) {
    name = "_popupEvent";
    visible = false;
    movie = addNew<ui::WebPage>("movie", static_cast<int>(shell::Action::SU_KIEN), viewPort);
    movie->handlers = {.onComplete = {this,
                                      [this] {
                                          onLoad();
                                          paintBackground();
                                      }},
                       .onCommand = {this, [this, &host](const ui::WebCommand& command) {
                                         if (command.name == "loadGame") hide();
                                         obey(host, command);
                                     }}};
    movie->on(ui::Overlay::CLOSED, this, [this] { setVisible(false); });
}

void PopupWebView::show(const std::string& url) {
    setVisible(true);
    movie->slideIn({this, [this, url] { movie->loadURL(url); }});
}

void PopupWebView::paintBackground() {
    std::string picture = shell::Settings::text("eventBackground");
    if (picture.empty()) return;
    auto size =
        std::to_string(backgroundWebViewWidth) + "px " + std::to_string(backgroundWebViewHeight) + "px";
    ui::WebViewController::getInstance().loadURL(
        "javascript:(function(s){s.backgroundImage='url('+JSON.stringify(" +
        ui::WebViewController::quoted(picture) + ")+')';s.backgroundSize='" + size +
        "';s.width=s.height='100%25'})(document.documentElement.style)");
}

} // namespace support
