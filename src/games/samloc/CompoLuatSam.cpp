#include "games/samloc/CompoLuatSam.h"
#include "base/Json.h"
#include "base/Text.h"
#include <nlohmann/json.hpp>

namespace samloc {

CompoLuatSam::CompoLuatSam(const Json& texts) {
    chk_SamGiauSamNgheo = addNew<ui::CheckBox>("chk_SamGiauSamNgheo", base::text(texts, "SamGiauNgheo"));
}

std::string CompoLuatSam::Rule() const {
    return chk_SamGiauSamNgheo->isSelected() ? LUAT_SAMGIAUSAMNGHEO : LUAT_MAC_DINH;
}

void CompoLuatSam::setRule(const std::string& rules) {
    chk_SamGiauSamNgheo->setSelected(std::ranges::count(base::split(rules, ","), LUAT_SAMGIAUSAMNGHEO) > 0);
}

} // namespace samloc
