#include "menu/social/ItemMessageDetaiNew.h"
#include "base/Text.h"
#include "device/Device.h"
#include "stage/Input.h"
#include "stage/Stage.h"
#include "ui/Format.h"
#include "ui/ImageLoader.h"

namespace menu {

namespace {

constexpr float edge = 36, top = 172, room = 290, wide = 818;
constexpr float steady = 12; // a finger that moves further scrolls

std::array<std::string, 6> pieces(const std::string& digits) {
    std::array<std::string, 6> found;
    if (digits.size() != 14 || digits.find_first_not_of("0123456789") != digits.npos) return found;
    std::size_t place = 0;
    for (std::size_t i = 0; i < 6; ++i) {
        std::size_t length = i == 2 ? 4 : 2;
        found[i] = digits.substr(place, length);
        place += length;
    }
    return found;
}

} // namespace

std::string WrittenAt::date(const std::string& digits) {
    auto [day, month, year, hour, minute, second] = pieces(digits);
    return day.empty() ? "" : day + "/" + month + "/" + year;
}

std::string WrittenAt::age(const std::string& digits, std::time_t now, const std::string& hoursAndMinutes,
                           const std::string& minutes) {
    auto [day, month, year, hour, minute, second] = pieces(digits);
    if (day.empty()) return "";
    std::tm written{.tm_sec = std::stoi(second),
                    .tm_min = std::stoi(minute),
                    .tm_hour = std::stoi(hour),
                    .tm_mday = std::stoi(day),
                    .tm_mon = std::stoi(month) - 1,
                    .tm_year = std::stoi(year) - 1900,
                    .tm_isdst = -1};
    double passed = std::abs(std::difftime(now, std::mktime(&written)));
    if (passed >= 12 * 3600) return date(digits) + " " + hour + ":" + minute + ":" + second;
    int hours = static_cast<int>(passed) / 3600;
    std::string rest = std::to_string(std::lround((passed - hours * 3600) / 60)); // at most 60
    return hours == 0 ? ui::StringUtils::formatString(minutes, {rest})
                      : ui::StringUtils::formatString(hoursAndMinutes, {std::to_string(hours), rest});
}

ItemMessageDetaiNew::ItemMessageDetaiNew() {
    visible = false;
    sheet->childrenTouchable = false;
    lbContent = page->addNew<stage::Text>("lbContent", "",
                                          stage::TextStyle{.size = 22, .color = {0x10233A}, .weight = 600});
    lbContent->setField(wide);
    page->childrenTouchable = page->touchable = false;
    scroll = addNew<ui::IOSScrollArea>("scroll", wide, room, false);
    scroll->place(edge, top);
    shade->drawing().round({0, 0, 890, 515}, 18, {0x000000, 0.5f});
    shade->touchable = shade->visible = false;
    sheet->on(stage::Pointer::press, this, &ItemMessageDetaiNew::press);
    for (auto type : {stage::Pointer::release, stage::Pointer::releaseOutside, stage::Pointer::leave})
        sheet->on(type, this, &ItemMessageDetaiNew::letGo);
    sheet->on(stage::Pointer::move, this, [this] {
        auto now = stage::Stage::current().pointerPlace();
        if (std::hypot(now.x - pressedAt.x, now.y - pressedAt.y) > steady) letGo();
    });
}

void ItemMessageDetaiNew::show(const Json& detail, const std::string& title, const std::string& age,
                               const std::string& avatar) {
    letGo();
    text = base::part(base::text(detail, "t"), 0, base::longestNotice);
    Serial = base::text(detail, "Serial");
    Pin = base::text(detail, "Pin");
    if (!base::flag(detail, "isExchangeCard") || Serial.empty() || Pin.empty()) Serial = Pin = "";
    auto write = [this](const char* field, const std::string& words) {
        sheet->find<stage::Text>(field)->setText(words);
    };
    write("lbTitle", title);
    write("lbUserName", base::name(detail, "n"));
    write("lbTime", age);
    write("copy/lbCopy", stage::Clip::caption("hold-to-copy"));
    lbContent->setText(text);
    page->place(edge, top);
    scroll->Initialize(ui::IOSScrollArea::VERTICAL, page);
    scroll->isActive = lbContent->textHeight() > room;
    auto holder = sheet->find<stage::Sprite>("avatarLoader");
    holder->removeAll();
    if (!avatar.empty()) ui::ImageLoader::getInstance().showAvatar(avatar, *holder, {0, 0, 118, 118});
    visible = true;
}

void ItemMessageDetaiNew::press() {
    pressedAt = stage::Stage::current().pointerPlace();
    shade->visible = true;
    holding.restart();
}

void ItemMessageDetaiNew::letGo() {
    holding.stop();
    shade->visible = false;
}

void ItemMessageDetaiNew::copy() {
    letGo();
    device::copyToClipboard(Serial.empty() ? text : "Serial: " + Serial + "\nPin: " + Pin);
    onCopied();
}

} // namespace menu
