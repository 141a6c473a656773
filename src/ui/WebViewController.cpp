#include "ui/WebViewController.h"
#include "base/Json.h"
#include "base/Text.h"
#include "device/mobile/Mobile.h"
#include "stage/Page.h"
#include "stage/Stage.h"
#include "ui/WebPanel.h"
#include <cassert>
#include <nlohmann/json.hpp>

namespace ui {

using stage::screenHeight, stage::screenWidth, stage::Stage;

namespace {
WebViewController* theController = nullptr;
constexpr std::string_view trigger = "triggercode";

stage::Rect placeOf(const device::WebView::Area& area) {
    return {static_cast<float>(area.x), static_cast<float>(area.y), static_cast<float>(area.width),
            static_cast<float>(area.height)};
}
} // namespace

WebViewController::WebViewController() {
    theController = this;
    frame->name = "webFrame";
}

WebViewController::~WebViewController() {
    frame->removeFromParent();
    theController = nullptr;
}

WebViewController& WebViewController::getInstance() {
    assert(theController);
    return *theController;
}

void WebViewController::reveal(CompoWithLoading* page, const Area& area, const std::string& url,
                               Handlers wanted, float dimness) {
    if (url.empty()) return;
    wanted.onComplete = {this, [this, then = wanted.onComplete] {
                             uncover();
                             setVisible(true);
                             then();
                         }};
    wanted.onError = {this, [this, then = wanted.onError](const std::string& reason) {
                          if (auto held = std::exchange(covered, {}).get()) held->giveUp();
                          then(reason);
                      }};
    show(page, area, std::move(wanted));
    uncover();
    covered = page;
    page->startLoad({0, 100, screenWidth, screenHeight - 100}, -1, 30s, dimness);
    if (isAddress(url)) loadURL(base::wholeAddress(url));
    setVisible(false);
    if (!isAddress(url)) onFail(url);
}

bool WebViewController::isAddress(const std::string& url) {
    return base::wholeAddress(url).starts_with("http");
}

void WebViewController::uncover() {
    if (auto page = std::exchange(covered, {}).get()) page->endLoad();
}

void WebViewController::show(stage::Sprite* page, const Area& area, Handlers wanted) {
    if (!webView) {
        webView = device::mobile().makeWebView();
        webView->onLoad = {this, &WebViewController::onLoad};
        webView->onFail = {this, &WebViewController::onFail};
        webView->onNavigate = {this, &WebViewController::onNavigate};
        webView->onMessage = {this, [this](const std::string& message) {
                                  base::Call<const std::string&>(handlers.onMessage)(message);
                              }};
        auto panel = dynamic_cast<WebPanel*>(webView.get());
        isDrawn = panel != nullptr;
        if (isDrawn) panel->moveTo(frame);
    }
    handlers = std::move(wanted);
    viewPort = area;
    webView->place(area);
    frame->drawing().clear();
    frame->drawing().rect(placeOf(area), {0x000000, 0}); // it takes the taps there
    page->add(frame);
    setVisible(true);
}

void WebViewController::loadURL(const std::string& url) {
    if (isShowing()) webView->load(url);
}

void WebViewController::setVisible(bool visible) {
    isVisible = frame->visible = visible;
    look();
    isShowing() && !isDrawn ? looking.watch() : looking.stop();
}

void WebViewController::hide() {
    handlers = {};
    uncover();
    if (!webView) return;
    webView->load("");
    setVisible(false);
    frame->removeFromParent();
}

void WebViewController::hide(const stage::Sprite* page) {
    if (frame->parent() == page) hide();
}

Ref<stage::Image> WebViewController::getBitmap() {
    std::string bytes = webView ? webView->picture() : "";
    auto pixels = stage::Pixels::decode(bytes.data(), bytes.size());
    if (pixels.isEmpty()) return nullptr;
    float scale = static_cast<float>(pixels.width) / static_cast<float>(viewPort.width);
    return stage::lasting(pixels, scale);
}

// The script travels as an address, where some signs have a meaning of their own.
std::string WebViewController::quoted(const std::string& text) {
    std::string result;
    for (char each : base::stringify(text)) {
        if (std::strchr("%#<>&'", each)) {
            char code[8];
            std::snprintf(code, sizeof code, "\\u%04X", each);
            result += code;
        } else {
            result += each;
        }
    }
    return result;
}

// --- What the view tells.

void WebViewController::onNavigate(device::WebView::Navigation& navigation) {
    if (!handlers.onCommand || navigation.address.find(trigger) == std::string::npos) return;
    navigation.isCancelled = true;
    takeCommand(navigation.address);
}

void WebViewController::onLoad() {
    std::string address = webView->address();
    bool isCommand = handlers.onCommand && address.find(trigger) != std::string::npos;
    if (!address.empty() && !isCommand) base::Call<>(handlers.onComplete)();
}

// Some views try to load a command, and tell that it can't be had.
void WebViewController::onFail(const std::string& reason) {
    auto command = handlers.onCommand ? reason.find(trigger) : std::string::npos;
    if (command != std::string::npos) return takeCommand(reason.substr(command));
    base::Call<const std::string&>(handlers.onError)(reason);
}

void WebViewController::takeCommand(const std::string& address) {
    std::string start = std::string(trigger) + ":";
    if (!address.starts_with(start)) return;
    auto parts = base::split(address.substr(start.size()), ",");
    parts.resize(3);
    base::Call<const WebCommand&>(handlers.onCommand)({parts[0], parts[1], parts[2]});
}

// --- The view lies above all else.

// Whoever would get a tap in its middle is on top.
bool WebViewController::isCovered() const {
    stage::Rect place = placeOf(viewPort);
    auto top = Stage::current().hit(frame->toStage({place.x + place.width / 2, place.y + place.height / 2}));
    auto holder = dynamic_cast<stage::Sprite*>(top); // what slides hears for all that is in it
    return top && !frame->contains(top) && !(holder && holder->contains(frame));
}

void WebViewController::look() {
    if (!webView) return;
    if (isDrawn) return webView->setVisible(isVisible);
    bool isShown = isShowing() && frame->isShown(), isCoveredNow = isShown && isCovered();
    if (isCoveredNow != isReplaced) {
        isReplaced = isCoveredNow;
        picture->show(isReplaced ? getBitmap() : nullptr);
        picture->place(static_cast<float>(viewPort.x), static_cast<float>(viewPort.y));
    }
    if (bool isOpen = isShown && !isCoveredNow; isOpen != isOnTop) webView->setVisible(isOnTop = isOpen);
}

} // namespace ui
