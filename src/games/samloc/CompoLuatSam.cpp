#include "games/samloc/CompoLuatSam.h"
#include "base/Json.h"
#include "base/Text.h"
#include <nlohmann/json.hpp>

namespace samloc {

namespace {

bool names(const std::string& rules, const std::string& code) {
    return std::ranges::count(base::split(rules, ","), code) > 0;
}

} // namespace

CompoLuatSam::CompoLuatSam(const Json& texts)
    : nameOfRule(base::text(texts, "SamGiauNgheo")), introduction(base::text(texts, "Rule")) {
    chk_SamGiauSamNgheo = addNew<ui::CheckBox>("chk_SamGiauSamNgheo", nameOfRule);
}

std::string CompoLuatSam::Rule() const {
    return chk_SamGiauSamNgheo->isSelected() ? LUAT_SAMGIAUSAMNGHEO : LUAT_MAC_DINH;
}

void CompoLuatSam::setRule(const std::string& rules) {
    chk_SamGiauSamNgheo->setSelected(names(rules, LUAT_SAMGIAUSAMNGHEO));
}

std::string CompoLuatSam::getInviteString(const std::string& rules) const {
    if (rules.empty()) return "";
    return introduction + "\n" +
           (names(rules, LUAT_SAMGIAUSAMNGHEO) ? "\t- " + nameOfRule + "\n" : std::string());
}

Json CompoLuatSam::getMoreData() const { return nullptr; }

} // namespace samloc
