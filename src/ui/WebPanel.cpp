#include "ui/WebPanel.h"
#include "base/Loop.h"
#include "device/Device.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "ui/ClipButton.h"

namespace ui {

using namespace stage;

namespace {

constexpr float lowest = 420; // with the emblem

// Without the way it is fetched, and without what may be a secret of the player.
std::string shown(const std::string& address) {
    std::string text = address.substr(0, address.find_first_of("?#"));
    auto start = text.find("//");
    return start == std::string::npos ? text : text.substr(start + 2);
}

} // namespace

WebPanel::WebPanel(Sprite* parent) : parent(parent) {
    sheet->name = "webPanel";
    ClipButton::inside(*words, "btnOpen")->on(Pointer::click, this, &WebPanel::open);
}

WebPanel::~WebPanel() { sheet->removeFromParent(); }

void WebPanel::moveTo(stage::Sprite* newParent) {
    bool isVisible = sheet->parent();
    parent = newParent;
    setVisible(isVisible);
}

void WebPanel::place(const Area& area) {
    auto width = static_cast<float>(area.width), height = static_cast<float>(area.height);
    sheet->place(static_cast<float>(area.x), static_cast<float>(area.y));
    ground->fit(width, height);
    bool hasEmblem = height >= lowest;
    words->find("emblem")->visible = hasEmblem;
    float top = hasEmblem ? 0 : 190, foot = 370; // of what shows
    words->place((width - 460) / 2, (height - top - foot) / 2);
}

void WebPanel::setVisible(bool visible) {
    if (visible) {
        parent->add(sheet);
    } else {
        sheet->removeFromParent();
    }
}

void WebPanel::load(const std::string& address) {
    if (address.starts_with("javascript:")) return;
    page = address;
    words->find<Text>("link")->setText(shown(address));
    if (!address.empty()) base::Loop::current().after(0us, this, [this] { onLoad(); });
}

void WebPanel::open() { device::openAddress(page); }

} // namespace ui
