#include "menu/rewards/VipBonusInfo.h"
#include <nlohmann/json.hpp>

namespace menu {

namespace {
constexpr float margin = 16, firstRow = 40, rowHigh = 30, smallest = 207;
constexpr stage::Color pearl{0xFBF7EE}, gold{0xEFC36A};
} // namespace

VipBonusInfo::VipBonusInfo() { visible = childrenTouchable = false; }

void VipBonusInfo::bindingInfo(const std::string& title, const Json& vipBonus, int level) {
    removeAllChild();
    auto write = [this](const std::string& name, const std::string& text, float x, float y, float width,
                        stage::TextStyle style) {
        auto field = addNew<stage::Text>(name, text, style);
        field->setField(width, stage::Overflow::shrink);
        field->place(x, y + 18 - field->baseline());
    };
    write("title", title + ":", margin, 11, WIDTH - 2 * margin, {.weight = 800});
    float y = firstRow;
    for (auto& each : vipBonus) {
        int vip = base::integer(each, "VipLevel");
        bool isMine = vip == level;
        stage::TextStyle style{.color = isMine ? gold : pearl, .weight = isMine ? 800 : 600};
        write("lbInfo" + std::to_string(vip), base::name(each, "Name"), margin, y, 116, style);
        style.align = stage::Align::right;
        write("lbValue" + std::to_string(vip), base::text(each, "Number") + " %", WIDTH - margin - 62, y, 62,
              style);
        y += rowHigh;
    }
    drawing().clear();
    drawing().round({0, 0, WIDTH, std::max(smallest, y + 5)}, 12, {0x081627}, {2, {0xD9A040}});
}

} // namespace menu
