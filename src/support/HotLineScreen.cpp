#include "support/HotLineScreen.h"
#include "base/Text.h"
#include "device/Device.h"
#include "shell/LanguageManager.h"
#include "stage/Clip.h"
#include "stage/Input.h"
#include "stage/Text.h"
#include "support/Plate.h"
#include "ui/Root.h"
#include <nlohmann/json.hpp>

namespace support {

using shell::TextContentConstants;

namespace {

constexpr float margin = 8, step = 80;
enum Icon { phone = 1, chat };

std::vector<std::string> numbersOf(const shell::WebserviceInfo& configuration) {
    std::vector<std::string> numbers;
    const base::Json& all = configuration.get("HotLine");
    if (!all.is_array()) return numbers;
    for (auto& each : all) {
        if (std::string number(base::trim(base::text(each))); !number.empty()) numbers.push_back(number);
    }
    return numbers;
}

} // namespace

bool HotLineScreen::isNeeded() const {
    return !numbersOf(host.webserviceInfo()).empty() || !host.webserviceInfo().text("Viber").empty();
}

void HotLineScreen::show() {
    removeAll();
    for (auto& number : numbersOf(host.webserviceInfo()))
        addRow(phone, number, {this, [this, number] { call(number); }});
    if (std::string link = host.webserviceInfo().text("Viber"); !link.empty()) {
        addRow(chat, TextContentConstants::APP_NAME, {this, [link] {
                                                          device::openAddress(link, {"viber", "tg"});
                                                      }});
    }
    high = step * static_cast<float>(count()) + margin;
    addPlate(*this, wide, high);
    visible = true;
}

void HotLineScreen::addRow(int icon, const std::string& text, base::Call<> act) {
    float place = margin + step * static_cast<float>(count());
    auto row = addNew<stage::Clip>(icon == phone ? "number" : "chat", "HotLineRow");
    row->gotoAndStop(icon);
    row->place(margin, place);
    row->hand = true;
    row->childrenTouchable = false;
    row->find<stage::Text>("lbText")->setText(text);
    row->on(stage::Pointer::click, this, [this, act] {
        ui::Root::current().playSoundClick();
        onCall();
        act();
    });
}

void HotLineScreen::call(const std::string& number) {
    std::string digits = base::replaceAll(number, ".", "");
    if (!device::openAddress("tel:" + digits))
        host.compoNotify().Show(TextContentConstants::HOT_LINE_MESSAGE + digits);
}

} // namespace support
