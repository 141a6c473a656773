/*
 * Stands in for the web view of a phone. The constructor makes the device build a Page whenever a
 * web view is wanted, and remembers the last one without owning it. A page fetches its text over
 * HTTP before it is shown, and opening the address that it already shows follows the first link in
 * that text.
 */
#include "Reader.h"
#include "device/Device.h"
#include "device/mobile/Mobile.h"
#include "stage/Stage.h"
#include <iostream>

namespace drive {

Reader::Reader() {
    device::mobile().makeWebView = [this] {
        auto made = std::make_shared<Page>(&stage::Stage::current());
        page = made;
        return made;
    };
    device::setOpener({this, &Reader::open});
    device::setAlerter({}); // what would be a message box of the phone shows in pictures, too
}

void Reader::open(const std::string& address) {
    auto shown = page.lock();
    if (shown && shown->address() == address) return shown->follow();
    std::cout << "opens " << address << std::endl;
}

void Reader::Page::load(const std::string& address) {
    // Only web addresses are fetched here; the panel gets others directly. An empty one also drops
    // the request under way.
    if (!address.starts_with("http")) {
        if (address.empty()) reading.reset();
        return WebPanel::load(address);
    }
    reading = device::Http::current().send({.address = address},
                                           {this, [this, address](const device::HttpAnswer& answer) {
                                                if (!answer.isGood()) return onFail("can't load " + address);
                                                text = answer.body;
                                                WebPanel::load(address);
                                            }});
}

void Reader::Page::follow() {
    constexpr std::string_view start = "href='", message = "message:";
    auto from = text.find(start);
    if (from == std::string::npos) return;
    from += start.size();
    // "href='message:ok'" gives "message:ok", of which "ok" is passed on. If the closing quote is
    // missing, the link runs to the end of the text.
    device::WebView::Navigation link{text.substr(from, text.find('\'', from) - from)};
    if (link.address.starts_with(message)) return onMessage(link.address.substr(message.size()));
    onNavigate(link);
    // Whoever hears of the navigation can forbid it by setting isCancelled, so this is asked only
    // afterwards.
    if (!link.isCancelled) load(link.address);
}

} // namespace drive
