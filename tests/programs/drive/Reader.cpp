#include "Reader.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "stage/Stage.h"

namespace drive {

Reader::Reader() {
    device::mobile().makeWebView = [this] {
        auto made = std::make_shared<ui::WebPanel>(&stage::Stage::current());
        panel = made;
        return made;
    };
    device::setOpener({this, &Reader::open});
}

void Reader::open(const std::string& address) {
    auto shown = panel.lock();
    if (!shown || shown->address() != address) return;
    reading = device::Http::current().send(
        {.address = address}, {this, [this](const device::HttpAnswer& answer) { follow(answer.body); }});
}

void Reader::follow(const std::string& page) {
    constexpr std::string_view start = "href='";
    auto from = page.find(start);
    auto shown = panel.lock();
    if (!shown || from == std::string::npos) return;
    from += start.size();
    device::WebView::Navigation link{page.substr(from, page.find('\'', from) - from)};
    shown->onNavigate(link);
    if (!link.isCancelled) shown->load(link.address);
}

} // namespace drive
