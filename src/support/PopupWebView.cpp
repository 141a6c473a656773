#include "support/PopupWebView.h"
#include "shell/Settings.h"
#include "support/PageCommands.h"

namespace support {

namespace {
constexpr ui::WebViewController::Area area{119, 130, 1161, 590};
constexpr int backgroundWebViewWidth = 1280, backgroundWebViewHeight = 545;
} // namespace

PopupWebView::PopupWebView(menu::MenuHost& host) : WebPage(static_cast<int>(shell::Action::SU_KIEN), area) {
    handlers = {.onComplete = {this, &PopupWebView::paintBackground},
                .onCommand = {this, [this, &host](const ui::WebCommand& command) {
                                  if (command.name == "loadGame") hide();
                                  obey(host, command);
                              }}};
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
