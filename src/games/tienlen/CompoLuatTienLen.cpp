#include "games/tienlen/CompoLuatTienLen.h"
#include "device/Store.h"
#include <nlohmann/json.hpp>

namespace tienlen {

CompoLuatTienLen::CompoLuatTienLen(const Json& texts) {
    auto group = stage::make<ui::GroupRadio>();
    rdb_LuatMienNam = addNew<ui::RadioButton>("rdb_LuatMienNam", group, base::text(texts, "lbNhatNhi"));
    rdb_LuatDemLa = addNew<ui::RadioButton>("rdb_LuatDemLa", group, base::text(texts, "lbNhatAnTat"));
    rdb_LuatDemLa->y = 60;
    rdb_LuatMienBac = stage::make<ui::RadioButton>(group, stage::Clip::caption("rule-north"));
    rdb_LuatMienNam->setSelected(true);
    device::Store style("InterfaceStyle");
    if (style.get("autoChooseCard").is_null()) style.set("autoChooseCard", true);
    isCheckAutoChooseCard = base::flag(style.get("autoChooseCard"));
}

std::string CompoLuatTienLen::Rule() const {
    return rdb_LuatDemLa->isSelected()     ? LUAT_DEM_LA
           : rdb_LuatMienBac->isSelected() ? LUAT_MIEN_BAC
                                           : LUAT_MIEN_NAM;
}

void CompoLuatTienLen::setRule(const std::string& rules) {
    auto& chosen = rules == LUAT_DEM_LA     ? rdb_LuatDemLa
                   : rules == LUAT_MIEN_BAC ? rdb_LuatMienBac
                                            : rdb_LuatMienNam;
    chosen->setSelected(true);
}

void CompoLuatTienLen::showEnable(bool enabled) {
    rdb_LuatMienNam->setEnabled(enabled);
    rdb_LuatDemLa->setEnabled(enabled);
}

} // namespace tienlen
