#include "ui/WebPanel.h"
#include "base/Loop.h"
#include "device/Device.h"
#include "stage/Input.h"

namespace ui {

using namespace stage;

namespace {

constexpr Color ink{0x22303C}, quiet{0x5B6B78}, blue{0x1F5FA8};

// "club.example" of "https://club.example/news?id=1".
std::string siteOf(const std::string& address) {
    auto start = address.find("//");
    if (start == std::string::npos) return address;
    return address.substr(start + 2, address.find_first_of("/?#", start + 2) - start - 2);
}

} // namespace

WebPanel::WebPanel(Sprite* parent) : parent(parent) {
    sheet->name = "webPanel";
    sheet->hand = true;
    sheet->childrenTouchable = false;
    auto globe = sheet->addNew<Sprite>("globe");
    Line line{3, quiet};
    globe->drawing().circle({0, 0}, 34, {0xFFFFFF, 0}, line);
    globe->drawing().ellipse({-15, -34, 30, 68}, {0xFFFFFF, 0}, line);
    globe->drawing().line({{-34, 0}, {34, 0}}, line);
    site = sheet->addNew<Text>("site", "", TextStyle{.size = 30, .color = ink, .align = Align::center});
    link = sheet->addNew<Text>("link", "", TextStyle{.size = 18, .color = blue, .align = Align::center});
    sheet->on(Pointer::click, this, &WebPanel::open);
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
    sheet->drawing().clear();
    sheet->drawing().rect({0, 0, width, height}, {0xF4F1EA});
    sheet->find("globe")->place(width / 2, height / 2 - 60);
    site->setField(width - 40, Overflow::dots);
    site->place(20, height / 2 - 10);
    link->setField(width - 40, Overflow::dots);
    link->place(20, height / 2 + 40);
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
    site->setText(siteOf(address));
    link->setText(address.substr(0, address.find_first_of("?#"))); // the rest may be a secret of the player
    if (!address.empty()) base::Loop::current().after(0us, this, [this] { onLoad(); });
}

void WebPanel::open() { device::openAddress(page); }

} // namespace ui
