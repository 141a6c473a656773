#include "menu/VipInfoPanel.h"
#include "base/Text.h"
#include "stage/Clip.h"
#include "ui/AssetsLoader.h"
#include <nlohmann/json.hpp>

namespace menu {

VipInfoPanel::VipInfoPanel() {
    childrenTouchable = false;
    icon->scaleX = icon->scaleY = 0.46f;
    icon->place(13, 3);
    auto line = [this](const char* name, float baseline, int weight, stage::Color color) {
        auto text =
            addNew<stage::Text>(name, "", stage::TextStyle{.size = 16, .color = color, .weight = weight});
        text->setField(270, stage::Overflow::shrink);
        text->place(68, baseline - text->baseline());
        return text;
    };
    line("caption", 23, 600, {0xC4D0DC})->setText(stage::Clip::caption("vip-level"));
    txtName = line("txtName", 44, 800, {0xFBF7EE});
    arrow->drawing().image(stage::Clip::picture("Icons", "chevron"), stage::Point{354, 18});
    setOpens(false);
    ui::AssetsLoader::drawTextureOfAtlas("BgBottomVip", *background, "0", "atlasGeneral");
}

void VipInfoPanel::setOpens(bool opens) { arrow->visible = hand = opens; }

// A level that the club's table doesn't have keeps its badge, without a name.
void VipInfoPanel::updateDataUserVipInfo(const shell::Account& account) {
    if (!account.loginInfo) return;
    int level = account.loginInfo->vipLevel;
    icon->show(level + 1);
    std::string name;
    for (auto& each : account.listVipInfo) {
        if (base::integer(each, "Vip") != level) continue;
        name = base::name(each, "VipName");
        break;
    }
    txtName->setText(base::capitals(name));
}

} // namespace menu
