#include "games/phom/CompoLuatPhom.h"
#include "base/Json.h"
#include "base/Text.h"
#include <nlohmann/json.hpp>

namespace phom {

bool CompoLuatPhom::hasRule(const std::string& rules, const char* code) {
    return std::ranges::count(base::split(rules, ","), code) > 0;
}

CompoLuatPhom::CompoLuatPhom(const Json& texts) {
    chk_DongHoa = addNew<ui::CheckBox>("chk_DongHoa", base::text(texts, "DongHoa"));
}

std::string CompoLuatPhom::Rule() const {
    return base::join(chk_DongHoa->isSelected()
                          ? std::vector<std::string>{LUAT_CHOT_HA, LUAT_DONG_HOA, LUAT_U_THONG}
                          : std::vector<std::string>{LUAT_CHOT_HA, LUAT_U_THONG},
                      ",");
}

void CompoLuatPhom::setRule(const std::string& rules) {
    chk_DongHoa->setSelected(hasRule(rules, LUAT_DONG_HOA));
}

} // namespace phom
